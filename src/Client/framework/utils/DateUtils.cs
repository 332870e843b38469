using System.Collections;
using Engine;

namespace Velmora.Bits.SharedAssets.Utilities;

/// <summary>The device's clock, texts of times and durations, and countdowns. The game's class of this name builds on it, but rounds days differently.</summary>
public static class DateUtils
{
    private const int SecondsOfDay = 86_400;

    /// <summary>Sums of steps fall short of round numbers by a rounding error.</summary>
    private const double Slack = 1e-6;

    private static DateTimeOffset Now => Host.Current.Time.Now;

    /// <summary>Takes the date as it stands: a local one counts as if it was UTC.</summary>
    public static long DateToUnixTimestamp(DateTime dateTime) => (long)(dateTime - DateTime.UnixEpoch).TotalSeconds;

    /// <summary>From now on; negative once the time has passed.</summary>
    public static long TotalSeconds(long unixTimeStamp) => unixTimeStamp - UnixTimestamp();

    /// <inheritdoc cref="TotalSeconds(long)"/>
    public static long TotalSeconds(DateTime timeStamp) => (long)(timeStamp.ToUniversalTime() - Now.UtcDateTime).TotalSeconds;

    public static long UnixTimestamp() => Now.ToUnixTimeSeconds();

    /// <summary>In local time.</summary>
    public static DateTime UnixTimestampToDate(long unixTimestamp) => DateTimeOffset.FromUnixTimeSeconds(unixTimestamp).LocalDateTime;

    /// <summary>Unix time in milliseconds.</summary>
    public static long JavaTimestamp() => Now.ToUnixTimeMilliseconds();

    public static long GetUserTimeStampViaDaysFromReg(int daysFromReg) => GetUserTimeStampViaDaysFromReg(daysFromReg, Host.Current.Log.Info);

    public static string ShowNowLongDate() => $"{Now.UtcDateTime:yyyy-MM-dd HH:mm:ss.fff}";

    public static string ShowNowTime() => $"{Now.UtcDateTime:HH:mm:ss.fff}";

    public static string TimespanToDateMission(TimeSpan ts) => ts.Days < 1 ? Digits(ts.Hours, ts) : $"{ts.Days}D {Digits(ts.Hours, ts)}";

    public static string TimespanToDate_Short(TimeSpan ts) => TimespanToDateMission(ts);

    public static string TimespanToDate(TimeSpan ts) => ts.Days switch
    {
        < 1 => Digits(ts.Hours, ts),
        1 => $"1Day {Digits(ts.Hours, ts)}",
        _ => $"{ts.Days}Days {Digits(ts.Hours, ts)}",
    };

    /// <summary>Hours up to two days; beyond that whole days, rounded down.</summary>
    public static string TimespanTo48HoursDate(TimeSpan ts) => ts.TotalDays <= 2 ? FlooredHours(ts) : $"{ts.Days} Days";

    /// <summary>Hours up to the cut-off; beyond that whole days, rounded up.</summary>
    public static string TimespanToHoursDate(TimeSpan ts, int daysCutoff = 3) =>
        ts.TotalDays <= daysCutoff ? FlooredHours(ts) : $"{MathF.Ceiling((float)ts.TotalDays)} Days";

    public static string ConvertSecondsToDate(int seconds)
    {
        var ts = TimeSpan.FromSeconds(seconds);
        return Digits((int)ts.TotalHours, ts);
    }

    public static string ConvertSecondsToDateOrDays(int seconds) => (seconds / SecondsOfDay) switch
    {
        >= 2 and var days => $"{days} Days",
        1 => "1 Day",
        _ => ConvertSecondsToDate(seconds),
    };

    /// <summary>In the largest unit that fits, rounded to a whole number.</summary>
    public static string FormatDuration(int duration_sec)
    {
        var ts = TimeSpan.FromSeconds(duration_sec + 1L);
        return ts switch
        {
            { Days: >= 1 } => $"{MathF.Round((float)ts.TotalDays)}d",
            { Hours: < 1 } => $"{MathF.Round((float)ts.TotalMinutes)}m",
            _ => $"{MathF.Round((float)ts.TotalHours)}h",
        };
    }

    /// <inheritdoc cref="CountDown"/>
    public static IEnumerator RunTimer(TimeSpan ts, Text timer, string? prefix, Action? timer_done) => CountDown(ts, timer, prefix, TimespanToDate, timer_done);

    /// <inheritdoc cref="CountDown"/>
    public static IEnumerator RunTimer48Format(TimeSpan ts, Text timer, string? prefix = "", Action? timer_done = null) =>
        CountDown(ts, timer, prefix, TimespanTo48HoursDate, timer_done);

    public static IEnumerator DelayAction(TimeSpan timeSpan, Action? action)
    {
        yield return Wait.Seconds(timeSpan.TotalSeconds, Clock.Wall);
        action?.Invoke();
    }

    /// <summary>
    /// A countdown, as a routine for a component of the caller. It leads to a fixed time of day, so neither a long frame nor a sleep of the machine
    /// delays it. The time 0 is still shown and the callback comes with the next change. Stopping the routine stops the callback.
    /// </summary>
    internal static IEnumerator CountDown(TimeSpan ts, Text timer, string? prefix, Func<TimeSpan, string> format, Action? done, double interval = 1)
    {
        var time = Host.Current.Time;
        var start = time.Of(Clock.Wall);
        var passed = 0.0;
        while (ts - TimeSpan.FromSeconds(passed) is var left && left >= TimeSpan.Zero)
        {
            timer.Content = prefix + format(left);
            yield return Wait.Seconds(start + passed + interval - time.Of(Clock.Wall), Clock.Wall);
            // Measured time is always a little late and would skip a number now and then: whole intervals don't.
            passed = Math.Floor((time.Of(Clock.Wall) - start) / interval + Slack) * interval;
        }
        done?.Invoke();
    }

    internal static long GetUserTimeStampViaDaysFromReg(int daysFromReg, Action<string> log)
    {
        var time = UnixTimestamp() - (long)daysFromReg * SecondsOfDay;
        log("User Time Stamp = " + time);
        return time;
    }

    internal static int RoundedDays(TimeSpan ts) => ts.Hours < 12 ? ts.Days : ts.Days + 1;

    internal static string Digits(int hours, TimeSpan ts) => $"{hours:00}:{ts.Minutes:00}:{ts.Seconds:00}";

    private static string FlooredHours(TimeSpan ts) => Digits((int)Math.Floor(ts.TotalHours), ts);
}
