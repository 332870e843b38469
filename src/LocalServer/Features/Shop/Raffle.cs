using static LocalServer.Promotions;

namespace LocalServer;

/// <summary>A raffle behind a page of the carousel. It opens only by a click.</summary>
public sealed class Raffle : Feature
{
    private const int LowestLevel = 10;

    /// <summary>Has the price of the raffle, and what its least outcome brings.</summary>
    private static readonly Package compared = Shop.Packages.ElementAt(1);

    private static readonly ZoneOffer ticket = new(new("raffle", "One lucky chest", compared.Price, compared.Goods)
    {
        Outcomes = [Times(1), Times(1.5m), Times(2, packs: 2), Times(5, packs: 3)],
    });

    public override void AddMessages(Delivery delivery)
    {
        if (delivery.Visit.Player.Level >= LowestLevel)
            delivery.Add(Banner("raffle"));
    }

    public override IEnumerable<MessageSample> MessageSamples() => new[] { 0, 1, 2, 3 }.Select(version =>
        new MessageSample($"raffle-version-{version}", $"The raffle in layout {version}, behind its page in the carousel.", delivery =>
        {
            delivery.Zones.RemoveAll(zone => zone.Id == "raffle-banner");
            delivery.Add(Banner($"raffle-version-{version}"));
        }));

    private static DrawOutcome Times(decimal factor, int packs = 1) =>
        new(compared.Goods with { Coins = (long)(compared.Goods.Coins * factor), Packs = [.. compared.Goods.Packs.Select(pack => pack with { Count = packs })] });

    private static Zone Banner(string bundle) =>
        Page("raffle", order: 6, new("raffle") { Template = "RF", Source = Bundle(bundle), Action = ZoneAction.Buy, Offers = [ticket] });
}
