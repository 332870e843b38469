using System.Text.Json.Nodes;

namespace LocalServer;

/// <summary>A quest of five stages that runs for a week; its first stage is done.</summary>
public sealed class Quests : Feature
{
    private static readonly (long Points, long Coins)[] stages = [(100, 2_000), (250, 4_000), (500, 8_000), (1_000, 15_000), (2_000, 50_000)];
    private static readonly Packs stagePack = new(Count: 1, Rarity: 2);

    public override void Map(Commands commands) => commands.Signed("quests/getQuests", (visit, _) => Answers.Success(("uQDa", Running(visit.Now))));

    /// <summary>Answers which boosts the turns of a match will bring.</summary>
    public JsonObject DescribePromises(Visit visit, Request request) => Answers.Success();

    private static JsonArray Running(DateTimeOffset now)
    {
        var start = now.ToUnixTimeSeconds() / 604_800 * 604_800;
        return
        [
            new JsonObject
            {
                ["qId"] = 1,
                ["rDn"] = "The long evening",
                ["qCTe"] = "E",
                ["sTe"] = 1,
                ["rId"] = 1,
                ["nSs"] = stages.Length,
                ["sDe"] = start,
                ["eDe"] = start + 604_800,
                ["cSDa"] = new JsonObject { ["cSNm"] = 2, ["sDp"] = 100, ["cDp"] = 160, ["tDp"] = 250 },
                ["cMDa"] = new JsonObject { ["fAr"] = 1, ["nMSr"] = 1.5, ["tMDp"] = 50 },
                ["cQSDa"] = new JsonArray(new JsonObject { ["sId"] = 1, ["sNm"] = 1, ["sTe"] = "A" }),
                ["sDTs"] = new JsonArray([.. stages.Select(stage => JsonValue.Create(stage.Points))]),
                ["gLt"] = Rewards(stage => new() { Coins = stage.Coins, Packs = [stagePack] }),
                ["mGLt"] = Rewards(stage => new() { Coins = stage.Coins }),
                ["sGLt"] = Rewards(_ => new() { Packs = [stagePack] }),
                ["dFr"] = new JsonObject { ["min"] = 250, ["max"] = 1_000_000 },
            },
        ];
    }

    private static JsonArray Rewards(Func<(long Points, long Coins), Reward> reward) => [.. stages.Select(stage => reward(stage).DescribeWrapped())];
}
