using System.Text.Json.Nodes;
using static LocalServer.Answers;

namespace LocalServer;

/// <summary>A contest each day: today's runs, tomorrow's is announced, and yesterday's waits with its prize.</summary>
public sealed class Contests : Feature
{
    private const int Day = 86_400;

    private sealed record Prize(int Contest, long Coins, int Rank);

    private sealed class State
    {
        public List<Prize> Unclaimed = [];
    }

    public override void Map(Commands commands)
    {
        commands.Plain("getContests", (visit, _) => Success(("cOts", All(visit.Now))));
        commands.Plain("getContestsAwards", (visit, _) => Success(("cAd", Prizes(visit.Player))));
        commands.Plain("getContestsPayTable", TellPaytables);
        commands.Plain("getContestsLeaderBoard", TellLeaderboard);
        commands.Plain("getContestsMiniLeaderBoard", TellLeaderboard);
        commands.Signed("claimContestPrize", ClaimPrize);
    }

    public override void AtFirstLogin(Visit visit)
    {
        if (visit.Player.IsSample)
            visit.Player.Of<State>().Unclaimed.Add(new(Contest: 1, Coins: 31_000, Rank: 3));
    }

    public override void AtLogin(Visit visit, JsonObject answer)
    {
        answer["cOts"] = All(visit.Now);
        answer["cAd"] = Prizes(visit.Player);
    }

    /// <summary>All contests pay alike: percents of the pool by place, for each number of players.</summary>
    private static JsonObject TellPaytables(Visit visit, Request request) =>
        Success(("pOTs", new JsonArray([.. (request.Body["pOTs"] as JsonArray ?? []).Select(id => new JsonObject
        {
            ["pOId"] = id?.DeepClone(),
            ["place"] = new JsonArray("1", "2", "3", "4 - 10"),
            ["num_pl"] = new JsonObject { ["1 - 19"] = new JsonArray(50, 30, 20), ["20 - 1000000"] = new JsonArray(35, 20, 10, 5) },
        })])));

    private static JsonObject TellLeaderboard(Visit visit, Request request) =>
        Success(("ctId", request.Text("ctId")), ("pLs", new JsonArray()), ("tOp3", new JsonArray()));

    private static JsonObject ClaimPrize(Visit visit, Request request)
    {
        var unclaimed = visit.Player.Of<State>().Unclaimed;
        if (unclaimed.Find(prize => prize.Contest == request.Int("ctId")) is not { } won)
            return NothingToClaim();
        unclaimed.Remove(won);
        visit.Give(new() { Coins = won.Coins });
        return Success(("cBe", visit.Player.Coins), ("bAd", new JsonObject { ["cGs"] = won.Coins }));
    }

    private static JsonObject All(DateTimeOffset now)
    {
        var left = now.SecondsUntil(now.NextMidnight());
        var midnight = now.NextMidnight().ToUnixTimeSeconds();
        return new()
        {
            ["oGg"] = new JsonArray(Contest(2, left, midnight, rank: 14, players: 87, pool: 254_000, before: 249_500)),
            ["fUe"] = new JsonArray(Contest(3, left, midnight + Day, rank: 0, players: 0, pool: 100_000, before: 100_000)),
            ["cOd"] = new JsonArray(Contest(1, left, midnight - Day, rank: 3, players: 112, pool: 310_000, before: 310_000)),
        };
    }

    private static JsonArray Prizes(Player player) =>
        [.. player.Of<State>().Unclaimed.Select(prize => new JsonObject { ["ctId"] = prize.Contest, ["pre"] = prize.Coins, ["rak"] = prize.Rank })];

    private static JsonObject Contest(int id, long secondsToSwitch, long end, int rank, int players, long pool, long before) => new()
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
