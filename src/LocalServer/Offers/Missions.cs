using System.Text.Json.Nodes;

namespace LocalServer;

/// <summary>The mission of the day: five challenges, the last one a super challenge.</summary>
public static class Missions
{
    // What to do, by the client's numbers.
    private const int PlayGames = 1;
    private const int WinGames = 2;
    private const int EarnCoins = 4;
    private const int WinInARow = 3;

    public static JsonArray Today(DateTimeOffset now) =>
    [
        new JsonObject
        {
            ["mId"] = DayNumber(now).ToString(),
            ["mTe"] = 1,
            ["mSs"] = "I",
            ["cCId"] = 1,
            ["eDIl"] = SecondsOfDayLeft(now),
            ["gLt"] = Goods.List(Goods.Coins(10_000), Goods.Packs(1, 4)),
            ["chs"] = new JsonArray(
                Challenge(1, PlayGames, 3, "I", Goods.Coins(500)),
                Challenge(2, WinGames, 2, "L", Goods.Coins(1_000)),
                Challenge(3, EarnCoins, 5_000, "L", Goods.MoreCoins(10)),
                Challenge(4, WinGames, 4, "L", Goods.Packs(1, 2)),
                Challenge(5, WinInARow, 3, "L", Goods.Coins(5_000), "S")),
        },
    ];

    public static int SecondsOfDayLeft(DateTimeOffset now) => (int)(TimeSpan.FromDays(1) - now.UtcDateTime.TimeOfDay).TotalSeconds;

    private static int DayNumber(DateTimeOffset now) => (int)(now - DateTimeOffset.UnixEpoch).TotalDays;

    private static JsonObject Challenge(int order, int kind, int count, string status, JsonObject reward, string mark = "") => new()
    {
        ["oId"] = order,
        ["tId"] = kind,
        ["thd"] = new JsonArray(count),
        ["cSs"] = status,
        ["bet"] = 250,
        ["bOr"] = "N",
        ["nSLt"] = 1,
        ["cBr"] = mark,
        ["gLt"] = Goods.List(reward),
    };
}
