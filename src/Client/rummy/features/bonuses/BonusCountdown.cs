using Engine;

namespace rummy.views;

/// <summary>Counts down to the time of day at which a bonus is due. It ends with its owner.</summary>
internal sealed class BonusCountdown
{
    private const double SecondsBetweenLooks = .1;

    private readonly Engine.Timer ticks;

    /// <param name="show">Gets the time that is left: at once, and then ten times a second.</param>
    /// <param name="due">Runs once, and never within this call.</param>
    public BonusCountdown(Component owner, DateTime dueTime, Action<TimeSpan> show, Action due)
    {
        ticks = owner.Repeat(SecondsBetweenLooks, SecondsBetweenLooks, Tick, Clock.Real);
        show(Left());

        TimeSpan Left() => TimeSpan.FromTicks(Math.Max(0, (dueTime - owner.Host.Time.Now.UtcDateTime).Ticks));

        void Tick()
        {
            if (Left() is var left && left > TimeSpan.Zero)
            {
                show(left);
                return;
            }
            Stop();
            due();
        }
    }

    public void Stop() => ticks.Cancel();
}
