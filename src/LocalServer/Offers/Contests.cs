using System.Text.Json.Nodes;

namespace LocalServer;

/// <summary>A contest each day: today's runs, tomorrow's is announced, and yesterday's waits with its prize.</summary>
public static class Contests
{
    private const int Day = 86_400;

    public static JsonObject All(DateTimeOffset now)
    {
        var left = Missions.SecondsOfDayLeft(now);
        var midnight = now.ToUnixTimeSeconds() + left;
        return new()
        {
            ["oGg"] = new JsonArray(Contest(2, left, midnight, rank: 14, players: 87, pool: 254_000, before: 249_500)),
            ["fUe"] = new JsonArray(Contest(3, left, midnight + Day, rank: 0, players: 0, pool: 100_000, before: 100_000)),
            ["cOd"] = new JsonArray(Contest(1, left, midnight - Day, rank: 3, players: 112, pool: 310_000, before: 310_000)),
        };
    }

    /// <summary>Prizes that wait to be claimed.</summary>
    public static JsonArray Prizes() => [new JsonObject { ["ctId"] = 1, ["pre"] = 31_000, ["rak"] = 3 }];

    private static JsonObject Contest(int id, int secondsToSwitch, long end, int rank, int players, long pool, long before) => new()
    {
        ["ctId"] = id,
        ["pOTs"] = new JsonArray(1),
        ["dRn"] = Day,
        ["tTs"] = secondsToSwitch,
        ["eAt"] = end,
        ["gTe"] = 60,
        ["wFr"] = 2,
        ["lFr"] = 0.5,
        ["bet"] = new JsonObject { ["sTt"] = 250, ["eNd"] = 5_000 },
        ["gMe"] = "G",
        ["gVt"] = new JsonArray("K", "O", "J"),
        ["sGVt"] = new JsonArray("R"),
        ["rak"] = rank,
        ["tPs"] = players,
        ["tPPl"] = pool,
        ["pTPPl"] = before,
    };
}
