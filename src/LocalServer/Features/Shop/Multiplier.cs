using static LocalServer.Promotions;

namespace LocalServer;

/// <summary>
/// An offer that follows the purchase of a marked package, once a day, and multiplies its coins. The package wears its mark only while
/// the offer would follow.
/// </summary>
public sealed class Multiplier : Feature
{
    private const string MarkedPackage = "3";
    private const string OwnPackage = "multiplier";

    private static readonly TimeSpan BetweenOffers = TimeSpan.FromDays(1);

    /// <summary>The offer costs as much as the marked package. So the least factor gives what the store gives for that price.</summary>
    private static readonly decimal[] factors = [1, 1.5m, 2, 2.5m, 3, 5];

    private sealed class State
    {
        public DateTimeOffset? LastOffer;
    }

    [Switch("The offer follows every purchase of the marked package, also a newcomer's.")]
    public bool IsAlwaysDue { get; set; }

    [Switch("The offer's template arrives damaged.")]
    public bool HasBrokenTemplate { get; set; }

    /// <summary>Returns the package as the store shows it.</summary>
    public Package Mark(Visit visit, Package package) =>
        package.Id == MarkedPackage && IsDue(visit) ? package with { Goods = package.Goods with { LeadsToMultiplier = true } } : package;

    /// <summary>Of two payments for the marked package, only the first is followed by the offer.</summary>
    public override Package AtCredit(Visit visit, Package package)
    {
        if (!package.Goods.LeadsToMultiplier)
            return package;
        if (!IsDue(visit))
            return package with { Goods = package.Goods with { LeadsToMultiplier = false } };
        visit.Player.Of<State>().LastOffer = visit.Now;
        return package;
    }

    public override void AfterPurchase(Visit visit, Package package)
    {
        if (package.Id == OwnPackage)
            Shop.Withdraw(visit.Player, OwnPackage);
    }

    public override void AddMessages(Delivery delivery)
    {
        if (delivery.Bought is { Goods.LeadsToMultiplier: true } bought)
            delivery.Open(MessageEvent.Purchase, Decision.Popup(OfferAfter(bought, delivery)));
    }

    public override IEnumerable<MessageSample> MessageSamples() =>
    [
        Older("multiplier-version-1", "The multiplier in layout 1."),
        Older("multiplier-version-2", "The multiplier in layout 2."),
    ];

    private bool IsDue(Visit visit) =>
        IsAlwaysDue || (Politeness.MayInterrupt(visit.Player) && (visit.Player.Of<State>().LastOffer is not { } last || visit.Now - last >= BetweenOffers));

    /// <summary>Changes the template of the offer that follows a purchase. Without one there is nothing to multiply.</summary>
    private static MessageSample Older(string bundle, string about) => new(bundle, about + " Buy the marked package to see it.", delivery =>
    {
        if (delivery.Decisions.FindIndex(entry => entry.Decision.Zones is [{ Template: "MG" }]) is >= 0 and var index)
            delivery.Decisions[index] = (MessageEvent.Purchase, Decision.Popup(delivery.Decisions[index].Decision.Zones[0] with { Source = Bundle(bundle) }));
    });

    private Zone OfferAfter(Package bought, Delivery delivery)
    {
        var goods = bought.Goods with { LeadsToMultiplier = false };
        var package = new Package(OwnPackage, "Multiply your coins", bought.Price, goods)
        {
            Outcomes = [.. factors.Select(factor => new DrawOutcome(goods with { Coins = (long)(goods.Coins * factor) }, factor))],
        };
        var zone = new Zone("multiplier") { Template = "MG", Source = Bundle("multiplier"), Action = ZoneAction.Buy, Offers = [new(package)] };
        return HasBrokenTemplate ? Get<MessageShowcase>().Troubled(zone, delivery, "broken", target => Fault.Damage(target)) : zone;
    }
}
