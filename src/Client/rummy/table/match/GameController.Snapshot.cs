using System.Collections;
using cardGames;
using cardGames.quests;
using common;
using common.comm;
using common.utils;
using Engine;
using rummy.comm;
using rummy.models;

namespace rummy.controllers;

// The player's return to his match, and what surrounds the snapshot of its table. Every wait here ends at a table that can be played, or in the lobby.
public sealed partial class GameController
{
    private const double SecondsToWaitForEnd = 20;
    private const float RejoinWaitingSeconds = 3;

    private Routine? waitingForEnd;
    private Engine.Timer? endLimit;

    /// <summary>
    /// The match of the table that was joined last; null if it has to be fetched. It is the one for which the player has asked, if he has done so since the
    /// program's start: an event's match has the event's felt, and the lobby's match of the same table has none.
    /// </summary>
    public static RummySitAndGoMatch? LastMatch =>
        Store.ActiveRummyMatch is { } match && match.GetID() == Store.LastTableID ? match : Store.GetSingleRummyMatch(Store.LastTableID);

    /// <summary>Null while the player is at his table, and while he has no match.</summary>
    public MatchReturn? WayBack { get; private set; }

    /// <summary>True from the background, or the first step back to a running match, until its table can be played. Views refuse input then, and draws are dropped.</summary>
    public bool IsInReconnect => WayBack != null;

    /// <summary>The running reconnect rebuilds the whole table.</summary>
    public bool IsFullReconnect => WayBack is { IsFull: true };

    /// <summary>Begins a way back, in place of any other.</summary>
    public MatchReturn BeginReturn(bool isFull)
    {
        EndReturn();
        ForgetMoves();
        return WayBack = Node.Add<MatchReturn>(way => way.IsFull = isFull);
    }

    /// <summary>For the lobby, from where a new login or the player's own choice may lead elsewhere. A table is left with <see cref="GoToLobby"/>.</summary>
    public void AbandonReturn()
    {
        if (!IsAtTable)
            EndReturn();
    }

    /// <summary>Loads the game scene and asks for the game that is still running.</summary>
    public void StartReconnectFlow()
    {
        var way = BeginReturn(isFull: true);
        // The table's scene, its colours and its pieces follow the match.
        if (LastMatch is { } match)
            TakeMatch(match);
        Scenes.LoadGameScene(() =>
        {
            if (way.IsAlive())
                AskForRunningGame(way);
        });
    }

    /// <summary>Fetches the last table if the lobby doesn't know it, connects, and asks for the last game.</summary>
    public void HandleReconnectFlow()
    {
        var way = BeginReturn(IsFullReconnect);
        way.FindMatch(_ => way.Connect());
    }

    /// <summary>Moves are dropped until the snapshot has been applied.</summary>
    public void SendReconnectToGameCommand(string? gameId) => (WayBack ?? BeginReturn(isFull: false)).Ask(gameId);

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
        WayBack?.AwaitEnd();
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

    private void AskForRunningGame(MatchReturn way)
    {
        // This is another match, whose deal was lost, and a snapshot may not say what it brings.
        if (settledGameId != null)
            ForgetAwards();
        ForgetEnd();
        PopupManager.Instance.ShowWaitingIndication(this, true, RejoinWaitingSeconds);
        // The scene's views start after this call. The table is cleared before the question is sent, since a server on the same machine answers within a frame.
        InvokingUtils.InvokeNextFrame(() =>
        {
            AnimationView?.HideAndDestroyToRefresh(true);
            HandleReconnectFlow();
        }, way);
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
        EndReturn();
        SkippingToEnd = false;
    }

    private void EndReturn()
    {
        WayBack?.DestroyNow();
        WayBack = null;
        // The snapshot may lack a move that was sent on the way. Its answer then shows it, like a move that the server has made for the player.
        sentMoves.Clear();
    }

    /// <summary>The snapshot will already hold what they would add.</summary>
    private void ForgetMoves()
    {
        DropMoveSteps();
        LatestMove = null;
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
