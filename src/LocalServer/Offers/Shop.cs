using System.Text.Json.Nodes;

namespace LocalServer;

/// <summary>The packages for sale, as they come with a login.</summary>
public static class Shop
{
    private static readonly (double Price, long Coins, int More, string Tag)[] packages =
    [
        (1.99, 20_000, 0, ""), (4.99, 60_000, 20, "C"), (9.99, 150_000, 50, ""), (19.99, 350_000, 75, ""), (49.99, 1_000_000, 100, ""), (99.99, 2_500_000, 150, "B"),
    ];

    public static JsonObject Offers() => new()
    {
        ["ver"] = "1",
        ["iTv"] = -1,
        ["pks"] = new JsonArray([.. packages.Select((package, index) => Package(index + 1, package.Price, package.Coins, package.More, package.Tag))]),
    };

    private static JsonObject Package(int id, double price, long coins, int more, string tag) => new()
    {
        ["pId"] = id.ToString(),
        ["cot"] = price,
        ["aSd"] = FormattableString.Invariant($"{price}_coins_{id}"),
        ["dit"] = more,
        ["tag"] = tag,
        ["aVe"] = new JsonObject { ["vae"] = id.ToString(), ["ePId"] = FormattableString.Invariant($"{price}_coins_{id}") },
        ["gLt"] = id % 2 == 0 ? Goods.List(Goods.Coins(coins), Goods.Packs(id / 2, 3)) : Goods.List(Goods.Coins(coins)),
    };
}
