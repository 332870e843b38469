using cardGames.models;
using cardGames.views.popups;
using common;
using common.ims.model;

namespace cardGames;

public abstract partial class CardGamesPopupManager
{
    // The challenge that FakeMissionCollectPopup shows next.
    private int fakemmissioncolletchallengerunner;

    /// <param name="close_delegate">Does not run if a message is shown in place of the missions.</param>
    public void ShowDailyMissionsPopup(AddMode add_mode, PopupClosedDelegate? close_delegate)
    {
        var missions = MissionController.Instance;
        if (!missions.UserOverMissionMinLevel())
            ShowMessagePopup($"CONTENT LOCKED\nThis feature will unlock\nas soon as you reach Level {missions.Min_daily_mission_level}!", AddMode.ShowAndRemove);
        else if (Store.DailyMissionExist)
            Show<DailyMissionPopup>(add_mode, close_delegate, unloadAssets: true);
        else
            ShowMessagePopup("Stay tuned!\nNew missions coming soon!", AddMode.ShowAndRemove);
    }

    /// <param name="addMode">Is ignored: the popup waits for all others.</param>
    public AdHocMissionClaimPopup ShowMissionsCollectPopup(Mission.MissionTypes missionType, int missionID, int challengeOrder, int numChallenges,
        IMSGoodsList? goodsList, AddMode addMode, PopupClosedDelegate? close_delegate) =>
        Show<AdHocMissionClaimPopup>(AddMode.DontShowIfPopupShown, close_delegate, popup => popup.Init(missionID, challengeOrder, numChallenges, goodsList, missionType));

    /// <param name="addMode">Is ignored: the popup covers the shown one.</param>
    public void ShowDailyMissionsCollectPopup(Mission.MissionTypes missionType, int missionID, int challengeOrder, int numChallenges, IMSGoodsList? goodsList,
        AddMode addMode, PopupClosedDelegate? close_delegate) =>
        Show<AdHocMissionClaimPopup>(AddMode.ShowAndKeep, close_delegate, popup => popup.Init(missionID, challengeOrder, numChallenges, goodsList, missionType));

    /// <summary>For developers: shows the prize of each challenge of the play-only mission in turn.</summary>
    public void FakeMissionCollectPopup()
    {
        const Mission.MissionTypes Type = Mission.MissionTypes.PlayOnly;
        if (Store.GetMission(Type) is not { GetChallenges.Count: > 0 } mission)
            throw new InvalidOperationException("There is no play-only mission with a challenge whose prize could be shown.");
        var order = fakemmissioncolletchallengerunner % mission.GetNumChallenges();
        fakemmissioncolletchallengerunner = order + 1;
        Show<AdHocMissionClaimPopup>(AddMode.ShowAndRemove, fill: popup =>
            popup.Init(mission.Number, order, numChallenges: 1, mission.GetChallenges[order].GoodsList, Type));
    }

    /// <returns>Null, with nothing shown, unless the daily mission has a challenge to play.</returns>
    public IMSChallengesPopup? ShowIMSChallengePopup(AddMode add_mode, IMSInteractionZone iZone, PopupClosedDelegate? close_delegate) =>
        Store.GetMission(Mission.MissionTypes.Standard)?.GetActiveChallenge() == null ? null : ShowMessage<IMSChallengesPopup>(add_mode, iZone, close_delegate);
}
