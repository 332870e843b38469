using System.Text.Json.Nodes;

namespace LocalServer;

/// <summary>A contest each day and one at the weekend; yesterday's waits with its prize.</summary>
public static class Contests
{
    public static JsonObject All(DateTimeOffset now)
    {
        var left = Missions.SecondsOfDayLeft(now);
        return new()
        {
            ["oGg"] = new JsonArray(Contest(now, 2, left, rank: 14, players: 87, pool: 254_000, before: 249_500)),
            ["fUe"] = new JsonArray(Contest(now, 3, left, rank: 0, players: 0, pool: 100_000, before: 100_000)),
            ["cOd"] = new JsonArray(Contest(now, 1, left, rank: 3, players: 112, pool: 310_000, before: 310_000)),
        };
    }

    /// <summary>Prizes that wait to be claimed.</summary>
    public static JsonArray Prizes() => [new JsonObject { ["ctId"] = 1, ["pre"] = 31_000, ["rak"] = 3 }];

    private static JsonObject Contest(DateTimeOffset now, int id, int secondsToSwitch, int rank, int players, long pool, long before) => new()
    {
        ["ctId"] = id,
        ["pOTs"] = new JsonArray(1),
        ["dRn"] = 86_400,
        ["tTs"] = secondsToSwitch,
        ["eAt"] = now.ToUnixTimeSeconds() + secondsToSwitch,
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
