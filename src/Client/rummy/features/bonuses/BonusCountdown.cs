using Engine;

namespace rummy.views;

/// <summary>Counts down to the time at which a bonus is due, on real time. It ends with its owner.</summary>
internal sealed class BonusCountdown
{
    private const double SecondsBetweenLooks = .1;

    private readonly Engine.Timer ticks;

    /// <param name="show">Gets the time that is left: at once, and then ten times a second.</param>
    /// <param name="due">Runs once, and never within this call.</param>
    public BonusCountdown(Component owner, DateTime dueTime, Action<TimeSpan> show, Action due)
    {
        var time = owner.Host.Time;
        var end = time.Real + (dueTime - time.Now.LocalDateTime).TotalSeconds;
        ticks = owner.Repeat(SecondsBetweenLooks, SecondsBetweenLooks, Tick, Clock.Real);
        show(TimeSpan.FromSeconds(Math.Max(0, end - time.Real)));

        void Tick()
        {
            if (time.Real < end)
            {
                show(TimeSpan.FromSeconds(end - time.Real));
                return;
            }
            Stop();
            due();
        }
    }

    public void Stop() => ticks.Cancel();
}
