using System.Text.Json.Nodes;

namespace LocalServer;

/// <summary>A quest of five stages that runs for a week; its first stage is done.</summary>
public static class Quests
{
    private static readonly (long Points, long Coins)[] stages = [(100, 2_000), (250, 4_000), (500, 8_000), (1_000, 15_000), (2_000, 50_000)];

    public static JsonArray Running(DateTimeOffset now)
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
                ["gLt"] = Rewards(stage => Goods.List(Goods.Coins(stage.Coins), Goods.Packs(1, 2))),
                ["mGLt"] = Rewards(stage => Goods.List(Goods.Coins(stage.Coins))),
                ["sGLt"] = Rewards(_ => Goods.List(Goods.Packs(1, 2))),
                ["dFr"] = new JsonObject { ["min"] = 250, ["max"] = 1_000_000 },
            },
        ];
    }

    private static JsonArray Rewards(Func<(long Points, long Coins), JsonArray> goods) =>
        [.. stages.Select(stage => new JsonObject { ["gILt"] = goods(stage) })];
}
