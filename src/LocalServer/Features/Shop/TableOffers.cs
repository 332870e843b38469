using static LocalServer.Promotions;

namespace LocalServer;

/// <summary>Offers coins beside the table to a player who could not pay two more matches there. A lesson has no offer.</summary>
public sealed class TableOffers : Feature
{
    private const string Place = "T2";
    private const int BuyInsToBeSafe = 2;

    /// <summary>The cashier gives more for a dollar the dearer its package is. Each of these gives more than he does for the same price.</summary>
    private static readonly ZoneOffer[] offers =
    [
        Offers.Coins("table-1", 2.99m, more: 20),
        Offers.Coins("table-2", 9.99m, more: 70),
        Offers.Coins("table-3", 19.99m, more: 95),
        Offers.Coins("table-4", 49.99m, more: 120),
        Offers.Coins("table-5", 99.99m, more: 170),
    ];

    public override void AddMessages(Delivery delivery)
    {
        if (Get<Tables>().RunningMatchOf(delivery.Visit.Player) is not { Lesson: null } match)
            return;
        var missing = (long)match.Table.BuyIn * BuyInsToBeSafe - delivery.Visit.Player.Coins;
        if (missing > 0)
            delivery.Add(Banner("TPO", "table-offer", offers.FirstOrDefault(offer => offer.Package.Goods.Coins >= missing, offers[^1])));
    }

    public override IEnumerable<MessageSample> MessageSamples() =>
    [
        Sample("table-offers", "TPO", "Three offers beside the table.", offers[..3]),
        Sample("table-bonus", "TBO", "One offer with goods beside the table.", Offers.Coins("table-bonus", 4.99m, 60, new() { Vouchers = [new(Count: 2, BuyIn: 1_000)] })),
        Sample("table-tip", "TNO", "A tip beside the table, which sells nothing."),
    ];

    private static MessageSample Sample(string bundle, string template, string about, params ZoneOffer[] offered) => new(bundle, about, delivery =>
    {
        delivery.Zones.RemoveAll(zone => zone.Location == Place);
        delivery.Add(Banner(template, bundle, offered));
    });

    /// <summary>The client fills a panel only if there is a content entry, and can sell only what belongs to a zone that buys.</summary>
    private static Zone Banner(string template, string bundle, params ZoneOffer[] offered) => new(bundle)
    {
        Template = template,
        Location = Place,
        Source = Bundle(bundle),
        Action = offered.Length > 0 ? ZoneAction.Buy : ZoneAction.Close,
        Offers = offered,
        Content = offered.Length > 0 ? [] : [[]],
    };
}
