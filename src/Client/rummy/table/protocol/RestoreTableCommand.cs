using cardGames;
using common;
using common.comm;
using common.controllers.purchase;
using common.utils;
using rummy.controllers;
using rummy.models;
using rummy.views;

namespace rummy.comm;

/// <summary>
/// Rebuilds a table from the server's snapshot. All of it happens in one call: the next move may come in the same frame, and
/// would be dropped by a reconnect that is still open.
/// </summary>
public abstract class RestoreTableCommand : BaseReconnectCommand
{
    protected static RummyModelManager Store => RummyModelManager.Instance;

    protected static BaseTableAnimationView? AnimationView => RummyGTFactory.Instance?.GetAnimationView();

    /// <param name="restoreGame">Adds to the model what only this game has, and throws if the snapshot can't be right.</param>
    /// <param name="hasDrawn">Asked once the rules are set; it counts only in the player's turn.</param>
    /// <param name="showGame">Adds to the screen what only this game has, once hand and pile are there.</param>
    private protected void Restore(TableSnapshot snapshot, Action<RummyTable> restoreGame, Func<bool> hasDrawn, Action<RummyTable>? showGame = null)
    {
        var table = FindOrBuildTable(snapshot);
        table.SetRoundNumber(snapshot.Round);
        Controller.GameState = snapshot.State;
        Controller.HandleReconnection();
        Store.GetActiveMatch()!.Game_id = snapshot.GameId;
        Controller.StopViewsFromListeningToTableEvents();
        Controller.SkippingToEnd = false;
        Controller.RoundEndedByHittingTheWallOrOnDisconnection = false;
        RestoreTable(table, snapshot);
        MultiPlayerUtils.RestorePresence(table, snapshot.Players);
        RestoreStakes(table, snapshot);
        restoreGame(table);
        RestoreRewards(table, snapshot);
        PurchaseController.Instance.UpdatePurchaser(Store.GetCashier());
        EndGameController.Instance.InitAnswerContainer(RummyTable.GIN_NUM_OF_PLAYERS);
        var isOver = snapshot.State == GameState.GameOver;
        if (isOver)
            AwaitEnd(table);
        else
            HandleRefreshView(table, snapshot, hasDrawn());
        showGame?.Invoke(table);
        if (Controller.IsFullReconnect && TableView.Instance?.TableContentsView is { } contents)
        {
            contents.UpdateButtonKavrelsMultiplier();
            contents.ShowGameRules(true);
        }
        if (!isOver || !Controller.IsFullReconnect)
            Controller.SetEndReconnection();
    }

    private static RummyTable FindOrBuildTable(TableSnapshot snapshot)
    {
        // A table remembers what belongs to one round, such as the order of the hand. So whoever has missed a deal finds his table as after a restart.
        if (!Controller.IsFullReconnect && Store.GetTable() is { State: > RummyGameState.Deal } known
            && (known.Game_id, known.GetRoundNumber()) == (snapshot.GameId, snapshot.Round))
            return known;
        // The screen knows nothing of a new table, so all of it must be filled.
        Controller.WayBack!.IsFull = true;
        MultiPlayerUtils.GenerateTableAndPlayers(snapshot.GameId, snapshot.Players, new(RummyTable.GIN_NUM_OF_PLAYERS));
        return Store.GetTable()!;
    }

    private static void RestoreTable(RummyTable table, TableSnapshot snapshot)
    {
        table.CurrentPlayer = table.LocalSeatOf(snapshot.Turn);
        for (var seat = 0; seat < snapshot.Scores.Count; seat++)
            table.GetPlayer(table.ServerToLocalPos(seat))!.Score = snapshot.Scores[seat];
        Controller.ClientPoints = table.GetScore(CLIENT_POS);
        Controller.OpponentPoints = table.GetScore(GameController.OPPONENT);
        table.GetPlayer(CLIENT_POS)!.SetCards(snapshot.Hand);
        table.DiscardPile = snapshot.Pile;
        table.Total_time_on_timer = snapshot.TurnSeconds;
        table.Time_left_on_timer = snapshot.SecondsLeft;
        table.Dealer = table.LocalSeatOf(snapshot.Dealer);
        table.CardsRemainingInDeck = snapshot.DeckCount;
        table.TopDeckCard = snapshot.TopDeckCard;
        table.SetGlobalTimer(snapshot.GlobalTimer);
        table.UpdateGlobalTimers(snapshot.GlobalTimers);
        table.SetMaximumDeadwood(snapshot.MaximumDeadwood);
        Store.TotalNumOfGames = snapshot.TotalNumOfGames;
        (Store.GetUser() as RummyUser)?.GetGamesPlayed().CountUpTo(table.RummyMatch!.GameType, snapshot.TotalNumOfGames);
    }

    private static void RestoreStakes(RummyTable table, TableSnapshot snapshot)
    {
        if (Store.PaidGameID != snapshot.GameId)
            StartRoundCommand.TakePrice(snapshot.GameId, snapshot.StartData);
        var match = (RummySitAndGoMatch)table.RummyMatch!;
        var start = MultiPlayerUtils.ReadExtraData(snapshot.StartData);
        var round = MultiPlayerUtils.ReadExtraData(snapshot.RoundData);
        LoggerController.Write(start == null ? "start match extra data reconnect was empty" : "start match extra data reconnect: " + start.ToJsonString());
        LoggerController.Write(round == null ? "no end round extra data" : "end round extra data reconnect: " + round.ToJsonString());
        // A login during the match brings the balance, but not how the seat was paid.
        Controller.UsedVoucher = start.Has("vId");
        if (start.Has("tId"))
            Store.GetActiveMatch()!.Game_trans_id = start.Int("tId");
        if (match.IsKavrelsMatch && snapshot.Round == 1)
        {
            if (start.Has("pSQPs"))
                table.QuitPenalty = start.Int("pSQPs");
        }
        else if (start != null && match.SubVariant is SubVariant.C4P or SubVariant.C4P_2 or SubVariant.C4P_3 or SubVariant.C4PQ)
        {
            table.QuitPenalty = start.Int("qPy");
            table.IsCapReachedOrOverriden = start.Int("mRe") == 1;
        }
        if (match.IsKavrelsMatch && snapshot.Round > 1 && round.Has("qPy"))
            table.QuitPenalty = round.Int("qPy");
    }

    private static void RestoreRewards(RummyTable table, TableSnapshot snapshot)
    {
        // The packs and bags of a match come on certain turns of the player.
        table.SetPlayerTurnNumber((snapshot.TurnsPlayed + (table.CurrentPlayer == CLIENT_POS ? 1 : 0)) / 2);
        // After a restart nobody knows the player's points from before the match, and its end would count them all as won.
        StartRoundCommand.StartContest(snapshot.StartData, animateRanking: false);
        StartRoundCommand.HandleMetaData(firstRound: snapshot.Round == 0, isReconnect: true);
    }

    private static RummyGameState StateOf(TableSnapshot snapshot, bool isOwnTurn, bool hasDrawn) => snapshot.State switch
    {
        GameState.Deal => RummyGameState.Deal,
        GameState.Pass => isOwnTurn ? RummyGameState.PlayerPass : RummyGameState.OppoPass,
        GameState.Play when !isOwnTurn => RummyGameState.OppoTurnDiscard,
        GameState.Play => hasDrawn ? RummyGameState.PlayerTurnDiscard : RummyGameState.PlayerTurnDraw,
        GameState.BetweenRounds => RummyGameState.EndRound,
        _ => throw new FormatException("unhandled server game state parsed in reconnect command"),
    };

    /// <summary>The player has seen this card, so he must take it, although the server never heard of his draw.</summary>
    private static void CompleteDraw(RummyTable table)
    {
        if (table.TopDeckCard is not { } top || RummyStateController.Instance.GetLastSeenTopDeckCard() != top.ToString())
            return;
        Controller.InvokeActionWithDelay(inFrames: true, 1, () =>
        {
            if (table.State == RummyGameState.PlayerTurnDraw && !Controller.IsInReconnect)
                AnimationView?.DeckView.HandleClick();
        });
    }

    private void HandleRefreshView(RummyTable table, TableSnapshot snapshot, bool hasDrawn)
    {
        table.State = StateOf(snapshot, table.CurrentPlayer == CLIENT_POS, hasDrawn);
        Controller.RoundEndedByHittingTheWallOrOnDisconnection = snapshot.State == GameState.BetweenRounds;
        if (table.State == RummyGameState.PlayerTurnDraw)
            CompleteDraw(table);
        else
            RummyStateController.Instance.ResetLastSeenTopDeckCard();
        Controller.ResumeMatch();
        LoggerController.Write("Reconnect - resetting table");
        Controller.SkipTutorial();
        // The refresh releases the Game queue, so the messages from before the snapshot must be gone by then.
        CommandsManager.ClearCommandsQueues();
        TableView.Instance?.RefreshViews(snapshot.Hand);
        TableBannerView.Instance?.Init(true);
        Controller.HideReconnectIndications();
    }

    private void AwaitEnd(RummyTable table)
    {
        table.State = RummyGameState.EndGame;
        Controller.HandleEndGameReconnect();
        TableView.Instance?.HideUIElements();
        CommandsManager.EnableCommandsQueue(CommandsManager.QueueTypes.Game, nameof(AwaitEnd));
    }
}
