using System.Text.Json.Nodes;
using cardGames.comm;
using cardGames.controllers;
using cardGames.models;
using common;
using common.controllers;
using common.utils;

namespace cardGames;

// Applies what a match or a purchase has done for the missions.
public abstract partial class MissionController
{
    /// <summary>Raised when all records of an update have been applied.</summary>
    public event Action<MissionEndGameExtraData>? OnEndGameMissionUpdated;

    /// <summary>The daily challenge that the latest update has written. Despite its name it is the new one.</summary>
    public Challenge? Curr_challenge_before_update { get; private set; }

    /// <returns>The index of the last record of this challenge, or -1.</returns>
    public static int FindChallengeByOrder(List<ChallengeEndGameData> list, int order) => list.FindLastIndex(record => record.ChallengeOrder == order);

    public static bool isMissionWithStamp(Mission mission) => mission.GetChallenges.Exists(challenge => challenge.ShowStamp);

    public int GetEndGameMissionCoinsReward() => Math.Max(0, Curr_challenge_before_update?.Prize ?? 0);

    public void UpdateMissionEndGame(MissionEndGameExtraData? missionEndGameExtra)
    {
        // The end screen replays only what this match has done, also for a player who never stays for that.
        if (Store.GetMission(Mission.MissionTypes.PlayOnly) is { } played)
            SetLastViewedAdHocMission(played, shouldInvokeLastViewedMissionChanged: false);
        if (missionEndGameExtra != null)
            Apply(missionEndGameExtra);
    }

    public void UpdateAdHocMissionFromPurchase(MissionEndGameExtraData missionEndGameExtra)
    {
        Apply(missionEndGameExtra);
        HandleAdHocMissionsCollectFromPurchase(missionEndGameExtra);
    }

    /// <param name="contributeArr">Says for each type of mission whether the current match counts for it.</param>
    public void ParseAndSetDailyMissionContributeData(JsonArray contributeArr)
    {
        var types = contributeArr.Objects().Where(entry => entry.Int("iCe") == 1).Select(entry => (Mission.MissionTypes)entry.Int("mTe")).ToList();
        var isWithFriends = types.Contains(Mission.MissionTypes.PWF);
        if (!isWithFriends && !types.Contains(Mission.MissionTypes.Standard))
            return;
        Show_daily_mission_button_in_game = true;
        m_currMissionType = isWithFriends ? Mission.MissionTypes.PWF : Mission.MissionTypes.Standard;
    }

    /// <summary>From now on the store opens by itself after a purchase mission has moved on.</summary>
    public void SetupListener()
    {
        Popups.OnPopupDestroyed -= ShowCashierIfNeeded;
        Popups.OnPopupDestroyed += ShowCashierIfNeeded;
    }

    /// <param name="count">The number of popups that are left.</param>
    public void ShowCashierIfNeeded(int count)
    {
        if (count > 0 || Store.GetMission(Mission.MissionTypes.PurchaseOnly) is not { } mission || !isMissionWithStamp(mission) || mission.IsExpired())
            return;
        Popups.ShowCashierIMSPopup(AddMode.ShowAndRemove, openGemsStore: false, openGemsStoreFromMiniGame: false, OpenType.OTHER);
        mission.GetChallenges.ForEach(challenge => challenge.ShowStamp = false);
    }

    private void Apply(MissionEndGameExtraData update)
    {
        var hasDailyRecord = false;
        foreach (var record in update.ChallengeEndGameDataList)
        {
            // The server has paid these without a claim. The coins are in its balance, or come with the tap on the popup that shows them.
            if (Mission.IsAdHocMission(record.MissionType) && record.ChallengeStatus == ChallengeStatus.Awarded)
                BonusController.Instance.AddGoods(record.Goodslist);
            if (Apply(record) is not { } challenge || Mission.IsAdHocMission(record.MissionType))
                continue;
            if (hasDailyRecord)
                LoggerController.Error("daily challenge and pwf challenge on the same table. only one will be shown in the end game animation");
            hasDailyRecord = true;
            Curr_challenge_before_update = challenge;
        }
        // The store's own list of daily challenges still holds those that were replaced.
        Store.SetDailyMissions(Store.DailyMissions);
        Host.Raise(OnEndGameMissionUpdated, update);
    }

    /// <returns>The new challenge; null if the record is about one that the client doesn't have.</returns>
    private Challenge? Apply(ChallengeEndGameData record)
    {
        const string Unknown = "a mission update has received while the mission doesn't exist in the client";
        var index = record.ChallengeOrder - 1;
        var held = Store.GetMission(record.MissionType);
        if (held is not { } mission || mission.Mission_id != record.MissionId || mission.GetChallenge(index) is not { } old)
        {
            // After the turn of a day the server counts for the new mission, which the client may not have fetched yet.
            if (held?.IsExpired() == true)
                LoggerController.Write(Unknown);
            else
                LoggerController.Error(Unknown);
            return null;
        }
        mission.Status = MissionStatus.InProgress;
        if (record.MissionStatus == MissionStatus.Completed)
        {
            mission.Status = MissionStatus.Completed;
            AddMissionToClaimMissionsList(mission.Number, mission.MissionType, mission.GoodsList ?? new());
        }
        mission.FireMissionStatusChanges();
        var challenge = CardGamesCommManager.Parser.CreateChallenge(record.ChallengeOrder, record.ChallengeProgress, old.Prize, record.ChallengeStatus, record.Goodslist);
        challenge.ShowStamp = mission.MissionType == Mission.MissionTypes.PurchaseOnly;
        challenge.CopyStaticData(old);
        challenge.IsSuper = old.IsSuper;
        mission.SetChallenge(index, challenge);
        if (IsChallengeFinished(challenge.Status))
            OpenChallenge(mission, index + 1);
        return challenge;
    }

    private static void OpenChallenge(Mission mission, int index)
    {
        if (mission.GetChallenge(index) is not { } next)
        {
            TrackingManager.Instance.TrackOneTimeEvent("CompletedDailyChallanges");
            return;
        }
        mission.Active_challenge_index = index;
        next.Status = ChallengeStatus.InProgress;
    }
}
