using cardGames.comm;
using cardGames.controllers;
using common;
using common.ims.model;
using common.models;
using common.views;
using Engine;
using static common.models.Bonus;

namespace cardGames.views.popups;

/// <summary>Shows one bonus and collects it, or presents goods that have been awarded already.</summary>
public class GeneralBonusPopup : BonusPopup
{
    private const double SecondsUntilAutoClose = 2.5;

    private GeneralBonus? m_bonus;
    private BonusAwarded? m_bonusAwarded;
    private IMSInteractionZone? m_originIZone;
    private bool isClaiming;

    /// <summary>Names the video that is paid here: each has a popup of its own. Other bonuses need no name.</summary>
    private string video = "";

    public Button m_collect_button = null!;
    public Node m_working_animation_indicator = null!;
    public Node[] m_coins = null!;
    public Node m_footer = null!;
    public GoodsListPanelsView m_goods = null!;
    public Text m_descriptionText = null!;

    /// <param name="bonusAwarded">The goods to show; null shows the store's bonus of that type.</param>
    /// <param name="autoClose">The goods have been claimed: the popup has no button and goes by itself.</param>
    /// <param name="originIZone">The zone that has led here.</param>
    public void Init(BonusTypes bonus_type, BonusAwarded? bonusAwarded, bool autoClose, IMSInteractionZone? originIZone)
    {
        m_originIZone = originIZone;
        m_bonusAwarded = bonusAwarded;
        if (bonusAwarded == null)
            m_bonus = Store.FindBonus(bonus_type, subType: 0) as GeneralBonus;
        if (m_bonus is null or RewardedVideoBonus)
            video = $"video at {Host.Time.Real}";
        var offered = originIZone?.DynamicContent.Content is [var entry, ..] ? CardGamesCommManager.Parser.ParsePODynamicContent(entry).Goods : null;
        var goods = bonusAwarded?.GoodsList ?? offered ?? m_bonus?.IMSGoodsListValue ?? new();

        m_goods.SetData(goods, showTooltip: true, fromClient: true, dontReduceSize: false);
        if (m_bonus != null && DescriptionOf(m_bonus) is { } description)
            m_descriptionText.Content = description;
        openingSound = CardGamesSoundsController.ArrivalOf(goods);
        m_coins.Each(coin => coin.Active = goods.CoinsValue != 0);
        m_footer.Active = !autoClose;
        if (!autoClose)
            return;
        HoldCoins(goods);
        Delay(SecondsUntilAutoClose, () => OnBonusClaimed(success: true, bonusAwarded));
    }

    public void BT_Collect_Clicked()
    {
        if (isClaiming)
            return;
        isClaiming = true;
        ShowWorking(m_collect_button, m_working_animation_indicator);
        var completion = WhileAlive(OnBonusClaimed);
        var unanswered = CardGamesPopupManager.Instance.OfferAgain(this, Unlock);
        if (m_bonus != null)
            BonusController.Instance.ClaimBonus(
                m_bonus.Type, claimedDelegate: completion, token: m_bonus.Token, imsMetadata: m_originIZone?.Metadata, unanswered: unanswered, occasion: video);
        else if (m_bonusAwarded != null && m_originIZone is { Action.Values.Count: > 0 })
            BonusController.Instance.ClaimIMSBonus(m_originIZone, completion, unanswered, video);
        else
            OnBonusClaimed(success: false, awarded: null);
    }

    private static string? DescriptionOf(Bonus bonus) => bonus switch
    {
        FacebookBonus => "Thank you for connecting to Facebook!",
        RewardedVideoBonus => "Free coins for watching the Video!",
        { IMSGoodsListValue.CoinsValue: >= 1 } => "You get free coins!",
        _ => null,
    };

    /// <summary>Nothing else would lead to this bonus again: a video has been watched.</summary>
    private void Unlock()
    {
        isClaiming = false;
        m_collect_button.Reacts = true;
        m_collect_button.Label?.Node.Active = true;
        m_working_animation_indicator.Active = false;
    }

    private void OnBonusClaimed(bool success, BonusAwarded? awarded)
    {
        // The empty footer stays, so that the frame doesn't jump while the coins leave it.
        m_collect_button.Node.Active = false;
        if (!success || awarded == null)
        {
            LoggerController.Write("General Bonus Claim Error");
            Leave();
            return;
        }
        AnnounceAward();
        FlyCoins(ShortFlight, m_goods.CoinsPlace, awarded.GoodsList.CoinsValue, Leave);
    }
}
