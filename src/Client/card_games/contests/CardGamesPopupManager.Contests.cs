using cardGames.models.contests;
using cardGames.views.popups;
using common;
using common.ims.model;

namespace cardGames;

public abstract partial class CardGamesPopupManager
{
    public ContestsPopupView ShowContestsPopup(AddMode add_mode, PopupClosedDelegate? close_delegate) =>
        Show<ContestsPopupView>(add_mode, close_delegate, unloadAssets: true);

    public void ShowContestInfo(AddMode add_mode, PopupClosedDelegate? close_delegate) =>
        ShowContestsPopup(add_mode, close_delegate).SetPageToShow(ContestsPopupView.ShowPage.Info, contest: null);

    /// <param name="to_claim_contests">Is not passed on: the popup asks the contests' controller.</param>
    public ContestWinPopup ShowContestsWinPopup(IReadOnlyList<ClaimContestData> to_claim_contests, AddMode addMode, PopupClosedDelegate? popupClosedDelegate) =>
        Show<ContestWinPopup>(addMode, popupClosedDelegate, unloadAssets: true);

    public void ShowContestsUnlockPopup(AddMode add_mode, PopupClosedDelegate? close_delegate)
    {
        if (!SkipWhileMetaIsBlocked(close_delegate))
            Show<ContestsUnlockPopup>(add_mode, close_delegate, unloadAssets: true);
    }

    public void ShowIMSBestPrizeContestPopup(AddMode add_mode, IMSInteractionZone iZone, PopupClosedDelegate? close_delegate) =>
        ShowMessage<IMSBestPrizeContestPopup>(add_mode, iZone, close_delegate);

    public void ShowIMSLeaderBoardContestPopup(AddMode add_mode, IMSInteractionZone iZone, PopupClosedDelegate? close_delegate) =>
        ShowMessage<IMSContestLeaderBoardPopup>(add_mode, iZone, close_delegate);
}
