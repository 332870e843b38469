using cardGames.models;
using common;
using common.ims.model;
using common.ims.views;

namespace cardGames.views.popups;

public class DailyMissionPopup : PopupBase;

public class AdHocMissionClaimPopup : PopupBase
{
    public void Init(int missionId, int challengeOrder, int numChallenges, IMSGoodsList? goodsList, Mission.MissionTypes missionType) => NotBuilt.Yet();
}

public class IMSChallengesPopup : IMSPopup;
