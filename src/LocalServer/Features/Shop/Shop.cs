using System.Text.Json.Nodes;
using static LocalServer.Answers;

namespace LocalServer;

/// <summary>The cashier's packages, and the register of everything that has been offered to a player. <see cref="Purchases"/> credits what he pays for.</summary>
public sealed class Shop : Feature
{
    private const int CashierEvent = 32;
    private const int NoRefresh = -1;
    private const int QuickRefreshSeconds = 60;

    /// <param name="More">What the package gives more than the cheapest one, in percent.</param>
    /// <param name="Tag">"C" marks the most popular package, "B" the best value.</param>
    private sealed record Row(Package Package, int More, string Tag = "");

    private static readonly Row[] rows =
    [
        new(Coins("1", 1.99m, new() { Coins = 20_000 }), More: 0),
        new(Coins("2", 4.99m, new() { Coins = 60_000, Packs = [new(Count: 1, Rarity: 3)] }), More: 20, Tag: "C"),
        new(Coins("3", 9.99m, new() { Coins = 150_000, Vouchers = [new(Count: 2, BuyIn: 1_000)] }), More: 50),
        new(Coins("4", 19.99m, new() { Coins = 350_000, Packs = [new(Count: 2, Rarity: 3)] }), More: 75),
        new(Coins("5", 49.99m, new() { Coins = 1_000_000, Vouchers = [new(Count: 3, BuyIn: 5_000)] }), More: 100),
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

    public override void Map(Commands commands) => commands.Plain("ims", Pull);

    public override void AtLogin(Visit visit, JsonObject answer)
    {
        var messages = answer.Part("ims");
        messages["bPe"] = Cashier(visit);
        messages.Part("iZMp")["offer-of-the-day"] = OfferOfTheDay(visit);
    }

    public override void DescribePurchase(Visit visit, Package package, JsonObject answer) => answer.Part("ims")["bPe"] = Cashier(visit);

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

    /// <summary>Offers the cashier's packages, and returns the member "bPe" of a delivery of messages.</summary>
    public JsonObject Cashier(Visit visit) => new()
    {
        ["ver"] = "1",
        ["mDa"] = "cashier",
        ["iTv"] = RefreshAfterAMinute ? QuickRefreshSeconds : NoRefresh,
        ["pks"] = new JsonArray([.. rows.Select(row => Describe(visit, row))]),
    };

    internal static IEnumerable<Package> OfferedTo(Player player) => player.Of<State>().Offered.Values;

    private static Package Coins(string id, decimal price, Reward goods) => new(id, FormattableString.Invariant($"{goods.Coins:#,0} coins"), price, goods);

    // The framework reads the outer status, the game the inner one.
    private JsonObject Pull(Visit visit, Request request) => request.Int("eId") == CashierEvent
        ? Success(("ims", Success(("ims", new JsonObject { ["bPe"] = Cashier(visit) }))))
        : Success(("ims", Success()));

    /// <summary>An in-app message that sells one package. No event opens it by itself.</summary>
    private JsonObject OfferOfTheDay(Visit visit)
    {
        const int DirectPurchase = 2;
        var package = new Package("101", "Offer of the day", 4.99m, new() { Coins = 100_000, Packs = [new(Count: 2, Rarity: 4)] });
        return new()
        {
            ["tId"] = "PO",
            ["acn"] = new JsonObject { ["id"] = DirectPurchase, ["vas"] = new JsonArray(Offer(visit, package)) },
            ["vLt"] = new JsonObject { ["exs"] = visit.Now.NextMidnight().ToUnixTimeSeconds(), ["iVe"] = 1 },
            ["dCt"] = new JsonObject
            {
                ["cot"] = new JsonArray(new JsonObject { ["cot"] = package.Price, ["pMe"] = 100, ["gLt"] = package.Goods.Describe() }),
            },
        };
    }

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
