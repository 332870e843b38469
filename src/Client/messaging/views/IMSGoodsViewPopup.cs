using System.Globalization;
using System.Text.Json.Nodes;
using common.comm;
using common.controllers.purchase;
using common.ims.model;
using common.utils;
using Engine;

namespace common.ims.views;

/// <summary>A message that shows offers in panels of goods.</summary>
public class IMSGoodsViewPopup : IMSPopup
{
    /// <summary>One for each item that <see cref="HandleGoodsView"/> has built, in their order.</summary>
    protected List<IMSPODynamicContent> m_dynamicContentPOs { get; } = [];

    /// <summary>The offer that <see cref="HandlePanels"/> shows.</summary>
    protected IMSPODynamicContent? m_dynamicContentPO { get; set; }

    protected Node? m_selectedPanel { get; private set; }

    /// <summary>The layout of the template.</summary>
    protected float m_version { get; set; } = 1;

    public virtual void ButtonClicked(int index) { }

    protected static IMSPODynamicContent ParseOffer(JsonObject entry) => CommManager.Instance.GetModelParser().ParsePODynamicContent(entry);

    /// <summary>Returns the price of the zone's offer; null, with a warning, if the zone names no package for it.</summary>
    protected static string? PriceOf(IMSPODynamicContent offer, IMSInteractionZone zone, int index)
    {
        if (zone.Action.Values.ElementAtOrDefault(index) is { } package)
            return PurchaseController.Instance.GetLocalizedPrice(offer.Cost.ToString(CultureInfo.InvariantCulture), package.Value);
        LoggerController.Warning($"The offer {index} of the zone '{zone.Id}' is skipped: it has no action value.");
        return null;
    }

    protected void Buy(int index)
    {
        LoggerController.Write("IMSPO button clicked: " + index);
        IMSController.Instance.ExecuteDirectBuyAction(Zone, index, showPurchasePopup: true);
    }

    protected virtual PanelType GetPanelType(int index, bool shouldBeSmall) => OfferPanels.GetPurchasedItemType(m_dynamicContentPOs[index].Goods, shouldBeSmall);

    /// <summary>Fills "Item_1", "Item_2" and so on with the zone's offers, and hides the items that are left over.</summary>
    protected void HandleGoodsView()
    {
        var count = Node.Find("ItemsHolder")?.Children.Count ?? 0;
        for (var index = 0; index < count && FindItem(index) is { } item; index++)
        {
            if (index < Zone.DynamicContent.Content.Count)
                FillItem(index, item);
            else
                item.Active = false;
        }
    }

    /// <summary>Runs for each item that <see cref="HandleGoodsView"/> has filled.</summary>
    protected virtual void OnItemFilled(int index, Node panel) { }

    protected Node? FindItem(int index) => Node.Find($"Item_{index + 1}");

    /// <summary>Shows the panel of an older layout that fits <see cref="m_dynamicContentPO"/>, with its coins and vouchers.</summary>
    protected void HandlePanels(Node? parent)
    {
        if (parent == null || m_dynamicContentPO?.Goods is not { } goods)
            return;
        m_selectedPanel = OfferPanels.ShowPanelByContents(parent, goods) ?? m_selectedPanel;
        // For goods without a panel the selection still names that of an earlier item, which must keep its own amounts.
        if (m_selectedPanel?.IsWithin(parent) != true)
            return;
        if (goods.Coins.Count > 0)
            m_selectedPanel.Find("CoinsAmount").Write("<sprite=1> " + FormatUtils.FormatBalance(goods.CoinsValue));
        if (goods.Vouchers is [var vouchers, ..])
            OfferPanels.ShowVouchers(m_selectedPanel, vouchers);
    }

    private void FillItem(int index, Node item)
    {
        var offer = ParseOffer(Zone.DynamicContent.Content[index]);
        m_dynamicContentPOs.Add(offer);
        if (PriceOf(offer, Zone, index) is not { } price)
        {
            item.Active = false;
            return;
        }
        var type = GetPanelType(index, OfferPanels.FitsSmallGrid(offer.Goods, item));
        if (OfferPanels.ShowPanel(item, type, offer.Goods, price) is not { } panel)
            return;
        if (offer.PercentageMore != 0)
            panel.Find("BonusText").Write($"{offer.PercentageMore}% MORE");
        else
            panel.Find("BonusContainer")?.Active = false;
        MessageClick.OnClick(panel.Find("Button"), () => ButtonClicked(index));
        OnItemFilled(index, panel);
    }
}
