using common;
using common.models;

namespace cardGames.views.popups;

public class SocialPopup : PopupBase
{
    public enum SocialTab { Invite = 0, Send = 1, App_requests = 2 }

    /// <summary>A friend's code has been claimed since the program started.</summary>
    public static bool redeemClaimedThisSession { get => NotBuilt.YetReturns(false); set => NotBuilt.Yet(); }

    public static bool CanLookForRedeemCode() => NotBuilt.YetReturns(false);

    public static void ClaimRedeemBonus(string code, Action<bool, BonusAwarded?> completed)
    {
        NotBuilt.Yet();
        completed(false, null);
    }

    public void Init(SocialTab tab) => NotBuilt.Yet();
}

public class ReferRedeemBonusPopup : PopupBase
{
    public void Init(Bonus.BonusTypes bonus_type, bool hasExitButton, bool android_link_invitee) => NotBuilt.Yet();
}
