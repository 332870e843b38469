using System.Collections;
using Engine;
using Shared = Velmora.Bits.SharedAssets.Utilities.DateUtils;

namespace common.utils;

/// <summary>
/// Countdowns, as routines for a component of the caller. They lead to a time of day, so neither a long frame nor a sleep of the machine
/// delays their end. The time 0 is still shown; the callback comes with the next change. Who stops the routine stops the callback.
/// </summary>
public static partial class DateUtils
{
    public static IEnumerator RunTimer(TimeSpan ts, Text timer, string? prefix, Action? timer_done, bool dontShowTimeIfHaveDays = false) =>
        Shared.CountDown(ts, timer, prefix, dontShowTimeIfHaveDays ? TimespanToDateNoTime : TimespanToDate, timer_done);

    public static IEnumerator RunTimer(TimeSpan ts, Text timer, Action? timer_done) => Shared.CountDown(ts, timer, "", TimespanTo48HoursDate, timer_done);

    public static IEnumerator RunTimerShort(TimeSpan ts, Text timer, string? prefix, Action? timer_done) =>
        Shared.CountDown(ts, timer, prefix, TimeSpanToDateShort, timer_done);

    public static IEnumerator RunTimer48Format(TimeSpan ts, Text timer, string? prefix = "", Action? timer_done = null) =>
        Shared.CountDown(ts, timer, prefix, TimespanTo48HoursDate, timer_done);

    public static IEnumerator RunTimer72Format(TimeSpan ts, Text timer, string? prefix = "", Action? timer_done = null) =>
        Shared.CountDown(ts, timer, prefix, TimespanTo72HoursDate, timer_done, interval: .1);

    public static IEnumerator RunTimer72FormatTill(DateTime endDateTime, Text timer, string? prefix = "", Action? timer_done = null) =>
        RunTimer72Format(endDateTime.ToUniversalTime() - Host.Current.Time.Now.UtcDateTime, timer, prefix, timer_done);

    public static IEnumerator DelayAction(TimeSpan timeSpan, Action? action) => Shared.DelayAction(timeSpan, action);
}
