/*
 * Carries the results of a finished round or match into the stored user, the cashier, the table
 * and the features around the match. The end data is applied directly from the object passed in,
 * while quests and the piggy each start a request of their own for the table's ID and finish in a
 * callback. Those two need the table to have its match still set. The user's level and experience
 * are shared state: they have to be copied to the store before new end data overwrites them.
 */
using System.Globalization;
using cardGames;
using cardGames.collectibles.controllers;
using cardGames.comm;
using cardGames.models;
using cardGames.piggy.controllers;
using common;
using common.controllers;
using rummy.models;

namespace rummy.controllers;

// What every end of a match brings the player and the features around the match.
public sealed partial class GameController
{
    private static readonly int[] milestoneLevels = [3, 5, 8, 10, 12, 15, 16, 18, 20, 25, 30, 35, 40, 50];

    /// <summary>Applies the data of a round's or a match's end. A balance that they don't name stays as it is.</summary>
    public void HandleEndGameExtraData(EndGameExtraData endGameExtraData, bool isEndGame)
    {
        LoggerController.Write("HandleEndGameExtraData");
        var user = Store.GetUser()!;
        if (endGameExtraData.NewCoinsBalance is { } balance)
            user.SetCoins(balance);
        LoggerController.Instance.StopGameLogging();
        // Missing experience is marked by a sentinel, not by null as with the coins. The user's
        // current value then stands in, so a user with 120 points is simply given 120 again below.
        var xp = endGameExtraData.NewXpBalance == EndGameExtraData.NoBalance ? user.GetXPInLevel() : endGameExtraData.NewXpBalance;
        if (endGameExtraData.LevelData is { } reached)
        {
            // Level, threshold and experience change together here, since experience is counted
            // within a level. Without level data only the experience is written.
            user.SetLevel(reached.level, reached.xpThreshold, xp, updateView: true);
            TrackingManager.Instance.TrackIncrementalEvent("Reached_level_", reached.level, milestoneLevels, incremental: false);
            // A rematch, before which no lobby fetches them, may already bring packs.
            if (CardGamesCollectiblesController.Instance.IsLiveAlbumOpenToUser)
                CardGamesCollectiblesController.Instance.GetLiveAlbums(onArrived: null);
        }
        else
        {
            user.SetXPInLevel(xp, updateView: true);
        }
        Store.SetCashier(endGameExtraData.Cashier);
        // Missions advance only when the match is over; the end of a mere round skips them but
        // still runs the steps below.
        if (isEndGame)
        {
            MissionController.Instance.UpdateMissionEndGame(endGameExtraData.MissionUpdate);
            MissionController.Instance.RefreshDailyMission(null);
        }
        if (NewTopicalsController.instance.IsActive)
            NewTopicalsController.instance.UpdateTopicalProgress();
        Table.IsCapReachedOrOverriden = endGameExtraData.IsPenaltyGreaterThanBalance;
        Table.QuitMultiplier = endGameExtraData.QuitMultiplier;
    }

    /// <param name="onEndSingleMatchResponse">Runs once, and inside this call if no quest is played at this table.</param>
    public void HandleEndMatchQuests(long additionalPayout, Action? onEndSingleMatchResponse)
    {
        LoggerController.Write("HandleEndMatchQuests");
        var quests = RummyQuestsController.Instance;
        quests.CountMatchFor(quests.GetQuestForMatch(Table.RummyMatch!));
        if (quests.IsQuestPlayedAtTable && Table.State == RummyGameState.Deal)
            quests.StopAllAnimations();
        // The callback is only handed on, so whatever waits for it depends on this call being
        // reached.
        quests.FetchReport(Table.RummyMatch!.TableID, additionalPayout, onEndSingleMatchResponse);
    }

    public void HandleEndMatchPiggy()
    {
        if (!PiggyController.Instance.IsPiggyActiveForUser)
            return;
        var tableId = Table.RummyMatch!.TableID.ToString(CultureInfo.InvariantCulture);
        CommManagerJava.Instance.GetEndGameSingleMatchPiggyUpdate(tableId, Store.GetUser()!.GetID(), c4pContribution: 0, hiloContribution: 0, (success, answer) =>
        {
            // A failed request is logged and leaves the piggy as it was.
            if (!success)
            {
                LoggerController.Error("Faild to get end game single match piggy update");
                return;
            }
            PiggyController.Instance.UpdatePiggy(answer);
            if (answer != null)
                LoggerController.Write($"Piggy End Game Update: {success} ,{answer.ToJsonString()}");
        });
    }

    /// <summary>The end screen counts up from here.</summary>
    private static void RememberExperience()
    {
        // Has to run before the end data is applied. If a player at level 4 reaches level 5, the
        // store must already hold 4, or the count would start at its own end.
        var user = Store.GetUser()!;
        Store.SetOldXP(user.GetXPInLevel());
        Store.SetOldLevel(user.GetLevel());
        Store.Old_threshold = user.GetLevelTotalXP();
    }
}
