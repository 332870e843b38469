using Engine;

namespace common.utils;

/// <summary>The device's clock, texts of times and durations, and countdowns.</summary>
public static partial class DateUtils
{
    private const int SecondsOfDay = 86_400;

    private static DateTimeOffset Now => Host.Current.Time.Now;

    /// <summary>Takes the date as it stands: a local one counts as if it was UTC.</summary>
    public static long DateToUnixTimestamp(DateTime dateTime) => (long)(dateTime - DateTime.UnixEpoch).TotalSeconds;

    /// <summary>From now on; negative once the time has passed.</summary>
    public static long TotalSeconds(long unixTimeStamp) => unixTimeStamp - UnixTimestamp();

    /// <inheritdoc cref="TotalSeconds(long)"/>
    public static long TotalSeconds(DateTime timeStamp) => (long)(timeStamp - Now.LocalDateTime).TotalSeconds;

    public static long UnixTimestamp() => Now.ToUnixTimeSeconds();

    public static DateTime UnixTimestampToDate(long unixTimestamp) => DateTimeOffset.FromUnixTimeSeconds(unixTimestamp).LocalDateTime;

    /// <summary>In milliseconds.</summary>
    public static long JavaTimestamp() => Now.ToUnixTimeMilliseconds();

    public static long GetUserTimeStampViaDaysFromReg(int daysFromReg)
    {
        var time = UnixTimestamp() - (long)daysFromReg * SecondsOfDay;
        LoggerController.Write("User Time Stamp = " + time);
        return time;
    }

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

    public static string TimespanToDateNoTime(TimeSpan ts) => ts.Days switch
    {
        < 1 => Digits(ts.Hours, ts),
        1 => "1 Day",
        _ => $"{ts.Days} Days ",
    };

    public static string TimeSpanToDateShort(TimeSpan ts) => $"{ts.Minutes:00}:{ts.Seconds:00}";

    public static string TimespanTo48HoursDate(TimeSpan ts) => HoursOrDays(ts, 2);

    public static string TimespanTo72HoursDate(TimeSpan ts) => HoursOrDays(ts, 3);

    public static string ConvertSecondsToDate(int seconds)
    {
        var ts = TimeSpan.FromSeconds(seconds);
        return Digits((int)ts.TotalHours, ts);
    }

    public static string ConvertSecondsToDateOrDays(int seconds)
    {
        var ts = TimeSpan.FromSeconds(seconds);
        return ts switch
        {
            { Days: 0 } => Digits((int)ts.TotalHours, ts),
            { Days: 1, Hours: < 12 } => "1 Day",
            { Days: < 2 } => $"{ts.Days + 1} Days",
            _ => $"{RoundedDays(ts)} Days",
        };
    }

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

    public static string FormatDurationLong(int duration_sec)
    {
        var ts = TimeSpan.FromSeconds(duration_sec);
        return ts switch
        {
            { Days: >= 1 } => $"{MathF.Round((float)ts.TotalDays, 1)} {(ts.TotalDays > 1 ? "days" : "day")}",
            { Hours: >= 1 } => $"{MathF.Round((float)ts.TotalHours, 1)} {(ts.TotalHours > 1 ? "hrs" : "hr")}",
            _ => $"{Math.Round(ts.TotalMinutes)} min",
        };
    }

    private static string HoursOrDays(TimeSpan ts, int longestInHours) =>
        ts.TotalDays <= longestInHours ? Digits((int)ts.TotalHours, ts) : $"{RoundedDays(ts)} Days";

    private static int RoundedDays(TimeSpan ts) => ts.Hours < 12 ? ts.Days : ts.Days + 1;

    private static string Digits(int hours, TimeSpan ts) => $"{hours:00}:{ts.Minutes:00}:{ts.Seconds:00}";
}
