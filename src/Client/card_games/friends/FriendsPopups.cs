using common;
using common.models;

namespace cardGames.views.popups;

public class SocialPopup : PopupBase
{
    public enum SocialTab { Invite = 0, Send = 1, App_requests = 2 }

    public void Init(SocialTab tab) => NotBuilt.Yet();
}

public class ReferRedeemBonusPopup : PopupBase
{
    public void Init(Bonus.BonusTypes bonus_type, bool hasExitButton, bool android_link_invitee) => NotBuilt.Yet();
}

public class RedeemCodePopup : PopupBase
{
    public void Init() => NotBuilt.Yet();
}
