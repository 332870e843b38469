/*
 * Fills the coins, price and bonus texts of a banner's content from the first offer entry of a
 * zone. The constructor hides the parts, then Show, or a caller of the single methods, writes
 * those for which there is a value.
 */
using common.controllers.purchase;
using common.ims.model;
using common.utils;
using Engine;

namespace common.ims.views;

/// <summary>The texts of a banner that sells one package. Coins, price and countdown are hidden until there is something to show.</summary>
internal sealed class BannerOffer
{
    private readonly Node content;
    private readonly Node? coinsText;
    private readonly Node? priceText;

    public BannerOffer(Node content) : this(content, content.FindEither("CoinsText", "CoinsAmount"), content.FindEither("PriceText", "CostText")) { }

    public BannerOffer(Node content, Node? coinsText, Node? priceText)
    {
        this.content = content;
        this.coinsText = coinsText;
        this.priceText = priceText;
        // The countdown parts are only hidden here. IMSBannerViewBase.ManageTimer turns them on,
        // so this object must be built before that call.
        foreach (var part in new[] { coinsText, priceText, content.Find("TimerBG"), content.Find("TimerText") })
            part?.Active = false;
    }

    /// <summary>Shows what the zone's first content entry has.</summary>
    public void Show(IMSInteractionZone zone)
    {
        if (zone.DynamicContent.Content is not [var offer, ..])
            return;
        if (offer.Has("gds"))
            ShowCoins(offer.Long("gds"));
        // The entry holds the cost, but the package id comes from the zone's first action value,
        // and is null when there is none.
        if (offer.Has("cot"))
            ShowPrice(offer.Text("cot"), zone.Action.Values.FirstOrDefault()?.Value);
        if (offer.Has("pMe"))
            ShowMore(offer.Text("pMe"));
    }

    public void ShowCoins(long coins) => coinsText.WriteAndShow(FormatUtils.FormatBalance(coins));

    public void ShowPrice(string? dollars, string? packageId) => priceText.WriteAndShow(PurchaseController.Instance.GetLocalizedPrice(dollars, packageId));

    public void ShowMore(string percent) => content.Find("CoinsMoreText").Write(percent + "%");
}
