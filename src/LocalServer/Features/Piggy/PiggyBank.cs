using System.Text.Json.Nodes;

namespace LocalServer;

/// <summary>A bank that fills with the player's matches and can be bought.</summary>
public sealed class PiggyBank : Feature
{
    private const long Capacity = 100_000;

    public override void Map(Commands commands) => commands.Signed("piggy/getPiggy", (_, _) => Answers.SuccessWith(Describe(coins: 10_000)));

    private static JsonObject Describe(long coins) => new()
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
            Range(0, 50, new()),
            Range(50, 100, new() { Packs = [new(Count: 2, Rarity: 3)] })),
    };

    private static JsonObject Range(int from, int to, Reward extras) =>
        new() { ["mPe"] = from, ["mXPe"] = to, ["pGs"] = extras.DescribeWrapped(alwaysWithCoins: true) };
}
