using common;
using common.ims.model;
using common.ims.views;
using common.models;

namespace cardGames.views.popups;

public class IMSBestPrizeContestPopup : IMSPopup
{
    public void InitPopup(IMSInteractionZone iZone, CommonUser? user) => NotBuilt.Yet();
}

public class IMSContestLeaderBoardPopup : IMSPopup
{
    public void InitPopup(IMSInteractionZone iZone, CommonUser? user) => NotBuilt.Yet();
}
