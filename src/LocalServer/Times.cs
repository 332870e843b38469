namespace LocalServer;

public static class Times
{
    /// <summary>Rounded up, so that a client's countdown never ends early; 0 for a time that has passed.</summary>
    public static long SecondsUntil(this DateTimeOffset now, DateTimeOffset then) => Math.Max(0, (long)Math.Ceiling((then - now).TotalSeconds));

    /// <summary>
    /// The same for what never lasts longer than this. A time that lies further ahead was set while the machine's clock was wrong, and counts as passed.
    /// </summary>
    public static long SecondsUntil(this DateTimeOffset now, DateTimeOffset then, TimeSpan atMost) => then - now <= atMost ? now.SecondsUntil(then) : 0;

    /// <summary>The end of the day in UTC.</summary>
    public static DateTimeOffset NextMidnight(this DateTimeOffset now) => new(now.UtcDateTime.Date.AddDays(1), TimeSpan.Zero);
}
