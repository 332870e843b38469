using System.Text.Json.Nodes;

namespace LocalServer;

/// <summary>The hourly bonus, which pays for any first table, and the daily one: a drawn line of the pay table plus the amount of the day in a row.</summary>
public sealed class TimedBonuses : BonusSource
{
    private const long HourlyCoins = 5_000;
    private const int ClaimsKept = 7;

    private static readonly long[] dayAmounts = [1_000, 2_000, 3_000, 5_000, 7_500, 10_000];

    /// <summary>The chances are in thousandths.</summary>
    private static readonly (long Coins, int Chance)[] payTable =
        [(500, 280), (1_000, 220), (1_500, 160), (2_000, 120), (3_000, 90), (5_000, 60), (7_500, 35), (10_000, 22), (20_000, 10), (50_000, 3)];

    private static readonly TimeSpan hour = TimeSpan.FromHours(1);

    /// <summary>After an hour without a press the client logs in anew.</summary>
    private static readonly TimeSpan longestLook = hour;

    private sealed class State
    {
        public DateTimeOffset HourlyDue;

        /// <summary>
        /// The last daily bonuses. One that is claimed with a wrong clock is that of another date: it doesn't end the row, and no start brings a date's
        /// bonus again.
        /// </summary>
        public List<DailyClaim> Claims = [];

        /// <summary>The end of the day of the last claim, in older files. It goes over to <see cref="Claims"/>.</summary>
        public DateTimeOffset DailyDue;

        /// <summary>Which day in a row that claim was.</summary>
        public int DaysInARow;

        /// <summary>The day whose amount the client shows.</summary>
        public int ShownDay;
    }

    private sealed record DailyClaim(DateOnly Date, int DayInARow);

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
        var state = StateOf(visit);
        var hourlyWait = now.SecondsUntil(state.HourlyDue);
        var hourly = Record(BonusType.Hourly, isEntitled: hourlyWait == 0, HourlyCoins);
        hourly["nSIl"] = hourlyWait;

        var isClaimed = Find(state, DateOf(now)) != null;
        var daily = Record(BonusType.Daily, isEntitled: !isClaimed, [.. payTable.Select(line => line.Coins)]);
        daily["nSIl"] = isClaimed ? now.SecondsUntil(now.NextMidnight()) : 0;
        daily["nSe"] = DayAmounts.Length;
        daily["nSp"] = state.ShownDay = NextDay(state, now);
        daily.Part("eCf")["cDBs"] = new JsonArray([.. DayAmounts.Select(amount => JsonValue.Create(amount))]);
        return [hourly, daily];
    }

    public override Award? TryClaim(Visit visit, BonusType type, Request request)
    {
        var now = Bonuses.NowOf(visit);
        var state = StateOf(visit);
        if (type == BonusType.Hourly && now >= state.HourlyDue)
        {
            state.HourlyDue = now + hour;
            return new(new() { Coins = HourlyCoins });
        }
        if (type != BonusType.Daily || Find(state, DateOf(now)) != null)
            return null;

        var line = WinningLine ?? DrawLine(visit.Random);
        // Whoever has the bonus open at midnight gets the amount that he sees.
        var dayInARow = NextDay(state, now - longestLook) == state.ShownDay ? state.ShownDay : NextDay(state, now);
        state.Claims = [.. state.Claims.Append(new(DateOf(now), dayInARow)).TakeLast(ClaimsKept)];
        return new(new() { Coins = payTable[line].Coins + DayAmounts[dayInARow - 1] }, line);
    }

    private static State StateOf(Visit visit)
    {
        var state = visit.Player.Of<State>();
        // If the machine's clock has been set back since the claim, the wait is an hour from now, and no longer.
        var latestDue = Bonuses.NowOf(visit) + hour;
        if (state.HourlyDue > latestDue)
            state.HourlyDue = latestDue;
        if (state.DaysInARow > 0)
            state.Claims.Add(new(DateOf(state.DailyDue).AddDays(-1), state.DaysInARow));
        state.DaysInARow = 0;
        state.DailyDue = default;
        return state;
    }

    private static int DrawLine(Random random)
    {
        var lot = random.Next(payTable.Sum(line => line.Chance));
        var drawn = 0;
        while (lot >= payTable[drawn].Chance)
            lot -= payTable[drawn++].Chance;
        return drawn;
    }

    private static DateOnly DateOf(DateTimeOffset time) => DateOnly.FromDateTime(time.UtcDateTime);

    private static DailyClaim? Find(State state, DateOnly date) => state.Claims.Find(claim => claim.Date == date);

    /// <summary>A missed day starts the row anew. Whoever misses none stays on its last day.</summary>
    private int NextDay(State state, DateTimeOffset now)
    {
        var today = DateOf(now);
        var last = Find(state, today) ?? Find(state, today.AddDays(-1));
        return Math.Min((last?.DayInARow ?? 0) + 1, DayAmounts.Length);
    }
}
