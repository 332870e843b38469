using System.Text.Json.Nodes;

namespace LocalServer;

/// <summary>The packages for sale, as they come with a login.</summary>
public sealed class Shop : Feature
{
    private static readonly (double Price, long Coins, int More, string Tag)[] packages =
    [
        (1.99, 20_000, 0, ""), (4.99, 60_000, 20, "C"), (9.99, 150_000, 50, ""), (19.99, 350_000, 75, ""), (49.99, 1_000_000, 100, ""), (99.99, 2_500_000, 150, "B"),
    ];

    public override void AtLogin(Visit visit, JsonObject answer)
    {
        var messages = answer.Part("ims");
        messages["bPe"] = Offers();
        messages.Part("iZMp")["offer-of-the-day"] = OfferOfTheDay(visit.Now);
    }

    public static JsonObject Offers() => new()
    {
        ["ver"] = "1",
        ["iTv"] = -1,
        ["pks"] = new JsonArray([.. packages.Select((package, index) => Package(index + 1, package.Price, package.Coins, package.More, package.Tag))]),
    };

    /// <summary>An in-app message that sells one package. No event opens it by itself.</summary>
    private static JsonObject OfferOfTheDay(DateTimeOffset now)
    {
        const int DirectPurchase = 2, Id = 101;
        const double Price = 4.99;
        var goods = new Reward { Coins = 100_000, Packs = [new(Count: 2, Rarity: 4)] };
        return new()
        {
            ["tId"] = "PO",
            ["acn"] = new JsonObject { ["id"] = DirectPurchase, ["vas"] = new JsonArray(Purchase(Id, Price)) },
            ["vLt"] = new JsonObject { ["exs"] = now.NextMidnight().ToUnixTimeSeconds(), ["iVe"] = 1 },
            ["dCt"] = new JsonObject
            {
                ["cot"] = new JsonArray(new JsonObject { ["cot"] = Price, ["pMe"] = 100, ["gLt"] = goods.Describe() }),
            },
        };
    }

    private static JsonObject Purchase(int id, double price) => new() { ["vae"] = id.ToString(), ["ePId"] = StoreId(id, price) };

    private static string StoreId(int id, double price) => FormattableString.Invariant($"{price}_coins_{id}");

    private static JsonObject Package(int id, double price, long coins, int more, string tag) => new()
    {
        ["pId"] = id.ToString(),
        ["cot"] = FormattableString.Invariant($"{price}"),
        ["aSd"] = StoreId(id, price),
        ["dit"] = more,
        ["tag"] = tag,
        ["aVe"] = Purchase(id, price),
        ["gLt"] = new Reward { Coins = coins, Packs = id % 2 == 0 ? [new(Count: id / 2, Rarity: 3)] : [] }.Describe(),
    };
}
