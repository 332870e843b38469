using System.Collections;
using cardGames;
using cardGames.quests;
using common;
using common.comm;
using Engine;
using rummy.comm;
using rummy.models;

namespace rummy.controllers;

// The request for a snapshot of the table and what surrounds its answer. Every wait here ends at a table that can be played, or in the lobby.
public sealed partial class GameController
{
    private const int SnapshotRequests = 3;
    private const double SecondsBetweenSnapshotRequests = 5;
    private const double SecondsToWaitForEnd = 20;
    private const float RejoinWaitingSeconds = 3;
    private const string CannotReconnect = "Cannot reconnect to running game";

    private Routine? askingForSnapshot;
    private Routine? waitingForEnd;
    private Engine.Timer? endLimit;

    /// <summary>Stands for the rejoin whose answers still count.</summary>
    private object? rejoining;

    /// <summary>
    /// The match of the table that was joined last, as the player has asked for it: an event's has the event's felt, and the lobby's match
    /// of the same table has none. Null if nobody has asked for it since the program's start.
    /// </summary>
    public static RummySitAndGoMatch? LastRequest => Store.ActiveRummyMatch is { } match && match.GetID() == Store.LastTableID ? match : null;

    /// <summary>The match of the table that was joined last; null if it has to be fetched.</summary>
    public static RummySitAndGoMatch? LastMatch => LastRequest ?? Store.GetSingleRummyMatch(Store.LastTableID);

    /// <summary>Loads the game scene and asks for the game that is still running.</summary>
    public void StartReconnectFlow()
    {
        var attempt = rejoining = new object();
        // The table's scene, its colours and its pieces follow the match.
        if (LastMatch is { } match)
            TakeMatch(match);
        Scenes.LoadGameScene(() =>
        {
            if (rejoining == attempt)
                AskForRunningGame(attempt);
        });
    }

    /// <summary>Fetches the last table if the lobby doesn't know it, connects, and asks for the last game.</summary>
    public void HandleReconnectFlow()
    {
        askingForSnapshot?.Stop();
        var attempt = rejoining = new object();
        if (LastMatch != null)
        {
            ContinueReconnectFlow(attempt);
            return;
        }
        var tableId = Store.LastTableID ?? "";
        RummyCommManager.Instance.GetTableData(tableId, (success, fetched) =>
        {
            if (rejoining != attempt)
                return;
            if (!success || fetched is not RummySitAndGoMatch match)
            {
                LobbyController.Instance.OnReconnectFailed(CannotReconnect);
                return;
            }
            Store.Cached_single_matches[tableId] = match;
            ContinueReconnectFlow(attempt);
        });
    }

    /// <summary>Moves are dropped until the snapshot has been applied. If it doesn't come or can't be applied, it is asked for twice more.</summary>
    public void SendReconnectToGameCommand(string? gameId)
    {
        RequestSnapshot(gameId);
        if (askingForSnapshot is not { IsRunning: true })
            askingForSnapshot = Run(AskAgain(gameId));
    }

    /// <summary>Restores the match and its rules for the store's table. What ran at the table before the snapshot ends here.</summary>
    public void HandleReconnection()
    {
        LoggerController.Write("HandleReconnection");
        DealtAt = Host.Time.Real;
        var match = LastMatch ?? throw new InvalidOperationException("Cannot reconnect, table not found: " + Store.LastTableID);
        TakeMatch(match);
        currentTable = Store.GetTable();
        Table.UpdateMatch(match);
        RememberExperience();
        CancelRoundEnd();
        DropMoveSteps();
        TellRevealOfReconnect();
    }

    /// <summary>The snapshot shows a running match, so a quit that was sent has not reached the server.</summary>
    public void ResumeMatch()
    {
        GameEnded = false;
        StopWaiting();
        Screen?.TableContentsView.GetTimerView().SetIsQuited(false);
    }

    /// <summary>The snapshot shows a match that is over. Its last message follows.</summary>
    public void HandleEndGameReconnect()
    {
        LoggerController.Write("Reconnect - ending match");
        GameEnded = false;
        askingForSnapshot?.Stop();
        SkipTutorial();
        StopTable();
        HideReconnectIndications();
        waitingForEnd?.Stop();
        waitingForEnd = Run(LetEndThrough());
        EmergencyEndGameCheck();
    }

    public void HideReconnectIndications()
    {
        if (m_disconnected_popup.IsAlive())
            PopupManager.Instance.HidePopup(m_disconnected_popup);
        HideWaitingIndication();
    }

    public void SetEndReconnection()
    {
        LoggerController.Write("SetEndReconnection");
        HideWaitingIndication();
        ClearReconnectState();
        currentGameType = Store.GetCurrGameType() ?? currentGameType;
    }

    private void AskForRunningGame(object attempt)
    {
        // This is another match, whose deal was lost, and a snapshot may not say what it brings.
        if (settledGameId != null)
            ForgetAwards();
        ForgetEnd();
        IsFullReconnect = true;
        Server.BlockIncomingPlayCommands = true;
        PopupManager.Instance.ShowWaitingIndication(this, true, RejoinWaitingSeconds);
        // The scene's views start after this call. The question follows the clearing, because a server on the same machine may answer within the call that asks.
        InvokeActionWithDelay(inFrames: true, 1, () =>
        {
            if (rejoining != attempt)
                return;
            AnimationView?.HideAndDestroyToRefresh(true);
            HandleReconnectFlow();
        });
    }

    private void ContinueReconnectFlow(object attempt)
    {
        Server.Connect(connected =>
        {
            if (rejoining != attempt)
                return;
            if (connected)
                SendReconnectToGameCommand(Store.LastGameID);
            else
                LobbyController.Instance.OnReconnectFailed("Cannot connect to server");
        });
    }

    private void RequestSnapshot(string? gameId)
    {
        LoggerController.Write("sending reconnect to game " + gameId);
        IsInReconnect = true;
        Server.BlockIncomingPlayCommands = true;
        Server.Send(RummyCommandsBuilder.Instance.BuildReconnectCommand(gameId ?? MultiPlayerUtils.NoGame));
    }

    private IEnumerator AskAgain(string? gameId)
    {
        for (var sent = 1; ; sent++)
        {
            yield return Wait.Seconds(SecondsBetweenSnapshotRequests, Clock.Real);
            if (!IsAtTable)
                yield break;
            if (sent == SnapshotRequests)
                break;
            RequestSnapshot(gameId);
        }
        askingForSnapshot = null;
        LobbyController.Instance.OnReconnectFailed(CannotReconnect);
    }

    private IEnumerator LetEndThrough()
    {
        while (!GameEnded && Server.Commands_manager.GetNumberOfEnqueuedCommandsInQueue(CommandsManager.QueueTypes.Game) != 1)
            yield return Wait.Step;
        waitingForEnd = null;
        ReleaseGameQueue();
    }

    /// <summary>Leads to the lobby if the last message of a match that is over doesn't come.</summary>
    private void EmergencyEndGameCheck()
    {
        endLimit?.Cancel();
        endLimit = DelayAtTable(SecondsToWaitForEnd, () =>
        {
            LoggerController.Instance.SendLogDataToServer("NoEndGame", "No end game after 20 seconds", LogLocal: false);
            LobbyController.Instance.OnReconnectFailed(BaseReconnectCommand.GameHasEnded, hasEnded: true);
        });
    }

    /// <summary>The controller outlives the table, so what it puts off must not strike in the lobby.</summary>
    private Engine.Timer DelayAtTable(double seconds, Action action) => Delay(seconds, () =>
    {
        if (IsAtTable)
            action();
    }, Clock.Real);

    private void ClearReconnectState()
    {
        askingForSnapshot?.Stop();
        rejoining = null;
        Server.BlockIncomingPlayCommands = false;
        IsInReconnect = false;
        IsFullReconnect = false;
        SkippingToEnd = false;
    }

    private void StopWaiting()
    {
        quitLimit?.Cancel();
        endLimit?.Cancel();
        waitingForEnd?.Stop();
        waitingForKnock?.Stop();
    }

    private static void ForgetAwards()
    {
        RummyCollectiblesController.Instance.ClearStartGameData();
        QuestsController.Instance.ForgetMatch();
        NewTopicalsController.instance.NewMatchStarted();
    }

    /// <summary>A game begins or is rejoined: nothing of the last one's end may act on it.</summary>
    private void ForgetEnd()
    {
        StopWaiting();
        closingSocket?.Cancel();
        settledGameId = null;
        EndedAs = null;
    }
}
