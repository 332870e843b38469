namespace LocalServer;

/// <summary>Contests of one kind that follow each other without a gap. Times are seconds on the contests' clock.</summary>
/// <param name="Index">The last digit of its contests' ids.</param>
/// <param name="Period">From the start of one contest to the start of the next, the grace time included.</param>
/// <param name="LeadersEntries">The points of the best rival at the end, in buy-ins of the cheapest table.</param>
internal sealed record ContestSeries(int Index, string Game, int Period, int Offset, int MinBuyIn, int MaxBuyIn, double LoseFactor,
    int GuaranteedPool, int FewestRivals, int MostRivals, int LeadersEntries)
{
    /// <summary>The seconds between a contest's end and its results.</summary>
    public const int Grace = 20;

    public const double WinFactor = 2;

    private const int IdsPerRound = 10;

    public static IReadOnlyList<ContestSeries> All { get; } = [.. new[] { "G", "C", "T" }.SelectMany((game, at) => new[] { Short(2 * at, game), Daily(2 * at + 1, game) })];

    public static IEnumerable<ContestSeries> Of(string game) => All.Where(series => series.Game == game);

    /// <summary>Returns null for an id that no series has.</summary>
    public static ScheduledContest? Find(int id) => id > 0 && id % IdsPerRound < All.Count ? new(All[id % IdsPerRound], id / IdsPerRound) : null;

    /// <summary>The contest that runs, or whose results are being calculated.</summary>
    public ScheduledContest LiveAt(long time) => new(this, (int)((time - Offset) / Period));

    public int IdOf(int round) => round * IdsPerRound + Index;

    private static ContestSeries Short(int index, string game) => new(index, game, Period: 1_800, Offset: 0, MinBuyIn: 500, MaxBuyIn: 2_500, LoseFactor: 1,
        GuaranteedPool: 10_000, FewestRivals: 30, MostRivals: 60, LeadersEntries: 48);

    // It ends halfway between two short ones, because a client watches only the next end for awards.
    private static ContestSeries Daily(int index, string game) => new(index, game, Period: 86_400, Offset: 900, MinBuyIn: 5_000, MaxBuyIn: 50_000, LoseFactor: 0,
        GuaranteedPool: 250_000, FewestRivals: 120, MostRivals: 200, LeadersEntries: 120);
}

/// <summary>One contest of a series.</summary>
internal sealed record ScheduledContest(ContestSeries Series, int Round)
{
    public int Id => Series.IdOf(Round);

    public long Start => (long)Round * Series.Period + Series.Offset;

    public long End => ResultsAt - ContestSeries.Grace;

    public long ResultsAt => Start + Series.Period;

    public ScheduledContest Next => this with { Round = Round + 1 };

    public ScheduledContest Previous => this with { Round = Round - 1 };
}
