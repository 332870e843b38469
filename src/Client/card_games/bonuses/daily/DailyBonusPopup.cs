using cardGames.views.popups;
using common;
using common.models;
using common.utils;
using Engine;

namespace cardGames.views.screens;

/// <summary>The daily bonus as a row of days with a sack. The template's clips set the pace: they call most of the public operations.</summary>
public sealed class DailyBonusPopup : DailyPopupBase
{
    private const int DaysOfShortRow = 5;
    private const float SackScaleInShortRow = 1.15f;

    private bool isInitialized;
    private bool clickble;
    private bool collecting;

    public Animator m_animator = null!;
    public DailyBonusDayPanel[] m_daily_objects = null!;

    /// <summary>The art of each day's sack. Each has a twin that ends in "-burst".</summary>
    public string[] m_daily_prize_sack = [];

    public Picture m_daily_sack = null!;
    public Picture m_burst = null!;

    /// <summary>A note about the last day.</summary>
    public Node m_daily_text = null!;

    public Node m_click_to_continue = null!;

    /// <summary>Is shown from the tap until the coins have landed.</summary>
    public Node m_prize_page = null!;

    /// <summary>Holds the three amounts.</summary>
    public Node m_total_coin = null!;

    public Text m_day_text = null!;
    public Text m_coin_text = null!;
    public Text m_bonus_coin_text = null!;
    public Text m_total_coin_text = null!;
    public Text m_invite_friends_bonus_text = null!;

    /// <summary>Its first clip brings a sound of its own.</summary>
    public DailyBonusPopup() => openingSound = "";

    private DailyBonusDayPanel? Today => m_daily_objects.ElementAtOrDefault(m_curr_day_to_show - 1);

    public override void Show(PopupManager manager)
    {
        base.Show(manager);
        if (isInitialized)
            return;
        isInitialized = true;
        m_animator.SetTrigger("Init");
        ReadBonuses();
        SetPayTableAndDay();
    }

    public void PlayOpeningSound() => Sounds.InitDailyBonus();

    public void PlayAmountFadeInSound() => Sounds.ShowPrize();

    public void PlayTotalAmountFadeInSound() => Sounds.ShowTotalAmount();

    public void PlayBagExplodeSound() => Sounds.BonusBagExplode();

    public void ShowGlowOnDay()
    {
        clickble = true;
        Today?.HighlightPanel(true);
        Sounds.MarkDays();
    }

    public void HandleClicked()
    {
        if (!clickble || collecting)
            return;
        collecting = true;
        m_prize_page.Active = true;
        m_click_to_continue.Active = false;
        Sounds.ClickedForBonus();
        Claim();
    }

    public void CollectReward()
    {
        Sounds.CoinsFly();
        FlyPrize();
    }

    public override void BT_CloseButtonClicked()
    {
        if (clickble)
            base.BT_CloseButtonClicked();
    }

    public void BT_InviteClicked()
    {
        Leave();
        CardGamesPopupManager.Instance.ShowSocialPopup(AddMode.ShowAndKeep, SocialPopup.SocialTab.Invite);
    }

    protected override void OnAnswer()
    {
        SetPayTableAndDay();
        m_daily_objects.Each(panel => panel.HighlightPanel(false));
        m_day_text.Content = $"{m_curr_day_to_show} {(m_curr_day_to_show > 1 ? "DAYS" : "DAY")} IN A ROW";
        m_coin_text.Content = FormatUtils.FormatBuyInWithCoinSprite(m_day_factor);
        m_bonus_coin_text.Content = FormatUtils.FormatBuyInWithCoinSprite(Prize);
        m_total_coin_text.Content = FormatUtils.FormatBuyInWithCoinSprite(m_total_awarded_coins);
        m_daily_sack.Node.Active = false;
        m_burst.Node.Active = true;
        m_total_coin.Active = true;
        m_animator.SetTrigger("PrizePage");
    }

    protected override void CollectRewardDone()
    {
        m_prize_page.Active = false;
        Today?.SelectPanel(true);
        m_daily_text.Active |= m_curr_day_to_show == DaysOfShortRow;
        if (m_showVideo >= 1)
        {
            OfferVideo();
            m_animator.SetTrigger("Video");
        }
        else if (Store.FindBonus(Bonus.BonusTypes.Invite, subType: 0) is { } invite)
        {
            m_invite_friends_bonus_text.Content = "<sprite=1>" + InThousands(invite.IMSGoodsListValue.CoinsValue);
            m_invite_button.Active = true;
            m_animator.SetTrigger("Invite");
        }
        else
        {
            m_animator.SetTrigger("PrizeComplete");
        }
    }

    private static string InThousands(long coins) => coins >= 10_000 ? $"{coins / 1000}K" : $"{coins}";

    private void SetPayTableAndDay()
    {
        var amounts = m_bonus.ConsecutiveDaysFactor;
        foreach (var (index, panel) in m_daily_objects.Index())
        {
            panel.Node.Active = index < amounts.Count;
            panel.SetCoins(InThousands(amounts.ElementAtOrDefault(index)));
            panel.SelectPanel(index < m_curr_day_to_show - 1);
        }
        if (amounts.Count == DaysOfShortRow)
            m_daily_sack.Node.Scale = new(SackScaleInShortRow);
        m_daily_sack.Art = m_daily_prize_sack[Math.Min(m_curr_day_to_show, m_daily_prize_sack.Length) - 1];
        m_burst.Art = m_daily_sack.Art + "-burst";
        m_daily_text.Active = m_curr_day_to_show > DaysOfShortRow;
    }
}
