using System.Text.Json.Nodes;

namespace LocalServer;

/// <summary>A bank that fills with the player's matches and can be bought.</summary>
public static class PiggyBank
{
    private const long Capacity = 100_000;

    public static JsonObject Describe(long coins) => new()
    {
        ["pPId"] = 1,
        ["pSe"] = coins >= Capacity ? 1 : 0,
        ["cBe"] = Math.Min(coins, Capacity),
        ["iCs"] = 10_000,
        ["cap"] = Capacity,
        ["cOt"] = 2.99,
        ["pId"] = "piggy",
        ["ePId"] = "2.99_piggy_1",
        ["eDe"] = 3 * 86_400,
        ["cRLt"] = new JsonArray(new JsonArray(80)),
        ["pGDt"] = new JsonArray(
            Range(0, 50, Goods.List(Goods.Coins(0))),
            Range(50, 100, Goods.List(Goods.Coins(0), Goods.Packs(2, 3)))),
    };

    private static JsonObject Range(int from, int to, JsonArray goods) => new() { ["mPe"] = from, ["mXPe"] = to, ["pGs"] = new JsonObject { ["gILt"] = goods } };
}
