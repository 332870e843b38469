using System.Text.Json.Nodes;
using static LocalServer.Answers;

namespace LocalServer;

/// <summary>The mission of the day: five challenges, the last one a super challenge.</summary>
public sealed class Missions : Feature
{
    // What to do, by the client's numbers.
    private const int PlayGames = 1;
    private const int WinGames = 2;
    private const int EarnCoins = 4;
    private const int WinInARow = 3;

    private sealed class State
    {
        /// <summary>Prizes that wait to be claimed, by the mission that earned them.</summary>
        public Dictionary<int, Reward> Unclaimed = [];
    }

    public override void Map(Commands commands)
    {
        commands.Plain("getChallenges", Tell);
        commands.Plain("swapChallenge", Tell);
        commands.Signed("claimMissionPrize", ClaimPrize);
    }

    public override void AtFirstLogin(Visit visit)
    {
        if (visit.Player.IsSample)
            visit.Player.Of<State>().Unclaimed[1] = new() { Coins = 1_000 };
    }

    public override void AtLogin(Visit visit, JsonObject answer)
    {
        answer["msns"] = Today(visit);
        answer["mAGs"] = Prizes(visit.Player);
    }

    private static JsonObject Tell(Visit visit, Request request) => Success(("msns", Today(visit)), ("mAGs", Prizes(visit.Player)));

    private static JsonObject ClaimPrize(Visit visit, Request request)
    {
        if (!visit.Player.Of<State>().Unclaimed.Remove(request.Int("mId"), out var prize))
            return NothingToClaim();
        visit.Give(prize);
        return Success(("cBe", visit.Player.Coins), ("rGs", prize.Describe()));
    }

    private static JsonArray Prizes(Player player) =>
        [.. player.Of<State>().Unclaimed.Select(prize => new JsonObject { ["mId"] = prize.Key, ["mTe"] = 1, ["gLt"] = prize.Value.Describe() })];

    private static JsonArray Today(Visit visit) =>
    [
        new JsonObject
        {
            ["mId"] = DayNumber(visit.Now).ToString(),
            ["mTe"] = 1,
            ["mSs"] = "I",
            ["cCId"] = 1,
            ["eDIl"] = visit.Now.SecondsUntil(visit.Now.NextMidnight()),
            ["gLt"] = new Reward { Coins = 10_000, Packs = [new(Count: 1, Rarity: 4)] }.Describe(),
            ["chs"] = new JsonArray(
                Challenge(1, PlayGames, 3, "I", new() { Coins = 500 }, progress: visit.Player.IsSample ? 2 : 0),
                Challenge(2, WinGames, 2, "L", new() { Coins = 1_000 }),
                Challenge(3, EarnCoins, 5_000, "L", new() { MoreCoinsPercent = 10 }),
                Challenge(4, WinGames, 4, "L", new() { Packs = [new(Count: 1, Rarity: 2)] }),
                Challenge(5, WinInARow, 3, "L", new() { Coins = 5_000 }, "S")),
        },
    ];

    private static int DayNumber(DateTimeOffset now) => (int)(now - DateTimeOffset.UnixEpoch).TotalDays;

    private static JsonObject Challenge(int order, int kind, int count, string status, Reward reward, string mark = "", int progress = 0) => new()
    {
        ["oId"] = order,
        ["tId"] = kind,
        ["thd"] = new JsonArray(count),
        ["cSs"] = status,
        ["uCPs"] = progress,
        ["bet"] = 250,
        ["bOr"] = "N",
        ["nSLt"] = 1,
        ["cBr"] = mark,
        ["gLt"] = reward.Describe(),
    };
}
