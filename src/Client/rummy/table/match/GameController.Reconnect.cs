using System.Collections;
using cardGames;
using cardGames.views.popups;
using common;
using common.comm;
using Engine;
using rummy.comm;
using rummy.views;

namespace rummy.controllers;

// Decides when to ask for the whole table: after a lost connection, after the background, or when the table is out of step with the server.
public sealed partial class GameController
{
    private const float RefreshWaitingSeconds = 8;

    /// <summary>What has waited in the socket for longer than this is no news: a turn that it begins may be over.</summary>
    private static readonly TimeSpan longestPause = TimeSpan.FromSeconds(GameServerManager.SLOW_THRESH);

    /// <summary>Seconds of real time between two rounds of attempts to hear whether a rematch has begun.</summary>
    private const double SecondsBetweenQuestions = 5;

    private DisconnectedPopup? m_disconnected_popup;
    private Routine? waitingForKnock;
    private Engine.Timer? askingForRematch;
    private DateTimeOffset lastStep;

    private static BaseAsyncSceneLoader Scenes => BaseAsyncSceneLoader.Instance;

    private static bool IsAtTable => Scenes.CurrentScene == BaseAsyncSceneLoader.ActiveScene.Game;

    /// <summary>Unlike <see cref="GameEnded"/>, this is false while a quit or the first snapshot is unanswered: the server may know better.</summary>
    private bool IsMatchOver => IsSettled || (GameEnded && !IsQuitting && !Server.BlockIncomingPlayCommands);

    public void ReconnectForRefresh(bool fullRefresh)
    {
        waitingForKnock?.Stop();
        if (!IsAtTable)
            return;
        if (IsMatchOver)
        {
            EndReturn();
            return;
        }
        if (AnimationView is { IsInKnockAnimation: true })
        {
            waitingForKnock = Run(RefreshAfterKnock(fullRefresh));
            return;
        }
        var isConnecting = WayBack is { Reached: MatchReturn.Stage.Connecting };
        WayBack ??= BeginReturn(isFull: false);
        WayBack.IsFull |= fullRefresh;
        // The question goes out as soon as the connection is there. Only the popup's attempts may have ended.
        if (isConnecting && !m_disconnected_popup.IsAlive())
            return;
        Server.Commands_manager.ClearCommandsQueueOfType(CommandsManager.QueueTypes.Game);
        if (Server.IsConnected)
            ReconnectIfSocketConnected();
        else if (m_disconnected_popup.IsAlive())
            m_disconnected_popup.ReconnectButtonClicked();
        else
            Server.Connect(AfterConnectingForRefresh);
    }

    /// <summary>
    /// A move didn't fit the table, and its message still holds the Game queue. The refresh opens it; a match that is over is not fetched
    /// again, and the deal of a rematch must still get through.
    /// </summary>
    public void RefreshAfterMisfit()
    {
        if (IsAtTable && !IsMatchOver)
            ReconnectForRefresh(fullRefresh: false);
        else
            Server.Commands_manager.EnableCommandsQueue(CommandsManager.QueueTypes.Game, nameof(RefreshAfterMisfit));
    }

    public void OnGoingToBackGround()
    {
        if (IsAtTable && !IsMatchOver && !IsInReconnect)
            BeginReturn(isFull: false).Reached = MatchReturn.Stage.Away;
    }

    public void OnBackFromBackground(bool sessionTimeout, TimeSpan backgroundTime)
    {
        if (!sessionTimeout)
        {
            ReconnectForRefresh(fullRefresh: false);
            return;
        }
        waitingForKnock?.Stop();
        if (!IsAtTable)
            return;
        LoggerController.Write("session timeout. going to lobby.");
        LobbyController.Instance.LoginAfterSessionTimeoutFromGameScene();
    }

    /// <summary>Asks for the table on a connection that is open again, until the end screen is there.</summary>
    public void HandleReconnect()
    {
        var isEndScreenShown = OverlaysManager.Instance.IsOverlayOfTypeActiveInHierarchy<ModularEndGameOverlay>();
        // A rematch has been created and paid for, but its deal was lost. Only a new table scene can be filled from a snapshot.
        if (IsAtTable && SearchingForPlayers && isEndScreenShown)
        {
            GoThroughLobby(LobbyController.Instance.StartReconnectFlow);
            return;
        }
        var queues = Server.Commands_manager;
        // With its connection the server has dropped the search, or it has begun a match whose deal was lost. Asked again, it tells which.
        if (!IsAtTable && soughtSeat != null && queues.GetNumberOfEnqueuedCommandsInQueue(CommandsManager.QueueTypes.Game) == 0)
            OnConnectToTable(soughtSeat);
        if (!IsAtTable || SearchingForPlayers)
            return;
        if (IsMatchOver || (Server.IsConnected && isEndScreenShown))
        {
            // With the old connection the server has taken the player for gone, and wouldn't hear that he wants a rematch. Or it has taken him for
            // present, and has begun the rematch for which he had asked: then it knows this match no more.
            var end = EndGameController.Instance;
            if (IsSettled && (!isEndScreenShown || end.IsWaitingForRematch || end.MayHaveMissedRematch))
                Server.Send(RummyCommandsBuilder.Instance.BuildReconnectCommand(Store.GetTable()!.Game_id));
            EndReturn();
            HideWaitingIndication();
            queues.EnableCommandsQueue(CommandsManager.QueueTypes.Game, nameof(HandleReconnect));
            queues.EnableCommandsQueue(CommandsManager.QueueTypes.Other, nameof(HandleReconnect));
            return;
        }
        LoggerController.Write("Current GameState: " + GameState);
        if (Store.LastGameID == MultiPlayerUtils.NoGame)
            Store.LastGameID = currentTable?.Game_id;
        if (string.IsNullOrEmpty(Store.LastGameID))
        {
            GoToLobby();
            return;
        }
        queues.ClearCommandsQueues();
        SendReconnectToGameCommand(Store.LastGameID);
    }

    /// <summary>For a table whose scene has just come: while it was loading, the loss of the connection and its return went unnoticed.</summary>
    /// <param name="connection">The number of the connection that has brought the deal.</param>
    public void CatchUp(int connection)
    {
        if (!Server.IsConnected)
            HandleDisconnectionEvent(Server.IsAttemptingToReconnect);
        else if (Server.ConnectionNumber != connection)
            ReconnectForRefresh(fullRefresh: false);
    }

    /// <param name="autoRetrying">False if no attempt to restore the connection follows by itself.</param>
    public void HandleDisconnectionEvent(bool autoRetrying)
    {
        if (!IsAtTable || IsMatchOver)
        {
            // Nothing on the end screen invites the player to connect again, and he may have paid for a rematch that is running.
            if (IsAtTable && !autoRetrying && EndGameController.Instance.MayHaveMissedRematch)
                askingForRematch = Delay(SecondsBetweenQuestions, Server.TryReconnecting, Clock.Real);
            return;
        }
        // From here on the popup tells the player what happens, and the restored connection asks anew.
        if (IsInReconnect)
            BeginReturn(isFull: false);
        SkippingToEnd = false;
        HideWaitingIndication();
        if (m_disconnected_popup.IsAlive())
            return;
        m_disconnected_popup = CardGamesPopupManager.Instance.ShowDisconnectedPopup(Server.TryReconnecting, null);
        // A new popup shows its button only when it has seen attempts fail.
        if (!autoRetrying)
            Server.TryReconnecting();
    }

    /// <summary>Cuts the connection and restores it at once, so that the server sends its state anew.</summary>
    public void ForceReconnect()
    {
        Server.Disconnect();
        Server.TryReconnecting();
    }

    /// <summary>Takes the table's views off the events of the table model.</summary>
    public void StopViewsFromListeningToTableEvents()
    {
        LoggerController.Write("StopViewsFromListeningToTableEvents");
        Screen?.StopListeningToTable();
        AnimationView?.StopListeningToTableEvents();
    }

    /// <summary>
    /// A machine that was asleep or too busy has missed as much as one in the background. Only in a lesson nobody is hurried, and the refresh would end it.
    /// </summary>
    protected override void OnUpdate()
    {
        var pause = Host.Time.Now - lastStep;
        lastStep = Host.Time.Now;
        if (pause > longestPause && !IsInTutorial)
            ReconnectForRefresh(fullRefresh: false);
    }

    private void HideWaitingIndication() => PopupManager.Instance.ShowWaitingIndication(this, false);

    private void RefreshAfterFailure(MMessage failed) => RefreshAfterMisfit();

    private IEnumerator RefreshAfterKnock(bool fullRefresh)
    {
        while (AnimationView is { IsInKnockAnimation: true })
            yield return Wait.Step;
        waitingForKnock = null;
        ReconnectForRefresh(fullRefresh);
    }

    private void AfterConnectingForRefresh(bool connected)
    {
        if (connected)
            ReconnectIfSocketConnected();
        else
            HandleDisconnectionEvent(autoRetrying: false);
    }

    private void ReconnectIfSocketConnected()
    {
        PopupManager.Instance.ShowWaitingIndication(this, true, RefreshWaitingSeconds);
        HandleReconnect();
    }
}
