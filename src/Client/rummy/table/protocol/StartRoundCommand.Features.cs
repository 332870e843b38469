using System.Text.Json.Nodes;
using cardGames;
using cardGames.comm;
using cardGames.quests;
using common;
using common.ims;
using common.models;
using common.utils;
using rummy.controllers;
using rummy.views;

namespace rummy.comm;

// Tells the features around the match that a game or a round begins.
public sealed partial class StartRoundCommand
{
    public static void HandleMetaData(bool firstRound, bool isReconnect)
    {
        if (!int.TryParse(Store.LastTableID, out var tableId))
        {
            LoggerController.Error("HandleMetaData failed.");
            return;
        }
        var quest = RummyQuestsController.Instance.GetQuestForMatch(match);
        var albums = RummyCollectiblesController.Instance;
        var hasAlbum = albums.IsLiveAlbumOpenToUser && albums.Basecontroller.albumModel != null;
        // Before the request: its answer may not come, and the packs of the last match would count for this one.
        if (!hasAlbum || (firstRound && !isReconnect))
            albums.ClearStartGameData();
        // A match that is over promises nothing more, and the end screen still has to show what it has brought.
        var mayPromise = isReconnect ? Controller.GameState != GameState.GameOver : firstRound;
        if (mayPromise && (quest != null || hasAlbum))
            CommManagerJava.Instance.GetInGameFeatures(isReconnect, tableId, Store.GetActiveMatch()!.Game_trans_id, GetFeaturesDone);
        QuestsController.Instance.NewRoundStarted(firstRound, quest, missionsPanelPresent: false);
        if (!isReconnect)
            TableBannerView.Instance?.ResetMissionAndTopicalPanels();
        // Also without an event, or the last one would still count at this table.
        NewTopicalsController.instance.NewRoundStarted(firstRound, missionsPresent: false);
    }

    public static void GetFeaturesDone(bool success, JsonNode? node, bool isReconnect)
    {
        var command = isReconnect ? "reconnectGame" : "startGame";
        RummyQuestsController.Instance.GetQuestForGameDone(success, node.Member("qSGRe").Member(command), isReconnect);
        RummyCollectiblesController.Instance.GetCollectibleDataDone(success, node.Member("cSGRe").Member(command), isReconnect);
    }

    public static void StartContest(string startData, bool animateRanking)
    {
        var comm = RummyCommManager.Instance;
        var contest = comm.GetRummyModelParser().HandleContests(comm.m_contestsFakeData ? ContestsController.Instance.FakeStartGameData : startData);
        ContestPanelController.Instance?.OnGameStarted(contest, animateRanking, match.SubVariant);
    }

    /// <summary>Takes what a match has cost from the player: with its first deal, or if that was lost, with a snapshot.</summary>
    public static void TakePrice(string gameId, string startData)
    {
        Store.PaidGameID = gameId;
        if (MultiPlayerUtils.ReadExtraData(startData) is { } start && start.Has("cBe"))
            Store.GetUser()!.SetCoins(CoinBalance.In(start));
        var voucher = RummyCommManager.Instance.GetRummyModelParser().GetVoucherID(startData);
        Controller.UsedVoucher = !string.IsNullOrEmpty(voucher);
        if (Controller.UsedVoucher)
            CardGamesVoucherController.Instance.UseVoucher(voucher!);
    }

    /// <summary>The contest and the messages of a game's first deal.</summary>
    private static void StartFeatures(string startData)
    {
        StartContest(startData, animateRanking: true);
        IMSController.Instance.RemoveBannerByLocations("E1", "E2");
        IMSController.Instance.TriggerEvent(IMSController.EVENT_START_GAME, deleteAfterTriggering: false);
    }
}
