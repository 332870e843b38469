/*
 * Fills the store's slots with coin packages or gem offers and wires the buttons that buy them.
 * InstantiateTemplate picks Version1 or Version2 by the template's version, and the page buttons
 * switch between GemStore and Version2. Those two share slots, panels and buttons, so GemStore has
 * to undo what the coin page left in them. Both let ShowSlots switch the slots before they fill
 * any.
 */
using common.controllers.purchase;
using common.ims.model;
using common.models;
using common.utils;
using Engine;

namespace common.ims.views;

/// <summary>Lays packages and gem offers into the slots "CashierItem1", "CashierItem2" and so on.</summary>
public partial class IMSCashierPopup
{
    private const string StoreBannerLocation = "SB";

    private IMSBannerView_v2? storeBanner;

    private List<CashierItem> cashierPackages => m_cashier.Cashier_packages;

    protected override PanelType GetPanelType(int index, bool shouldBeSmall)
    {
        var goods = GoodsOf(cashierPackages[index]);
        // Coins count as present when the list has an entry, even an entry of 0.
        return OfferPanels.GetPanelType(goods, hasCoins: goods.Coins.Count > 0, shouldBeSmall);
    }

    private static IMSGoodsList GoodsOf(CashierItem package) => package.GoodsList ?? new();

    private static string PriceOf(CashierItem package) => PurchaseController.Instance.GetLocalizedPrice(package.Price, package.Id);

    private static string SlotName(int index) => $"CashierItem{index + 1}";

    /// <summary>
    /// Package 0 goes to CashierItem1, package 1 to CashierItem2. A slot without a package stays as
    /// the template has it, whereas ShowSlots hides it.
    /// </summary>
    private void Version1(Node container)
    {
        foreach (var (index, package) in cashierPackages.Index())
        {
            if (container.Find(SlotName(index)) is { } slot)
                FillOlderSlot(slot, package);
            else
                LoggerController.Warning($"The package '{package.Id}' is skipped: the store's template has no slot '{SlotName(index)}'.");
        }
    }

    private void FillOlderSlot(Node slot, CashierItem package)
    {
        var goods = GoodsOf(package);
        OfferPanels.ShowIndicators(slot, goods);
        slot.FindAllOfEither("PriceText", "CostText").ForEach(text => text.Write(PriceOf(package)));
        // Whichever way is taken, a missing panel falls back to the slot itself, so the texts
        // below still have a node to be looked for in.
        var panel = (slot.Find("Panels") is { } panels ? OfferPanels.ShowPanelByContents(panels, goods) : ShowOldestPanel(slot, goods)) ?? slot;
        slot.FindAllOfEither("Button", "BG").ForEach(button => MessageClick.OnClick(button, () => Buy(package)));
        // BonusText in the slot wins; PercentageText in the panel is used if there is none. With a
        // bonus of 0 neither is written.
        var bonusTexts = slot.FindDeepChildren("BonusText") is [_, ..] found ? found : panel.FindDeepChildren("PercentageText");
        if (package.Bonus == 0)
            slot.Find("BonusBG")?.Active = false;
        else
            bonusTexts.ForEach(text => text.Write(FormatUtils.FormatPrice(package.Bonus) + "%"));
        if (goods.CoinsValue != 0)
            panel.FindAllOfEither("CoinsAmount", "CoinsText").ForEach(text => text.Write(FormatUtils.FormatBalance(goods.CoinsValue)));
        if (goods.Vouchers is [var vouchers, ..])
            ShowVouchers(panel, vouchers);
        ShowOldAmount(panel, package);
    }

    /// <summary>The oldest templates have their two panels right in the slot.</summary>
    private static Node? ShowOldestPanel(Node slot, IMSGoodsList goods)
    {
        slot.Children.Where(child => child.Name.Contains("Panel")).Each(panel => panel.Active = false);
        var chosen = goods switch
        {
            { Vouchers.Count: > 0 } => slot.Find("VoucherPanel"),
            { Coins.Count: > 0 } => slot.Find("CoinsPanel"),
            _ => null,
        };
        chosen?.Active = true;
        return chosen;
    }

    private void ShowVouchers(Node panel, VouchersGroup vouchers)
    {
        // A template with a MethodB node leaves the drawing to OfferPanels; otherwise value and
        // number go into two plain texts.
        if (Node.Find("MethodB") != null)
        {
            OfferPanels.ShowVouchers(panel, vouchers);
            return;
        }
        panel.Find("VoucherValueText").Write(FormatUtils.FormatBuyIn(vouchers.VouchersValue));
        panel.Find("VoucherQuantityText").Write(FormatUtils.FormatBuyIn(vouchers.Count));
    }

    /// <summary>The coins that the price would buy without the bonus.</summary>
    private static void ShowOldAmount(Node panel, CashierItem package)
    {
        if (panel.Find("WasText") is not { } text || panel.Find("WasLine") is not { } line)
            return;
        // A bonus of 50 gives 1.5, so 15,000 coins show 10,000 as the old amount. A bonus of 0
        // gives 1, which hides text and line.
        var factor = (package.Bonus + 100) / 100.0;
        line.Active = text.Active = factor > 1;
        if (factor > 1)
            text.Write("WAS " + FormatUtils.FormatBalance((long)Math.Round(GoodsOf(package).CoinsValue / factor)));
    }

    /// <summary>
    /// Runs again when the player comes back from the gem page, so it must cope with slots that are
    /// already filled.
    /// </summary>
    private void Version2()
    {
        foreach (var (index, slot) in ShowSlots(cashierPackages.Count))
        {
            var package = cashierPackages[index];
            var goods = GoodsOf(package);
            var type = GetPanelType(index, OfferPanels.FitsSmallGrid(goods, slot));
            if (OfferPanels.ShowPanel(slot, type, goods, PriceOf(package)) is not { } panel)
                continue;
            panel.Find("BonusText").Write($"{package.Bonus}% MORE");
            ShowOldAmount(panel, package);
            slot.FindDeepChildren("Button").ForEach(button => MessageClick.OnClick(button, () => Buy(package)));
        }
        // Has to come before the place is switched on below, because removing an earlier banner
        // switches off the node that held it.
        RemoveStoreBanner();
        if (Node.Find("IMSBannerPlaceHolder") is not { } place)
            return;
        place.Active = true;
        storeBanner = AddBanner(place, StoreBannerLocation);
    }

    private void GemStore()
    {
        // Read once, so that the offers shown and the clicks on them use the same zone. Without
        // offers the page stays as it is.
        if (GemZone is not { } zone)
            return;
        RemoveStoreBanner();
        foreach (var (index, slot) in ShowSlots(zone.DynamicContent.Content.Count))
        {
            var offer = ParseOffer(zone.DynamicContent.Content[index]);
            var price = PriceOf(offer, zone, index);
            var type = OfferPanels.GetPurchasedItemType(offer.Goods, OfferPanels.FitsSmallGrid(offer.Goods, slot));
            // ShowSlots has switched the slot on by the number of offers alone; an offer without a
            // price is hidden again here.
            slot.Active = price != null;
            if (price == null || OfferPanels.ShowPanel(slot, type, offer.Goods, price) is not { } panel)
                continue;
            panel.Find("BonusText").Write($"{offer.PercentageMore}% MORE");
            // The coin page may have used the same panel.
            panel.Find("WasLine")?.Active = false;
            panel.Find("WasText")?.Active = false;
            // Version2 wired the slot's buttons to a coin package. They are silenced before the
            // panel's own button gets its new click, so that a gem offer doesn't buy coins.
            slot.FindDeepChildren("Button").ForEach(MessageClick.Silence);
            MessageClick.OnClick(panel.Find("Button"), () => BuyGems(zone, index));
        }
    }

    /// <summary>Shows as many slots as are needed and returns them. All are switched first, so that each has its final width when it is filled.</summary>
    private List<(int Index, Node Slot)> ShowSlots(int needed)
    {
        var shown = new List<(int, Node)>();
        // Without a container the comparison with null is false and the result is empty. With
        // three slots and two needed, the third is hidden. A number without a node is skipped, so
        // each index still matches its slot's name.
        for (var index = 0; index < m_container?.Children.Count; index++)
        {
            if (Node.Find(SlotName(index)) is not { } slot)
                continue;
            slot.Active = index < needed;
            if (slot.Active)
                shown.Add((index, slot));
        }
        return shown;
    }

    private void RemoveStoreBanner()
    {
        if (!storeBanner.IsAlive())
            return;
        // The parent is reached through the banner's node, so this comes before the node is
        // destroyed.
        storeBanner.Node.Parent!.Active = false;
        storeBanner.Node.DestroyNow();
    }
}
