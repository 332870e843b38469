using System.Text.Json.Nodes;

namespace LocalServer;

/// <summary>The cashier's packages, and the register of everything that has been offered to a player. <see cref="Purchases"/> credits what he pays for.</summary>
public sealed class Shop : Feature
{
    private const int NoRefresh = -1;
    private const int QuickRefreshSeconds = 60;

    /// <param name="More">What the package gives more than the cheapest one, in percent.</param>
    /// <param name="Tag">"C" marks the most popular package, "B" the best value.</param>
    private sealed record Row(Package Package, int More, string Tag = "", DeckDesign? Deck = null);

    private static readonly Row[] rows =
    [
        new(Coins("1", 1.99m, new() { Coins = 20_000 }), More: 0),
        new(Coins("2", 4.99m, new() { Coins = 60_000, Packs = [new(Count: 1, Rarity: 3)] }), More: 20, Tag: "C"),
        new(Coins("3", 9.99m, new() { Coins = 150_000, Vouchers = [new(Count: 2, BuyIn: 1_000)] }), More: 50),
        new(Coins("4", 19.99m, new() { Coins = 350_000, Packs = [new(Count: 2, Rarity: 3)] }), More: 75),
        new(Coins("5", 49.99m, new() { Coins = 1_000_000, Vouchers = [new(Count: 3, BuyIn: 5_000)] }), More: 100, Deck: DeckDesign.Midnight),
        new(Coins("6", 99.99m, new() { Coins = 2_500_000, Packs = [new(Count: 3, Rarity: 3)] }), More: 150, Tag: "B"),
    ];

    private sealed class State
    {
        /// <summary>By id. A package stays here when its offer has ended, because its payment may still be on the way.</summary>
        public Dictionary<string, Package> Offered = [];
    }

    [Switch("Clients fetch the cashier anew after a minute, plus their own 10 to 54 seconds.")]
    public bool RefreshAfterAMinute { get; set; }

    /// <summary>The cashier's packages, the cheapest first.</summary>
    public static IEnumerable<Package> Packages => rows.Select(row => row.Package);

    public override void AddMessages(Delivery delivery) => delivery.Cashier = Cashier(delivery.Visit, rows, RefreshAfterAMinute ? QuickRefreshSeconds : NoRefresh);

    /// <summary>
    /// Lets the player buy the package; call it wherever an answer names one. A package with the same id is replaced,
    /// but a payment brings the goods that were on offer when it was made.
    /// </summary>
    /// <returns>The package's action value.</returns>
    public JsonObject Offer(Visit visit, Package package)
    {
        visit.Player.Of<State>().Offered[package.Id] = package;
        Get<PlayShop>().List(package);
        return package.ActionValue();
    }

    /// <summary>Ends the sale of a package. Payments that have been made for it are still credited.</summary>
    public static void Withdraw(Player player, string packageId) => player.Of<State>().Offered.Remove(packageId);

    /// <summary>Returns a cashier whose packages have twice the coins. Clients fetch the usual one when it has ended.</summary>
    internal JsonObject Sale(Visit visit, DateTimeOffset ends)
    {
        var raised = rows.Select(row => row with
        {
            Package = Coins("sale-" + row.Package.Id, row.Package.Price, row.Package.Goods with { Coins = row.Package.Goods.Coins * 2 }),
            More = (100 + row.More) * 2 - 100,
        });
        return Cashier(visit, raised, visit.Now.SecondsUntil(ends));
    }

    internal static IEnumerable<Package> OfferedTo(Player player) => player.Of<State>().Offered.Values;

    private static Package Coins(string id, decimal price, Reward goods) => new(id, FormattableString.Invariant($"{goods.Coins:#,0} coins"), price, goods);

    /// <summary>Offers the packages, and returns the member "bPe" of a delivery of messages.</summary>
    private JsonObject Cashier(Visit visit, IEnumerable<Row> offered, long secondsUntilRefresh) => new()
    {
        ["ver"] = "1",
        ["mDa"] = "cashier",
        ["iTv"] = secondsUntilRefresh,
        ["pks"] = new JsonArray([.. offered.Select(row => Describe(visit, WithMark(visit, WithDeck(visit, row))))]),
    };

    private static Row WithDeck(Visit visit, Row row) => row.Deck != null && Decks.CanBeGiven(visit, row.Deck)
        ? row with { Package = row.Package with { Goods = row.Package.Goods with { Decks = [row.Deck.Id] } } }
        : row;

    private Row WithMark(Visit visit, Row row) => row with { Package = Get<Multiplier>().Mark(visit, row.Package) };

    private JsonObject Describe(Visit visit, Row row) => new()
    {
        ["pId"] = row.Package.Id,
        ["cot"] = row.Package.PriceText(),
        ["aSd"] = row.Package.StoreId(),
        ["dit"] = row.More,
        ["tag"] = row.Tag,
        ["aVe"] = Offer(visit, row.Package),
        ["gLt"] = row.Package.Goods.Describe(),
    };
}
