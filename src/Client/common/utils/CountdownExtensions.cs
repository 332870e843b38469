using Engine;

namespace common.utils;

/// <summary>Countdowns that go on while their view is hidden, which the routines of <see cref="DateUtils"/> don't.</summary>
public static class CountdownExtensions
{
    private const double SecondsBetweenLooks = .1;

    /// <summary>Counts down to a time of day.</summary>
    /// <param name="end">In UTC.</param>
    /// <param name="show">Gets the time that is left: at once, then ten times a second, and 0 at the end.</param>
    /// <param name="ended">Runs once, and never within this call.</param>
    public static Engine.Timer CountDown(this Component owner, DateTime end, Action<TimeSpan> show, Action ended)
    {
        Engine.Timer? ticks = null;
        Show();
        ticks = owner.Repeat(SecondsBetweenLooks, SecondsBetweenLooks, () =>
        {
            if (Show() > TimeSpan.Zero)
                return;
            ticks!.Cancel();
            ended();
        }, Clock.Real);
        return ticks;

        TimeSpan Show()
        {
            var left = TimeSpan.FromTicks(Math.Max(0, (end - owner.Host.Time.Now.UtcDateTime).Ticks));
            show(left);
            return left;
        }
    }

    /// <summary>Writes the hours, minutes and seconds that are left.</summary>
    /// <inheritdoc cref="CountDown(Component, DateTime, Action{TimeSpan}, Action)"/>
    public static Engine.Timer CountDown(this Component owner, Text text, DateTime end, Action ended) =>
        owner.CountDown(end, left => text.Content = $@"{left:hh\:mm\:ss}", ended);
}
