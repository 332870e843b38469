using System.Text.Json.Nodes;

namespace LocalServer;

/// <summary>The hourly bonus, which pays for any first table, and the daily one: a drawn line of the pay table plus the amount of the day in a row.</summary>
public sealed class TimedBonuses : BonusSource
{
    private const long HourlyCoins = 5_000;

    private static readonly long[] dayAmounts = [1_000, 2_000, 3_000, 5_000, 7_500, 10_000];

    /// <summary>The chances are in thousandths.</summary>
    private static readonly (long Coins, int Chance)[] payTable =
        [(500, 280), (1_000, 220), (1_500, 160), (2_000, 120), (3_000, 90), (5_000, 60), (7_500, 35), (10_000, 22), (20_000, 10), (50_000, 3)];

    /// <summary>After an hour without a press the client logs in anew.</summary>
    private static readonly TimeSpan longestLook = TimeSpan.FromHours(1);

    private sealed class State
    {
        public DateTimeOffset HourlyDue;
        public DateTimeOffset DailyDue;
        public int DaysInARow;

        /// <summary>The day whose amount the client shows.</summary>
        public int ShownDay;
    }

    [Switch("The daily bonus has five days, not six. Clients learn of it at a login.")]
    public bool HasFiveDays { get; set; }

    [Switch("The daily bonus wins this line of the pay table, from 0 to 9; null draws one.")]
    public int? WinningLine
    {
        get;
        set => field = value is null || (value >= 0 && value < payTable.Length) ? value : throw new ArgumentException($"There is no line {value}: choose 0 to 9.");
    }

    private long[] DayAmounts => HasFiveDays ? dayAmounts[..^1] : dayAmounts;

    public override IEnumerable<JsonObject> Describe(Visit visit)
    {
        var now = Bonuses.NowOf(visit);
        var state = StateOf(visit, now);
        var hourly = Record(BonusType.Hourly, isEntitled: now >= state.HourlyDue, HourlyCoins);
        hourly["nSIl"] = now.SecondsUntil(state.HourlyDue);

        var daily = Record(BonusType.Daily, isEntitled: now >= state.DailyDue, [.. payTable.Select(line => line.Coins)]);
        daily["nSIl"] = now.SecondsUntil(state.DailyDue);
        daily["nSe"] = DayAmounts.Length;
        daily["nSp"] = state.ShownDay = NextDay(state, now);
        daily.Part("eCf")["cDBs"] = new JsonArray([.. DayAmounts.Select(amount => JsonValue.Create(amount))]);
        return [hourly, daily];
    }

    public override Award? TryClaim(Visit visit, BonusType type, Request request)
    {
        var now = Bonuses.NowOf(visit);
        var state = StateOf(visit, now);
        if (type == BonusType.Hourly && now >= state.HourlyDue)
        {
            state.HourlyDue = now.AddHours(1);
            return new(new() { Coins = HourlyCoins });
        }
        if (type != BonusType.Daily || now < state.DailyDue)
            return null;

        var line = WinningLine ?? DrawLine(visit.Random);
        // Whoever has the bonus open at midnight gets the amount that he sees.
        var isJustMissed = state.ShownDay > 0 && now >= EndOfRow(state) && now < EndOfRow(state) + longestLook;
        state.DaysInARow = isJustMissed ? Math.Min(state.ShownDay, DayAmounts.Length) : NextDay(state, now);
        state.DailyDue = now.NextMidnight();
        return new(new() { Coins = payTable[line].Coins + DayAmounts[state.DaysInARow - 1] }, line);
    }

    /// <summary>What was claimed while the machine's clock was ahead keeps nobody waiting for longer than usual once that is put right.</summary>
    private static State StateOf(Visit visit, DateTimeOffset now)
    {
        var state = visit.Player.Of<State>();
        state.HourlyDue = Earlier(state.HourlyDue, now.AddHours(1));
        state.DailyDue = Earlier(state.DailyDue, now.NextMidnight());
        return state;

        static DateTimeOffset Earlier(DateTimeOffset one, DateTimeOffset other) => one < other ? one : other;
    }

    private static int DrawLine(Random random)
    {
        var lot = random.Next(payTable.Sum(line => line.Chance));
        var drawn = 0;
        while (lot >= payTable[drawn].Chance)
            lot -= payTable[drawn++].Chance;
        return drawn;
    }

    private static DateTimeOffset EndOfRow(State state) => state.DailyDue.AddDays(1);

    /// <summary>A missed day starts the row anew. Whoever misses none stays on its last day.</summary>
    private int NextDay(State state, DateTimeOffset now) => now >= EndOfRow(state) ? 1 : Math.Min(state.DaysInARow + 1, DayAmounts.Length);
}
