/*
 * Opens the social popup, on its Invite tab unless told otherwise by the caller, and the popup for
 * a redeemed code.
 */
using cardGames.views.popups;
using common;
using common.models;
using rummy.views.popups;

namespace rummy;

public sealed partial class RummyPopupManager
{
    public void ShowSocialPopup(AddMode addMode) => ShowSocialPopup(addMode, SocialPopup.SocialTab.Invite);

    public void ShowSocialPopup_ForDefaultBanner() => ShowSocialPopup(AddMode.ShowAndRemove);

    /// <summary>
    /// The award may be null and reaches the popup through Init.
    /// </summary>
    public void ShowRummyRedeemCodeBonusPopup(Bonus.BonusTypes bonus_type, AddMode addMode, PopupClosedDelegate? close_delegate, BonusAwarded? bonusAwarded) =>
        Show<RummyRedeemCodeBonusPopup>(addMode, close_delegate, popup => popup.Init(bonusAwarded));
}
