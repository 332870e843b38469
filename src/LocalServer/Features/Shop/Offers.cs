using System.Text.Json.Nodes;

namespace LocalServer;

/// <summary>What is offered beside the cashier: a starter offer behind a banner, the day's specials after a win, and a buy button when coins run low.</summary>
public sealed class Offers : Feature
{
    /// <summary>What the cashier's cheapest package gives for a dollar, if its price is rounded up. "More" is measured against it.</summary>
    private const int CoinsPerDollar = 10_000;
    private const int BuyInsBeforeLow = 3;

    private static readonly TimeSpan StarterLifetime = TimeSpan.FromHours(48);

    private static readonly ZoneOffer starter =
        Coins("starter", 1.99m, more: 50, new() { Packs = [new(Count: 2, Rarity: 3)], Vouchers = [new(Count: 3, BuyIn: 500)] });

    private sealed class State
    {
        public DateTimeOffset? StarterEnds;
        public bool HasBoughtStarter;
        public long LastBuyIn;
    }

    /// <summary>No view shows this banner: the end screen has its buy button while it exists.</summary>
    internal static Zone BuyButton { get; } = new("buy-button") { Location = "E1", Action = ZoneAction.Store };

    public override void AddMessages(Delivery delivery)
    {
        var visit = delivery.Visit;
        var state = visit.Player.Of<State>();
        state.StarterEnds ??= visit.Now + StarterLifetime;
        if (!state.HasBoughtStarter && visit.Now < state.StarterEnds)
        {
            delivery.Add(StarterBanner(state.StarterEnds.Value));
            delivery.Add(StarterStrip(state.StarterEnds.Value));
        }
        if (visit.Player.Coins < BuyInsBeforeLow * state.LastBuyIn)
            delivery.Add(BuyButton);
        if (delivery.Occasion == Occasion.MatchEnd)
            delivery.Suggest(Decision.Popup(Specials(visit.Now)));
    }

    public override void AfterMatch(Visit visit, MatchResult match, JsonObject endData) => visit.Player.Of<State>().LastBuyIn = match.BuyIn;

    public override void AfterPurchase(Visit visit, Package package) => visit.Player.Of<State>().HasBoughtStarter |= package.Id == starter.Package.Id;

    /// <summary>Works the coins out from the price and the bonus, so that the percentage is true.</summary>
    internal static ZoneOffer Coins(string id, decimal price, int more, Reward? extras = null)
    {
        var coins = (long)Math.Ceiling(price) * CoinsPerDollar * (100 + more) / 100;
        return new(new(id, FormattableString.Invariant($"{coins:#,0} coins"), price, (extras ?? new()) with { Coins = coins }), more);
    }

    internal static Zone Starter(DateTimeOffset ends) =>
        new("starter-offer") { Template = "PO", Source = "Messages/offer-one.bundle", Action = ZoneAction.Buy, Offers = [starter], Ends = ends };

    /// <summary>The bonuses change at midnight, so the day's offer really ends then.</summary>
    internal static Zone Specials(DateTimeOffset now)
    {
        var turn = DateOnly.FromDateTime(now.UtcDateTime).DayNumber % 3;
        var extra = 10 * turn;
        return new("specials")
        {
            Template = "PO",
            Source = "Messages/offer-three.bundle",
            Action = ZoneAction.Buy,
            Ends = now.NextMidnight(),
            Offers =
            [
                Coins($"specials-{turn}-1", 2.99m, more: 20 + extra),
                Coins($"specials-{turn}-2", 4.99m, more: 60 + extra, new() { Vouchers = [new(Count: 2, BuyIn: 1_000)] }),
                Coins($"specials-{turn}-3", 9.99m, more: 100 + extra, new() { Packs = [new(Count: 3, Rarity: 3)], Vouchers = [new(Count: 3, BuyIn: 1_000)] }),
            ],
        };
    }

    /// <summary>The same offer at the foot of the store.</summary>
    private static Zone StarterStrip(DateTimeOffset ends) =>
        Starter(ends) with { Id = "starter-strip", Location = "SB", Source = "Messages/store-strip.bundle" };

    private static Zone StarterBanner(DateTimeOffset ends) => new("starter-banner")
    {
        Template = "S1",
        Location = "LR6",
        Source = "Messages/banner-starter.bundle",
        Action = ZoneAction.OpenChild,
        Offers = [starter],
        Children = [Starter(ends)],
        Ends = ends,
    };
}
