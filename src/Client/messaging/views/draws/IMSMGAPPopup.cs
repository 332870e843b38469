using System.Globalization;
using cardGames;
using common.ims.model;
using common.utils;
using Engine;

namespace common.ims.views;

/// <summary>
/// Follows a purchase of a marked package, and multiplies its coins by a factor that the server draws. The first purchase has not
/// been shown yet: that happens here, alone or together with the second.
/// </summary>
public class IMSMGAPPopup : IMSDrawPopup
{
    private const float SHOW_MESSAGE_TIME = 4;

    /// <summary>The offers are laid out for this many outcomes, of which only one is shown before the purchase.</summary>
    private const int UsualOutcomes = 6;

    private const double OpeningSeconds = .3;
    private const double SecondsUntilOpening = .1;

    private IMSGoodsList m_goodsPrize = new();
    private Node? panel;
    private Button? m_collectButton;
    private bool firstShow = true;
    private bool m_buyWasHit;

    public IMSMGAPPopup() => m_version = 1;

    /// <summary>Null if nothing was bought before, as in a message that came by mistake.</summary>
    public UnseenPurchase? Previous { get; set; }

    public override void Show(PopupManager manager)
    {
        base.Show(manager);
        if (!firstShow || Previous == null)
            return;
        firstShow = false;
        manager.ShowPurchaseAutoMessagePopup("Wait for it...\nSomething exciting is coming right up!", SHOW_MESSAGE_TIME, AddMode.ShowAndKeep, override_depth: Depths.Notice);
    }

    public override void PlayOpenAnimation() => FadeIn(OpeningSeconds, SecondsUntilOpening);

    public override void CloseButtonClicked()
    {
        // The back key also works while the offer is on its way.
        if (m_buyWasHit || Previous == null || m_dynamicContentPO.Goods.Coins.Count == 0)
        {
            LeaveWithResult();
            return;
        }
        var goods = IMSGoodsListUtils.MinimizeGoods(m_goodsPrize);
        goods.CoinsValue = HighestSum;
        AskBeforeLeaving("<size=70>Win up to", goods, LeaveWithResult);
    }

    /// <summary>As a decimal the factor is what the server has written: as a float, 2.1 times 60,000 is less than 126,000.</summary>
    public static long Multiply(long coins, float factor) => (long)Math.Round((decimal)factor * coins);

    /// <summary>The goods of the best outcome.</summary>
    public IMSGoodsList GetGoodsPrize()
    {
        var offered = m_dynamicContentPO.Goods;
        return new()
        {
            Coins = [offered.Coins[^1]],
            Packs = FirstBlock(offered.Packs),
            InventoryItems = FirstBlock(offered.InventoryItems),
            Vouchers = FirstBlock(offered.Vouchers),
            FakeGoods = FirstBlock(offered.FakeGoods),
            Decks = FirstBlock(offered.Decks),
            AdditionalCoins = FirstBlock(offered.AdditionalCoins),
            RemoveAds = FirstBlock(offered.RemoveAds),
            TopicalHearts = FirstBlock(offered.TopicalHearts),
            MiniGameGems = FirstBlock(offered.MiniGameGems),
            MiniGameTickets = FirstBlock(offered.MiniGameTickets),
        };

        // Each outcome has as many entries as the others.
        List<T> FirstBlock<T>(List<T> entries) => [.. entries.Take(entries.Count / offered.Coins.Count)];
    }

    protected override string? FindFault() => Previous == null ? "it follows no purchase" : base.FindFault();

    protected override void ShowOffer()
    {
        ChangeCloseAlpha(1);
        m_goodsPrize = IMSGoodsListUtils.MinimizeGoods(GetGoodsPrize());
        panel = FindOfferPanel();
        if (panel != null)
        {
            if (m_version > 1)
                OfferPanels.ShowGoods(m_goodsPrize, panel.Find("GV_Placeholder"));
            panel.Find("winUpTo").WriteCoins(HighestSum);
            panel.Active = true;
            WritePrice(panel.Find("Spin_Price_Text"));
        }
        panel?.Find("buyBtn")?.GetOrAdd<ButtonsOverViewRummy>();
        // The opening message lies over the offer until then.
        Delay(SHOW_MESSAGE_TIME, Present, Clock.Real);
    }

    protected override void ShowMissionMarks(bool isCounted)
    {
        if (m_version > 1)
            panel?.Find("BCIndicator")?.Active = isCounted;
    }

    protected override void PurchaseCanceled()
    {
        m_buyWasHit = false;
        m_close_button?.Reacts = true;
    }

    protected override void PurchaseCompleted(UnseenPurchase bought)
    {
        Previous!.Add(bought);
        var goods = bought.Goods;
        var offered = m_dynamicContentPO.Goods;
        var factor = offered.Factors.ElementAtOrDefault(offered.Coins.IndexOf(goods.CoinsValue));
        HandleAnimations(factor);
        Node.Find("Last_Purchase").WriteCoins(Previous.Goods.CoinsValue);
        var summary = m_version > 1 ? ShowSummary(Node.Find("Summary_Screen"), Previous.Goods, goods) : Node;
        var multiplied = Multiply(Previous.Goods.CoinsValue, factor);
        summary?.Find("Win").WriteCoins(multiplied);
        summary?.Find("Together").WriteCoins(Previous.Goods.CoinsValue + multiplied);
        m_collectButton = summary?.Find("collectBtn")?.Get<Button>();
        MessageClick.OnClick(summary?.Find("collectBtn"), CollectButton);
    }

    /// <summary>However the offer ends, what the player has paid for is shown.</summary>
    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        if (!Host.IsEnding)
            Previous?.Show();
    }

    private long HighestSum => (Previous?.Goods.CoinsValue ?? 0) + m_dynamicContentPO.Goods.Coins[^1];

    private Node? FindOfferPanel()
    {
        var goods = m_dynamicContentPO.Goods;
        return m_version switch
        {
            1 => Node,
            2 => Node.Find("Left_Side")?.Find("Coins_With_Goods"),
            3 => FindPanel(Node.Find("Info_Screen"), goods.CountOfGoods / UsualOutcomes),
            _ => null,
        };
    }

    private Node? FindPanel(Node? screen, int countOfGoods)
    {
        if (screen == null)
            return null;
        var isSmall = OfferPanels.GetSmallItemsGridSize(screen) >= countOfGoods;
        return IMSGoodsListUtils.GetCorrectTransformPanel(OfferPanels.GetPurchasedItemType(m_dynamicContentPO.Goods, isSmall), screen);
    }

    private void Present()
    {
        m_anim?.SetTrigger("animTriggerAppearance");
        m_anim?.SetTrigger("animTriggerBGMusic");
        MessageClick.OnClick(panel?.Find("buyBtn"), BuyButtonClicked);
    }

    private void BuyButtonClicked()
    {
        if (m_buyWasHit || !CanBuy)
            return;
        m_close_button?.Reacts = false;
        m_buyWasHit = true;
        Buy();
    }

    private void CollectButton()
    {
        m_collectButton?.Reacts = false;
        CloseButtonClicked();
    }

    private void LeaveWithResult()
    {
        Previous?.Show();
        Leave();
    }

    private void HandleAnimations(float factor)
    {
        // The name has a dot in every language.
        var trigger = "Anim_" + factor.ToString(CultureInfo.InvariantCulture);
        if (!HasTrigger(trigger))
        {
            LoggerController.Error("This factor doesn't correspond to the animations. Factor recieved is: " + factor.ToString(CultureInfo.InvariantCulture));
            // Without a reveal there is no summary to collect.
            m_close_button?.Reacts = true;
        }
        m_anim?.SetTrigger(trigger);
        LoggerController.Write("MGAP Animation number: " + factor.ToString(CultureInfo.InvariantCulture));
    }

    /// <summary>Shows both purchases in the panel that has room for their goods, and returns it.</summary>
    private Node? ShowSummary(Node? screen, IMSGoodsList first, IMSGoodsList second)
    {
        var withGoods = m_version == 2 ? screen?.Find("Coins_With_Goods") : FindPanel(screen, m_dynamicContentPO.Goods.CountOfGoods);
        var coins = screen?.Find("Coins");
        var withNewGoods = screen?.Find("Coins_MGAP_Goods_Only");
        var target = !second.HasNonCoinsItems ? coins : first.HasNonCoinsItems ? withGoods : withNewGoods;
        foreach (var other in new[] { withGoods, coins, withNewGoods })
            other?.Active = other == target;
        target?.Find("Last_Purchase").WriteCoins(first.CoinsValue);
        if (target == null || !second.HasNonCoinsItems)
            return target;
        OfferPanels.ShowGoods(IMSGoodsListUtils.MinimizeGoods(first), PlaceIn("GV_Last"));
        OfferPanels.ShowGoods(IMSGoodsListUtils.MinimizeGoods(second), PlaceIn("GV_Current"));
        OfferPanels.ShowGoods(first + second, PlaceIn("GV_Sum"));
        target.Find("BCIndicator")?.Active = m_dynamicContentPO.Goods.BC;
        return target;

        Node? PlaceIn(string name) => target.Find(name)?.Children.FirstOrDefault();
    }
}
