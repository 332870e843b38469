using cardGames.controllers;
using common;
using common.ims.model;
using common.models;
using common.views;
using Engine;

namespace cardGames.views.popups;

/// <summary>The reward for a friend's code, and that for friends who have joined by the player's invitation.</summary>
public sealed class ReferRedeemBonusPopup : BonusPopup
{
    private const string FromLink = "We're so happy to see you!\nHere's a bonus for joining.\nDon't forget to thank your awesome friend!";
    private const string FromCode = "You've entered your friend referral code.\nDon't forget to thank your awesome friend!";

    private Bonus? m_bonus;
    private IMSGoodsList goods = new();

    /// <summary>The reward for a code has been claimed already, and is only shown.</summary>
    private bool m_skipClaim;

    public Button m_closeButton = null!;

    /// <summary>Leads on to the invitations.</summary>
    public Button m_invite = null!;
    public Node m_inviteWorking = null!;

    public Button m_collect = null!;
    public Node m_collectWorking = null!;
    public Text m_titleText = null!;
    public Text m_descriptionText = null!;
    public Node m_descriptionPerFriendsText = null!;

    /// <summary>Its own text is a format: 0 stands for the number of friends for whom the server pays.</summary>
    public Text m_goodsSubtext = null!;
    public GoodsListPanelsView m_goods = null!;

    /// <param name="android_link_invitee">The player came through an invitation's link.</param>
    public void Init(Bonus.BonusTypes bonus_type, bool hasExitButton, bool android_link_invitee)
    {
        m_closeButton.Node.Active = hasExitButton;
        m_bonus = Store.FindBonus(bonus_type, subType: 0);
        if (m_bonus is RedeemBonus redeem)
            ShowRedeemed(redeem, android_link_invitee);
        else if (m_bonus is InviteBonus invite)
            ShowJoinedFriends(invite);
        m_goods.SetData(goods, showTooltip: true, fromClient: true, dontReduceSize: false);
    }

    public override void CloseButtonClicked() => Leave();

    public void BT_Collect_Clicked() => Claim(m_collect, m_collectWorking, Leave);

    public void BT_Invite_Clicked() => Claim(m_invite, m_inviteWorking, () =>
    {
        SocialController.Instance.ShowSocialPopup(AddMode.ShowAndRemove, SocialPopup.SocialTab.Invite);
        // The other popup may have to wait for a permission.
        Leave();
    });

    private void ShowRedeemed(RedeemBonus redeem, bool fromLink)
    {
        m_skipClaim = true;
        goods = new() { Coins = [redeem.IMSGoodsListValue.CoinsValue] };
        HoldCoins(goods);
        m_descriptionPerFriendsText.Active = false;
        m_invite.Node.Active = !fromLink;
        m_collect.Node.Active = fromLink;
        m_titleText.Content = fromLink ? "WELCOME!" : "CONGRATULATIONS";
        m_descriptionText.Content = fromLink ? FromLink : FromCode;
    }

    private void ShowJoinedFriends(InviteBonus invite)
    {
        goods = invite.GoodsList;
        m_titleText.Content = "GOOD JOB!";
        m_descriptionText.Content = invite.Inviters.Count > 1 ? $"{invite.Inviters.Count} friends joined the game!" : "Your friend joined the game!";
        m_goodsSubtext.Content = string.Format(m_goodsSubtext.Content, LocalDataController.instance.GetSetting("MaxInvite", "10"));
        m_goodsSubtext.Node.Active = true;
        m_invite.Caption = "Collect";
    }

    private void Claim(Button button, Node working, Action landed)
    {
        m_closeButton.Reacts = false;
        ShowWorking(button, working);
        if (m_bonus == null || m_skipClaim)
            OnBonusClaimed(goods, landed);
        else
            BonusController.Instance.ClaimBonus(m_bonus.Type, claimedDelegate: WhileAlive((_, awarded) => OnBonusClaimed(awarded?.GoodsList, landed)));
    }

    /// <param name="claimed">Null after a failure.</param>
    private void OnBonusClaimed(IMSGoodsList? claimed, Action landed)
    {
        if (claimed == null)
        {
            LoggerController.Write("General Bonus Claim Error");
            Leave();
            return;
        }
        AnnounceAward();
        if (claimed.Coins.Count > 0)
            FlyCoins(ShortFlight, m_goods.CoinsPlace, claimed.CoinsValue, landed);
        else
            Leave();
    }
}
