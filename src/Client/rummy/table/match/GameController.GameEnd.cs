using System.Collections;
using cardGames;
using cardGames.models;
using cardGames.quests;
using common;
using common.comm;
using Engine;
using rummy.models;
using rummy.views;

namespace rummy.controllers;

// The ways in which a match ends: its last round, an opponent who leaves, an empty time bank, and the player's quit.
public sealed partial class GameController
{
    /// <summary>Seconds of real time after which a player who quits leaves the table, whatever the servers have answered.</summary>
    public const double QuitTimeLimit = 8;

    /// <summary>Most quits are confirmed at once, and the waiting sign would only flash.</summary>
    private const double SecondsBeforeSign = 1;

    /// <summary>Seconds of real time after which the end screen opens, even if what comes before it has been cut short.</summary>
    private const double LongestWayToEndScreen = 30;

    /// <summary>The game whose last message has been applied.</summary>
    private string? settledGameId;

    private Engine.Timer? quitLimit;
    private double quitDeadline;
    private Routine? showingQuit;

    /// <summary>True once the current game has been paid out. The server repeats its last message after every snapshot, and it must count once.</summary>
    public bool IsSettled => settledGameId != null && settledGameId == Store.GetTable()?.Game_id;

    /// <summary>How the match ended; null until the end screen has been asked for.</summary>
    public EndAs? EndedAs { get; private set; }

    private bool IsQuitting => quitLimit is { IsPending: true };

    /// <summary>Shows the last round of a Gin match, and then the end screen.</summary>
    /// <param name="winner_position">A local seat.</param>
    public void EndGame(GinRoundResult lastRound, EndGameExtraData endGameExtraData, int winner_position, (int, int) scores)
    {
        LoggerController.Write("EndGame");
        var isWinner = winner_position == CLIENT;
        // Without its knock, which a minimised game misses, the last round's end would be counted over an unfinished table.
        var skipsRound = SkippingToEnd || !Store.IS_KNOCK_ACTIVE || (IsFullReconnect && GameState == GameState.GameOver);
        PopupManager.Instance.RemoveAllPopups();
        if (lastRound.RoundData != null)
            HandleEndGameExtraData(lastRound.RoundData, isEndGame: false);
        Settle(endGameExtraData, scores);
        LoggerController.Write("EndGame - 2 ");
        Table.KavrelsTotalLoss = endGameExtraData.KavrelsTotalLoss;
        CountRound(lastRound);
        var showEnd = EndScreenFor(isWinner ? EndAs.Win : EndAs.Lose, endGameExtraData);
        if (skipsRound)
        {
            LoggerController.Write("EndGame - 3 ");
            CancelRoundEnd();
            showEnd();
            SetEndReconnection();
        }
        else
        {
            ShowScoreAfterSteps(lastRound, () => ChatController.Instance?.DisableChat(), whenShown: () => InvokeActionWithDelay(inFrames: true, 2, showEnd));
        }
        DecideOnRematch();
    }

    /// <summary>The opponent has left, so the player wins.</summary>
    public void RoundEndAutoWin(EndGameExtraData endGameExtraData, (int, int) score) =>
        EndWithMessage(endGameExtraData, score, EndAs.OpponentQuit, "Your opponent has left the game", seconds: 2);

    /// <summary>A player's time bank is empty.</summary>
    public void GameEndByGlobalTimer(EndGameExtraData endGameExtraData, bool isWinner, (int, int) score)
    {
        if (isWinner)
        {
            EndWithMessage(endGameExtraData, score, EndAs.OpponentQuit, "You won!\nYour opponent's inactive, so this win is yours!", seconds: 2.5f);
            return;
        }
        Table.KavrelsTotalLoss = endGameExtraData.KavrelsTotalLoss;
        Table.HasRunOutOfTime = true;
        var message = $"Where'd you go?\nSince you haven't played in over {Table.GlobalTimerInitialValue} seconds, you were automatically pulled out of the table";
        EndWithMessage(endGameExtraData, score, EndAs.Quit, message, seconds: 5);
    }

    /// <summary>Does nothing if the match is over: its end is about to be shown.</summary>
    public void SendQuitGameCommand()
    {
        if (IsSettled)
            return;
        if (!Server.IsConnected)
        {
            LoggerController.Warning("tried to quit game but socket was closed.");
            LeaveUnconfirmed();
            return;
        }
        Server.Send(CommandsBuilder.Instance.BuildQuitCommand(Store.GetTable()!.Game_id));
        GameEnded = true;
        if (IsQuitting)
            return;
        quitDeadline = Host.Time.Real + QuitTimeLimit;
        quitLimit = DelayAtTable(QuitTimeLimit, LeaveUnconfirmed);
        showingQuit = Run(ShowQuitting());
    }

    /// <summary>The quit has come too late: on the server the match is over, and its last message is still on its way.</summary>
    public void AwaitEndInsteadOfQuit()
    {
        if (!IsQuitting)
            return;
        ResumeMatch();
        EmergencyEndGameCheck();
    }

    /// <summary>The server has confirmed the player's quit.</summary>
    /// <param name="endGameExtraData">Null if the server has sent none. There is nothing to show then, so the lobby follows.</param>
    public void LeaveTable(EndGameExtraData? endGameExtraData, (int, int) score)
    {
        LoggerController.Write("LeaveTable");
        var secondsLeft = IsQuitting ? quitDeadline - Host.Time.Real : QuitTimeLimit;
        BreakOffPlay();
        if (endGameExtraData == null)
        {
            Table.Score = score;
            GoToLobby();
            return;
        }
        Table.KavrelsTotalLoss = endGameExtraData.KavrelsTotalLoss;
        var showEnd = EndScreenFor(EndAs.Quit, endGameExtraData);
        Settle(endGameExtraData, score, afterQuests: () =>
        {
            LoggerController.Write("LeaveTable - end match quests");
            showEnd();
        });
        DecideOnRematch();
        Table.State = RummyGameState.EndGame;
        DelayAtTable(Math.Max(0, secondsLeft), showEnd);
    }

    /// <summary>Until the end screen or the lobby comes, or the match goes on. A lost connection has its own sign.</summary>
    private IEnumerator ShowQuitting()
    {
        var endWait = RummyPopupManager.Instance.AwaitAnswer(QuitTimeLimit, SecondsBeforeSign);
        try
        {
            yield return Wait.Until(() => !GameEnded || EndedAs != null || !IsAtTable || !Server.IsConnected || Host.Time.Real >= quitDeadline);
        }
        finally
        {
            endWait();
        }
    }

    /// <summary>
    /// The match may have ended or run on, which only a login tells. Without a connection the player reads in the lobby what has happened, and
    /// the notice's button logs him in.
    /// </summary>
    private void LeaveUnconfirmed()
    {
        if (Server.IsConnected)
            LobbyController.Instance.LoginAfterSessionTimeoutFromGameScene();
        else
            GoToLobby(() => PopupManager.Instance.ShowForceDisconnectedPopup(Command.Reason.SocketDisconnectedWhileSearchingGame));
    }

    private void EndWithMessage(EndGameExtraData record, (int, int) score, EndAs endAs, string message, float seconds)
    {
        BreakOffPlay();
        Table.State = RummyGameState.EndGame;
        Settle(record, score);
        PopupManager.Instance.ShowAutoMessagePopup(message, seconds, AddMode.ShowAndRemove, EndScreenFor(endAs, record), Depths.Notice);
        DecideOnRematch();
    }

    /// <summary>Ends whatever is under way at the table, also a reconnect, for a match that ends before its last round does.</summary>
    private void BreakOffPlay()
    {
        GameEnded = true;
        StopTable();
        PopupManager.Instance.RemoveAllPopups();
        SetEndReconnection();
    }

    private void StopTable()
    {
        CancelRoundEnd();
        DropMoveSteps();
        AnimationView?.StopShuffleViewAnimations();
        AnimationView?.StopActiveDragging(false);
    }

    private void Settle(EndGameExtraData record, (int, int) score, Action? afterQuests = null)
    {
        GameEnded = true;
        settledGameId = Table.Game_id;
        StopWaiting();
        // An end that has crossed the quit has a last round or a message to show.
        if (afterQuests == null)
            showingQuit?.Stop();
        Table.Score = score;
        HandleEndGameExtraData(record, isEndGame: true);
        HandleEndMatchQuests(record.AdditionalPayout, afterQuests);
        HandleEndMatchPiggy();
    }

    /// <summary>Returns an action that starts the end screen, at most once, and only while the player is still at this game's table. In the end it runs by itself.</summary>
    private Action EndScreenFor(EndAs endAs, EndGameExtraData record)
    {
        var gameId = Table.Game_id;
        DelayAtTable(LongestWayToEndScreen, BreakOff);
        return Show;

        bool IsDue() => EndedAs == null && IsAtTable && Store.GetTable()?.Game_id == gameId;

        // A machine that has slept meanwhile is still in the middle of the round's end, which would go on above the end screen.
        void BreakOff()
        {
            if (!IsDue())
                return;
            OverlayEndRound.Instance?.Abandon();
            CancelRoundEnd();
            Show();
        }

        void Show()
        {
            if (!IsDue())
                return;
            EndedAs = endAs;
            Table.State = RummyGameState.EndGame;
            EndGameController.Instance.InitializeEndGamePhases(endAs, record.XpPayout, record.CoinsPayout, record.AdditionalPayout, endGamePiggyData: null,
                record.LevelData, record.Contest, QuestsController.Instance.GetActiveQuest(), topical: null, record.MissionUpdate, startAsSkip: false);
        }
    }
}
