/*
 * Converts between dates, timestamps and display texts, for the most part by passing the call on
 * to the shared DateUtils. The methods that write their own text pick it by the first matching arm
 * of a switch, so the order of the arms matters. Several TimeSpan formatters also serve the
 * countdown routines of this class as delegates, which call them for the text to show; a change to
 * their wording or signature therefore reaches running timers too. The class holds no state.
 */
using Velmora.Bits.SharedAssets;
using Shared = Velmora.Bits.SharedAssets.Utilities.DateUtils;

namespace common.utils;

/// <summary>The device's clock, texts of times and durations, and countdowns. What the framework does alike is written there.</summary>
public static partial class DateUtils
{
    /// <inheritdoc cref="Shared.DateToUnixTimestamp"/>
    public static long DateToUnixTimestamp(DateTime dateTime) => Shared.DateToUnixTimestamp(dateTime);

    /// <inheritdoc cref="Shared.TotalSeconds(long)"/>
    public static long TotalSeconds(long unixTimeStamp) => Shared.TotalSeconds(unixTimeStamp);

    /// <inheritdoc cref="Shared.TotalSeconds(long)"/>
    public static long TotalSeconds(DateTime timeStamp) => Shared.TotalSeconds(timeStamp);

    public static long UnixTimestamp() => Shared.UnixTimestamp();

    public static DateTime UnixTimestampToDate(long unixTimestamp) => Shared.UnixTimestampToDate(unixTimestamp);

    /// <inheritdoc cref="Shared.JavaTimestamp"/>
    public static long JavaTimestamp() => Shared.JavaTimestamp();

    public static long GetUserTimeStampViaDaysFromReg(int daysFromReg) => Shared.GetUserTimeStampViaDaysFromReg(daysFromReg, line => LoggerController.Write(line));

    public static string ShowNowLongDate() => Shared.ShowNowLongDate();

    public static string ShowNowTime() => Shared.ShowNowTime();

    public static string TimespanToDateMission(TimeSpan ts) => Shared.TimespanToDateMission(ts);

    public static string TimespanToDate_Short(TimeSpan ts) => Shared.TimespanToDate_Short(ts);

    public static string TimespanToDate(TimeSpan ts) => Shared.TimespanToDate(ts);

    /// <summary>
    /// Drops what goes beyond whole days, so 47 hours still give "1 Day". Anything shorter than a
    /// day is written by the shared digits format.
    /// </summary>
    public static string TimespanToDateNoTime(TimeSpan ts) => ts.Days switch
    {
        < 1 => Shared.Digits(ts.Hours, ts),
        1 => "1 Day",
        _ => $"{ts.Days} Days ",
    };

    /// <summary>
    /// Fits spans under an hour: the hours are not written, so 1 hour, 5 minutes and 9 seconds give
    /// "05:09".
    /// </summary>
    public static string TimeSpanToDateShort(TimeSpan ts) => $"{ts.Minutes:00}:{ts.Seconds:00}";

    public static string TimespanTo48HoursDate(TimeSpan ts) => FormatUtilsExtension.TimespanToDays(ts, 2);

    public static string TimespanTo72HoursDate(TimeSpan ts) => FormatUtilsExtension.TimespanToDays(ts, 3);

    public static string ConvertSecondsToDate(int seconds) => Shared.ConvertSecondsToDate(seconds);

    /// <summary>
    /// From one day on, the text rounds to days: 86,400 seconds give "1 Day", while 129,600 (a day
    /// and 12 hours) miss the second arm and give "2 Days". From two days on, the shared rounding
    /// decides.
    /// </summary>
    public static string ConvertSecondsToDateOrDays(int seconds)
    {
        var ts = TimeSpan.FromSeconds(seconds);
        return ts switch
        {
            { Days: 0 } => Shared.Digits((int)ts.TotalHours, ts),
            { Days: 1, Hours: < 12 } => "1 Day",
            { Days: < 2 } => $"{ts.Days + 1} Days",
            _ => $"{Shared.RoundedDays(ts)} Days",
        };
    }

    /// <inheritdoc cref="Shared.FormatDuration"/>
    public static string FormatDuration(int duration_sec) => Shared.FormatDuration(duration_sec);

    /// <summary>
    /// The largest unit that is reached at least once is chosen before rounding, so 3,599 seconds
    /// stay in minutes and give "60 min". Days and hours keep one decimal: 5,400 seconds give "1.5
    /// hrs".
    /// </summary>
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
}
