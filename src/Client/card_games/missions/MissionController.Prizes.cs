using cardGames.comm;
using cardGames.models;
using cardGames.views.popups;
using common;
using common.comm;
using common.controllers;
using common.ims.model;

namespace cardGames;

// The prizes that wait, and the order in which those of ad-hoc missions are offered.
public abstract partial class MissionController
{
    /// <summary>The prizes of whole missions that wait, in the order of their arrival.</summary>
    public List<ClaimMissionData> ToClaimMissions { get; } = [];

    public bool ShowDailyMissionCollectIndication() => HasMissionToClaim(Mission.MissionTypes.Standard);

    public bool HasMissionToClaim(Mission.MissionTypes type) => GetMissionClaim(type) != null;

    /// <summary>Returns the first prize of the type's family, which is the daily or the ad-hoc one.</summary>
    public ClaimMissionData? GetMissionClaim(Mission.MissionTypes type) =>
        ToClaimMissions.Find(prize => Mission.IsAdHocMission(prize.MissionType) == Mission.IsAdHocMission(type));

    public void RemoveFirstMissionClaimOfType(Mission.MissionTypes type)
    {
        if (GetMissionClaim(type) is { } prize)
            ToClaimMissions.Remove(prize);
    }

    /// <summary>Replaces the list, because the server always names all prizes that wait.</summary>
    public void HandleClaimData(List<ClaimMissionData> missions_to_claim) => ToClaimMissions.Reset([.. missions_to_claim]);

    public void AddMissionToClaimMissionsList(int mission_id, Mission.MissionTypes missionType, IMSGoodsList mission_prize)
    {
        if (!ToClaimMissions.Exists(prize => prize.MissionId == mission_id))
            ToClaimMissions.Add(new(mission_id, missionType, mission_prize));
    }

    /// <summary>The prizes of a late payment don't cover a table. A login in the meantime brings them by itself.</summary>
    public void HandleAdHocMissionsCollectFromPurchase(MissionEndGameExtraData? missionEndGameExtraData)
    {
        var login = CommManager.Instance.LoginToken;
        CashierController.Instance.OpenWithResults(() =>
        {
            if (login == CommManager.Instance.LoginToken)
                HandleAdHocMissionsCollectFromEndGame(missionEndGameExtraData, onPhaseCompleted: null);
        });
    }

    /// <summary>Queues the popups for what an update has finished: for each mission the prizes of its challenges in their order, then its own.</summary>
    /// <param name="onPhaseCompleted">Runs once, when all of them have closed; within this call if there is none.</param>
    public void HandleAdHocMissionsCollectFromEndGame(MissionEndGameExtraData? missionEndGameExtraData, Action? onPhaseCompleted)
    {
        var offers = SortChallengesByAdHocMission(missionEndGameExtraData).SelectMany(PrizesOf).ToList();
        var open = offers.Count;
        if (open == 0)
            onPhaseCompleted?.Invoke();
        offers.ForEach(offer => Offer(offer, () =>
        {
            if (--open == 0)
                onPhaseCompleted?.Invoke();
        }).AnnouncedAt = missionEndGameExtraData!.ArrivedAt);
    }

    /// <summary>Offers the ad-hoc prizes that wait, one after another.</summary>
    public void HandleAdHocMissionCollectFromLogin()
    {
        if (GetMissionClaim(Mission.MissionTypes.PlayOnly) is { } prize)
            Offer(PrizeOffer.OfMission(prize), HandleAdHocMissionCollectFromLogin);
    }

    private static IEnumerable<IGrouping<string?, ChallengeEndGameData>> SortChallengesByAdHocMission(MissionEndGameExtraData? update) =>
        (update?.ChallengeEndGameDataList ?? [])
            .Where(record => Mission.IsAdHocMission(record.MissionType) && record.ChallengeStatus == ChallengeStatus.Awarded)
            .GroupBy(record => record.MissionId);

    /// <summary>Marks the mission as awarded if its last prize is among those returned.</summary>
    private List<PrizeOffer> PrizesOf(IGrouping<string?, ChallengeEndGameData> records)
    {
        if (!int.TryParse(records.Key, out var id) || Store.GetMission(id) is not { } mission)
            return [];
        var count = mission.GetNumChallenges();
        var offers = records.Where(record => !record.Goodslist.IsEmpty).OrderBy(record => record.ChallengeOrder)
            .Select(record => new PrizeOffer(record.MissionType, id, record.ChallengeOrder, count, record.Goodslist)).ToList();
        var own = ToClaimMissions.Find(prize => prize.MissionId == id && Mission.IsAdHocMission(prize.MissionType) && !prize.Goods.IsEmpty);
        if (own != null && mission.Status == MissionStatus.Completed)
            offers.Add(PrizeOffer.OfMission(own));
        if (offers.Exists(offer => offer.IsOfMission || offer.Order == count))
        {
            mission.Status = MissionStatus.Awarded;
            mission.FireMissionStatusChanges();
        }
        return offers;
    }

    /// <param name="closed">Runs when the popup is gone for good. The stack's own callback also runs when another popup covers it.</param>
    private AdHocMissionClaimPopup Offer(PrizeOffer offer, Action closed)
    {
        AdHocMissionClaimPopup? popup = null;
        popup = Popups.ShowMissionsCollectPopup(offer.Type, offer.MissionId, offer.Order, offer.Count, offer.Goods, AddMode.DontShowIfPopupShown, () =>
        {
            if (popup is { IsDismissed: false })
                return;
            // A prize that was not collected is not lost: the server names it again at the next login.
            if (offer.IsOfMission)
                ToClaimMissions.RemoveAll(prize => prize.MissionId == offer.MissionId);
            closed();
        });
        return popup;
    }

    private sealed record PrizeOffer(Mission.MissionTypes Type, int MissionId, int Order, int Count, IMSGoodsList Goods)
    {
        public bool IsOfMission => Order == AdHocMissionClaimPopup.WholeMission;

        public static PrizeOffer OfMission(ClaimMissionData prize) => new(prize.MissionType, prize.MissionId, AdHocMissionClaimPopup.WholeMission, Count: 1, prize.Goods);
    }
}
