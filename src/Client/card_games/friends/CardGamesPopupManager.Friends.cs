using cardGames.views.popups;
using common;
using common.models;

namespace cardGames;

public abstract partial class CardGamesPopupManager
{
    public SocialPopup ShowSocialPopup(AddMode add_mode, SocialPopup.SocialTab open_tab) =>
        Show<SocialPopup>(add_mode, fill: popup => popup.Init(open_tab), unloadAssets: true);

    /// <param name="android_link_invitee">The player came through an invitation link.</param>
    public void ShowReferRedeemBonusPopup(Bonus.BonusTypes bonus_type, AddMode addMode, PopupClosedDelegate? close_delegate, bool hasExitButton, bool android_link_invitee) =>
        Show<ReferRedeemBonusPopup>(addMode, close_delegate, popup => popup.Init(bonus_type, hasExitButton, android_link_invitee));

    public void ShowInviteBonusPopup(PopupClosedDelegate? close_delegate) =>
        ShowReferRedeemBonusPopup(Bonus.BonusTypes.Invite, AddMode.DontShowIfPopupShown, close_delegate, hasExitButton: true, android_link_invitee: false);

    public void ShowRedeemCodePopup(AddMode addMode, PopupClosedDelegate? close_delegate) => Show<RedeemCodePopup>(addMode, close_delegate, popup => popup.Init());
}
