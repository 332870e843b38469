using System.Collections;
using Engine;

namespace common.utils;

/// <summary>
/// Countdowns, as routines for a component of the caller. They follow real time, so a pause or a long frame doesn't
/// delay their end. The time 0 is still shown; the callback comes with the next change. Who stops the routine stops the callback.
/// </summary>
public static partial class DateUtils
{
    /// <summary>Sums of steps fall short of round numbers by a rounding error.</summary>
    private const double Slack = 1e-6;

    public static IEnumerator RunTimer(TimeSpan ts, Text timer, string? prefix, Action? timer_done, bool dontShowTimeIfHaveDays = false) =>
        CountDown(ts, timer, prefix, dontShowTimeIfHaveDays ? TimespanToDateNoTime : TimespanToDate, timer_done);

    public static IEnumerator RunTimer(TimeSpan ts, Text timer, Action? timer_done) => CountDown(ts, timer, "", TimespanTo48HoursDate, timer_done);

    public static IEnumerator RunTimerShort(TimeSpan ts, Text timer, string? prefix, Action? timer_done) =>
        CountDown(ts, timer, prefix, TimeSpanToDateShort, timer_done);

    public static IEnumerator RunTimer48Format(TimeSpan ts, Text timer, string? prefix = "", Action? timer_done = null) =>
        CountDown(ts, timer, prefix, TimespanTo48HoursDate, timer_done);

    public static IEnumerator RunTimer72Format(TimeSpan ts, Text timer, string? prefix = "", Action? timer_done = null) =>
        CountDown(ts, timer, prefix, TimespanTo72HoursDate, timer_done, interval: .1);

    /// <param name="endDateTime">In local time.</param>
    public static IEnumerator RunTimer72FormatTill(DateTime endDateTime, Text timer, string? prefix = "", Action? timer_done = null) =>
        RunTimer72Format(endDateTime - Now.LocalDateTime, timer, prefix, timer_done);

    public static IEnumerator DelayAction(TimeSpan timeSpan, Action? action)
    {
        yield return Wait.Seconds(timeSpan.TotalSeconds, Clock.Real);
        action?.Invoke();
    }

    private static IEnumerator CountDown(TimeSpan ts, Text timer, string? prefix, Func<TimeSpan, string> format, Action? done, double interval = 1)
    {
        var time = Host.Current.Time;
        var start = time.Real;
        // Measured time is always a little late and would skip a number now and then: whole intervals don't.
        for (var passed = 0.0; ts - TimeSpan.FromSeconds(passed) is var left && left >= TimeSpan.Zero; passed = Math.Floor((time.Real - start) / interval + Slack) * interval)
        {
            timer.Content = prefix + format(left);
            yield return Wait.Seconds(start + passed + interval - time.Real, Clock.Real);
        }
        done?.Invoke();
    }
}
