namespace LocalServer;

public static class Times
{
    /// <summary>Rounded up, so that a client's countdown never ends early; 0 for a time that has passed.</summary>
    public static long SecondsUntil(this DateTimeOffset now, DateTimeOffset then) => Math.Max(0, (long)Math.Ceiling((then - now).TotalSeconds));

    /// <summary>The end of the day in UTC.</summary>
    public static DateTimeOffset NextMidnight(this DateTimeOffset now) => new(now.UtcDateTime.Date.AddDays(1), TimeSpan.Zero);
}
