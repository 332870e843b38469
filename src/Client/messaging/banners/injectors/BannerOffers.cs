using System.Globalization;
using common.comm;
using common.controllers.purchase;
using common.ims.model;
using common.utils;
using Engine;

namespace common.ims.views;

/// <summary>Fills the items "Item_1", "Item_2" and so on of a banner with the offers of its zone.</summary>
internal sealed class BannerOffers(Node content, IMSInteractionZone zone)
{
    /// <summary>Chooses the panel that an offer should have in its item.</summary>
    public required Func<IMSGoodsList, Node, PanelType> Layout { get; init; }

    public required Action<int> Clicked { get; init; }

    /// <summary>Marks packages that lead to a mini-game or count for a purchase mission.</summary>
    public bool ShowsMarks { get; init; }

    /// <summary>Hides the items for which there is no offer, and stops at the first one whose template has no price.</summary>
    public void Fill()
    {
        var count = content.Find("ItemsHolder")?.Children.Count ?? 0;
        for (var index = 0; index < count; index++)
        {
            if (content.Find($"Item_{index + 1}") is not { } item)
                continue;
            item.Active = index < Math.Min(zone.DynamicContent.Content.Count, zone.Action.Values.Count);
            if (item.Active && !TryFill(item, index))
                return;
        }
    }

    private bool TryFill(Node item, int index)
    {
        var offer = CommManager.Instance.GetModelParser().ParsePODynamicContent(zone.DynamicContent.Content[index]);
        if (IMSGoodsListUtils.GetCorrectTransformPanel(Layout(offer.Goods, item), item) is not { } panel)
            return true;
        panel.Active = true;
        if (ShowsMarks)
            OfferPanels.ShowIndicators(panel, offer.Goods);
        if (panel.FindEither("CostText", "PriceText") is not { } price)
        {
            LoggerController.Error("bad configuration for IMS Table PO. Cannot finish instantiation.");
            return false;
        }
        price.Write(PurchaseController.Instance.GetLocalizedPrice(offer.Cost.ToString(CultureInfo.InvariantCulture), zone.Action.Values[index].Value));
        OfferPanels.ShowContents(panel, offer.Goods);
        panel.Find("BonusText").Write($"{offer.PercentageMore}% MORE");
        MessageClick.OnClick(panel.Find("Button"), () => Clicked(index));
        return true;
    }
}
