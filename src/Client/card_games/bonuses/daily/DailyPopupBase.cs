using cardGames.controllers;
using cardGames.views.popups;
using common;
using common.controllers;
using common.facebook;
using common.facebook.views;
using common.ims;
using common.models;
using common.utils;
using Engine;
using rummy.controllers;
using static common.models.Bonus;

namespace cardGames.views.screens;

/// <summary>What both forms of the daily bonus share: the day, the claim, the flight, and the offers that follow it. The server alone chooses the prize.</summary>
public abstract class DailyPopupBase : BonusPopup
{
    private const string SLOT_VIDEO_BANNER = "V1";

    public Node m_close_button = null!;
    public Node m_coins_emmiter = null!;
    public Node m_invite_button = null!;
    public Node m_showVideo_button = null!;
    public Text m_showVideoAmountText = null!;
    public FacebookButton m_facebook_connect_btn = null!;
    public Text m_facebookConnectDescriptionText = null!;

    protected DailyBonus m_bonus { get; private set; } = null!;

    /// <summary>The day that is claimed, from 1. It is kept here, because the claim moves the bonus on before its answer arrives.</summary>
    protected int m_curr_day_to_show { get; private set; }

    /// <summary>The coins of that day.</summary>
    protected long m_day_factor => m_bonus.ConsecutiveDaysFactor.ElementAtOrDefault(m_curr_day_to_show - 1);

    /// <summary>The line of the pay table that the server has drawn.</summary>
    protected int m_winner { get; private set; }

    protected long Prize => m_bonus.Pay_table.ElementAtOrDefault(m_winner);

    protected long m_total_awarded_coins { get; private set; }

    protected bool m_answer_from_server { get; private set; }

    /// <summary>The coins for a video after the prize; 0 if none is offered.</summary>
    protected long m_showVideo { get; private set; }

    public override void CloseButtonClicked() => BT_CloseButtonClicked();

    public virtual void BT_CloseButtonClicked()
    {
        if (m_close_button.Active)
            Leave();
    }

    public void BT_ShowVideoClicked()
    {
        Leave();
        VideoAdController.Instance.ShowRewardedVideo(BonusTypes.RewardedSlotVideoBonus, originIzone: null);
    }

    public void BT_ConnectClicked()
    {
        m_facebook_connect_btn.SetMode(FacebookButton.ButtonMode.Waiting);
        LobbyController.Instance.FBLogin(_ => Leave());
    }

    /// <summary>Offers a guest the sign-in, with the coins that it would bring.</summary>
    public void SetFacebookConnectTextMessage()
    {
        var isGuest = !FacebookController.Instance.IsLoggedIn();
        var promised = isGuest && Store.FindBonus(BonusTypes.FacebookConnect, subType: 0) is { IsEntitled: false } bonus ? bonus : null;
        m_facebook_connect_btn.Node.Active = isGuest;
        m_facebook_connect_btn.SetMode(FacebookButton.ButtonMode.Connect, showGift: promised != null);
        m_facebookConnectDescriptionText.Node.Active = promised != null;
        if (promised != null)
            m_facebookConnectDescriptionText.Content = $"Get <color=#ffff0f>{FormatUtils.FormatBalance(promised.IMSGoodsListValue.CoinsValue)}</color> coins!";
    }

    protected void ReadBonuses()
    {
        m_bonus = Store.FindBonus(BonusTypes.Daily, subType: 0) as DailyBonus ?? new();
        m_curr_day_to_show = Math.Clamp(m_bonus.NextStep, 1, Math.Max(1, m_bonus.ConsecutiveDaysFactor.Count));
        if (!IMSController.Instance.HasBannerByLocation(SLOT_VIDEO_BANNER))
            return;
        if (Store.FindBonus(BonusTypes.RewardedSlotVideoBonus, subType: 0) is not { } video)
        {
            LoggerController.Error("Missing video bonus for daily bonus. Cannot show video button");
            return;
        }
        m_showVideo = video.IMSGoodsListValue.CoinsValue;
        VideoAdController.Instance.InitAgentForRewardedVideo(Store.GetUser()!);
    }

    /// <summary>The popup can't be left until the coins have landed. A claim that fails, however, shows its message and ends the popup.</summary>
    protected void Claim()
    {
        m_close_button.Active = false;
        m_answer_from_server = false;
        BonusController.Instance.ClaimBonus(BonusTypes.Daily, claimedDelegate: WhileAlive(BonusClaimed));
    }

    protected abstract void OnAnswer();

    /// <summary>The total stands beside the header's coins, so no detour leads there.</summary>
    protected void FlyPrize() => FlyCoins(BalanceFlight.OfBonus with { Path = [], IsHeard = false }, m_coins_emmiter, m_total_awarded_coins, () =>
    {
        m_close_button.Active = true;
        CollectRewardDone();
    });

    protected abstract void CollectRewardDone();

    protected void OfferVideo()
    {
        m_showVideoAmountText.Content = FormatUtils.FormatBuyInWithCoinSprite(m_showVideo);
        m_showVideo_button.Active = true;
    }

    private void BonusClaimed(bool success, BonusAwarded? awarded)
    {
        if (!success || awarded == null)
        {
            Leave();
            return;
        }
        m_answer_from_server = true;
        m_winner = awarded.GoodsIndex;
        m_total_awarded_coins = awarded.GoodsList.CoinsValue;
        HoldCoins(awarded.GoodsList);

        // If the program has run through a missed day, the server has started the row anew. The amounts must still add up.
        var paidDay = m_bonus.ConsecutiveDaysFactor.FindIndex(amount => amount == m_total_awarded_coins - Prize) + 1;
        if (paidDay > 0 && m_day_factor + Prize != m_total_awarded_coins)
            m_curr_day_to_show = paidDay;
        OnAnswer();
    }
}
