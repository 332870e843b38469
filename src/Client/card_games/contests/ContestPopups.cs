using cardGames.models.contests;
using common;
using common.ims.model;
using common.ims.views;
using common.models;

namespace cardGames.views.popups;

public class ContestsPopupView : PopupBase
{
    public enum ShowPage { Contests = 0, Leaderboard = 1, Info = 2 }

    public void SetPageToShow(ShowPage page, Contest? contest) => NotBuilt.Yet();
}

public class ContestWinPopup : PopupBase;

public class ContestsUnlockPopup : PopupBase;

public class IMSBestPrizeContestPopup : IMSPopup
{
    public void InitPopup(IMSInteractionZone iZone, CommonUser? user) => NotBuilt.Yet();
}

public class IMSContestLeaderBoardPopup : IMSPopup
{
    public void InitPopup(IMSInteractionZone iZone, CommonUser? user) => NotBuilt.Yet();
}
