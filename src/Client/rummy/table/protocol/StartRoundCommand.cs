using System.Globalization;
using cardGames;
using common;
using common.comm;
using common.controllers.purchase;
using common.ims;
using common.utils;
using platform;
using rummy.controllers;
using rummy.models;
using rummy.views;

namespace rummy.comm;

/// <summary>The deal of a round. It leaves the Game queue held: the first turn releases it, when the deal has been shown.</summary>
public sealed partial class StartRoundCommand : GameQueueCommand
{
    private static RummyModelManager Store => RummyModelManager.Instance;

    private static GameController Controller => GameController.Instance;

    private static RummyTable currentTable => Store.GetTable() ?? throw new InvalidOperationException("A deal is being shown, but its table is gone.");

    private static RummySitAndGoMatch match => (RummySitAndGoMatch)currentTable.RummyMatch!;

    /// <summary>True for the first deal of a rematch.</summary>
    private static bool IsEndScreenShown => OverlaysManager.Instance.IsOverlayOfTypeActiveInHierarchy<ModularEndGameOverlay>();

    public override void Execute(MMessage message)
    {
        var deal = new DealMessage(message.Params);
        AdoptGameId(deal.GameId);
        if (RummyGameServerManager.Instance.BlockIncomingPlayCommands)
        {
            LoggerController.Error("start round command blocked from execution, it shouldn't normally happen except for trying to reconnect under dirty conditions");
            CommandsManager.ClearCommandsQueues();
            Controller.StartReconnectFlow();
            return;
        }
        RummyGTFactory.Instance?.GetAnimationView()?.SetKnockAnimationShouldBeOver();
        if (Store.GetTable() == null)
        {
            LoggerController.Error("current table is null (probably Received C3 before C2) ");
            // The game runs and is paid for. The login behind this notice leads to it.
            Controller.GoToLobby(() => PopupManager.Instance.ShowForceDisconnectedPopup(Reason.SocketDisconnectedWhileSearchingGame));
            return;
        }
        Controller.SearchingForPlayers = false;
        Platform.Current.CrashReporter.SetMetadata("rN", deal.Round.ToString(CultureInfo.InvariantCulture));
        if (deal.IsFirstRound)
            LoggerController.Instance.StartGameLogging();
        Controller.DealtAt = message.ReceivedAt;
        ProcessDealData(message.Params);
        if (deal.IsFirstRound)
            CountNewGame();
        else
            GinFTUERulesController.Instance?.SecondRound();
        GameController.SendExtendedFunnelEvent(GameController.FunnelStep.LoadingScene, internalStep: 2);
        var scenes = BaseAsyncSceneLoader.Instance;
        if (scenes.CurrentScene == BaseAsyncSceneLoader.ActiveScene.Game || IsEndScreenShown)
            ShowAtOpenTable(deal);
        else
            ShowInNewScene(deal);
    }

    /// <summary>Writes the deal into the table model and starts the round.</summary>
    public void ProcessDealData(ParamList data)
    {
        LoggerController.Write("ProcessDealData", LoggerController.Module.Game);
        var deal = new DealMessage(data);
        var table = currentTable;
        table.Game_id = deal.GameId;
        table.GetPlayer(GameController.CLIENT)!.Hand.SetCards(deal.Hand);
        table.Dealer = table.LocalSeatOf(deal.Dealer);
        table.CurrentPlayer = table.LocalSeatOf(deal.Starter);
        table.DiscardPile.Clear();
        if (deal.OpenCard is { } openCard)
            table.DiscardPile.Add(openCard);
        else if (match.GameType != GameType.Tessora)
            throw new FormatException("The deal has no open card. Only a round of tiles can begin without one.");
        table.Total_time_on_timer = deal.TurnSeconds;
        table.SetRoundNumber(deal.Round);
        if (deal.IsFirstRound)
        {
            LoggerController.Write("first_round_optional_data");
            table.HighCards = deal.HighCards;
            TakePrice(deal.GameId, deal.StartData);
            ApplyStartData(deal.StartData);
            Store.TotalNumOfGames = deal.TotalNumOfGames;
            table.SetGlobalTimer(deal.GlobalTimer);
        }
        if ((deal.MaximumDeadwood ?? Controller.GinRules?.MaxDeadwood) is { } limit)
            table.SetMaximumDeadwood(limit);
        table.TopDeckCard = deal.TopDeckCard;
        deal.BestOrders.Store();
        table.State = RummyGameState.Deal;
        table.CardsRemainingInDeck = Controller.RummyRules!.InitialDeckSize;
        Controller.StartNewRound(deal.IsFirstRound);
    }

    private static void AdoptGameId(string gameId)
    {
        if (MultiPlayerUtils.CheckGameID(gameId))
            return;
        if (IsEndScreenShown)
            LoggerController.Warning("game id was mismatch in rematch, probably due to going to background");
        else if (currentTable.Game_id is not ("" or MultiPlayerUtils.NoGame))
            throw new InvalidOperationException("Wrong game id, should be " + gameId);
        currentTable.Game_id = gameId;
    }

    /// <summary>A key that is missing changes nothing.</summary>
    private static void ApplyStartData(string packed)
    {
        if (MultiPlayerUtils.ReadExtraData(packed) is not { } start)
            return;
        foreach (var mission in start.Array("mCs").Objects().Where(mission => mission.Int("iCe") == 1))
            MissionController.Instance.RefreshMissionData(mission.Int("id"));
        if (start.Has("tId"))
            Store.GetActiveMatch()!.Game_trans_id = start.Int("tId");
        var penalty = match.IsKavrelsMatch ? "pSQPs" : "qPy";
        if (start.Has(penalty))
            currentTable.QuitPenalty = start.Int(penalty);
        if (!match.IsKavrelsMatch && start.Has("mRe"))
            currentTable.IsCapReachedOrOverriden = start.Int("mRe") == 1;
        if (start.ObjectOrNull("ims") is { } messages)
        {
            LoggerController.Write("IMS JSON START GAME: " + messages.ToJsonString());
            IMSController.Instance.ParseIMSData(messages, fireChangeEvent: false);
        }
        PurchaseController.Instance.UpdatePurchaser(Store.GetCashier());
    }

    private static void CountNewGame()
    {
        RummyStateController.Instance.SetVariantNumberOfGamesPlayed(match.Variant);
        (Store.GetUser() as RummyUser)?.GetGamesPlayed().CountUpTo(match.GameType, Store.TotalNumOfGames);
        currentTable.SetPlayerTurnNumber(0);
        Controller.ClientPoints = currentTable.GetScore(0);
        Controller.OpponentPoints = currentTable.GetScore(1);
    }
}
