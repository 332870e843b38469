namespace LocalServer;

/// <summary>
/// A week's mini-game, which follows from the clock alone. A supper of the usual kind has ten stages and costs a ticket; one of the
/// lobby's kind has six, is free, and comes again after a rest.
/// </summary>
public sealed record MiniGamePlan(int Week, bool IsOfLobby, DateTimeOffset Begins, DateTimeOffset Ends)
{
    private const int BeginsAtUtcHour = 8;

    private static readonly DateTimeOffset firstMonday = new(2020, 1, 6, BeginsAtUtcHour, 0, 0, TimeSpan.Zero);
    private static readonly TimeSpan week = TimeSpan.FromDays(7);

    /// <summary>A plan of another kind is another plan, even in the same week.</summary>
    public int Id => 2 * Week + (IsOfLobby ? 1 : 0);

    /// <summary>The client's letter for the kind.</summary>
    public string Type => IsOfLobby ? "L" : "T";

    public int Stages => IsOfLobby ? 6 : 10;

    /// <summary>They hide no bomb.</summary>
    public int[] SafeStages => IsOfLobby ? [1, 4] : [1, 5];

    /// <summary>They pay double.</summary>
    public int[] SuperStages => IsOfLobby ? [] : [8];

    public static MiniGamePlan At(DateTimeOffset now, bool isOfLobby)
    {
        var number = (int)Math.Floor((now - firstMonday) / week);
        var begins = firstMonday + number * week;
        return new(number, isOfLobby, begins, begins + week);
    }
}
