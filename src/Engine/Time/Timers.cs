/*
 * Calls actions once their due time is reached on a chosen clock, once or repeatedly. Make fixes
 * the due time and lists the timer, Step finds what is due, and Fire sets the next due time or
 * ends the timer before it runs the action. Cancelling only clears a flag and Step alone removes
 * entries, so an action can add and cancel timers while the list is walked.
 */
namespace Engine;

/// <summary>A delayed or repeated call.</summary>
public sealed class Timer
{
    internal Timer(Component owner, string? name, Action action, double due, double interval, Clock clock, long since)
    {
        (Owner, Name, Action, Due, Interval, Clock, Since) = (owner, name, action, due, interval, clock, since);
    }

    internal Component Owner { get; }
    internal string? Name { get; }
    internal Action Action { get; }
    internal double Due { get; set; }
    internal double Interval { get; }
    internal Clock Clock { get; }
    internal long Since { get; }

    public bool IsPending { get; internal set; } = true;

    public void Cancel() => IsPending = false;
}

internal sealed class Timers(Host host)
{
    private readonly List<Timer> timers = [];

    public int Count => timers.Count(timer => timer.IsPending && timer.Owner.IsAlive());

    public Timer Delay(Component owner, double seconds, Action action, Clock clock)
    {
        var timer = Make(owner, null, action, seconds, 0, clock);
        // Runs inside this call; Fire has then ended the timer, so Step won't call it again. For a
        // dead owner Make has cancelled it and nothing runs.
        if (seconds <= 0 && timer.IsPending)
            Fire(timer);
        return timer;
    }

    public Timer Repeat(Component owner, double first, double interval, Action action, Clock clock)
    {
        if (interval <= 0)
            throw new ArgumentOutOfRangeException(nameof(interval), interval, "A repeated call needs an interval above 0.");
        return Make(owner, null, action, first, interval, clock);
    }

    /// <summary>
    /// An interval of 0 or less means a single call. Unlike in Delay, a delay of 0 still waits for
    /// the next step.
    /// </summary>
    public Timer Call(Component owner, Action action, string name, double delay, double interval) =>
        Make(owner, name, action, delay, Math.Max(0, interval), Clock.Game);

    /// <summary>
    /// Null matches the unnamed timers of Delay and Repeat too; a given name leaves them alone.
    /// </summary>
    public void Cancel(Component owner, string? name)
    {
        foreach (var timer in timers)
        {
            if (timer.Owner == owner && (name == null || timer.Name == name))
                timer.Cancel();
        }
    }

    public void Step()
    {
        // Timers that actions add in this pass lie beyond the count and wait for a later step.
        var count = timers.Count;
        for (var i = 0; i < count; i++)
        {
            var timer = timers[i];
            // After a long step a repeated call comes as often as its time passed.
            while (timer.IsPending && timer.Owner.IsAlive() && timer.Since < host.Time.Step && timer.Due <= host.Time.Of(timer.Clock))
                Fire(timer);
        }
        timers.RemoveAll(static timer => !timer.IsPending || !timer.Owner.IsAlive());
    }

    private Timer Make(Component owner, string? name, Action action, double delay, double interval, Clock clock)
    {
        var timer = new Timer(owner, name, action, host.Time.Of(clock) + delay - Time.Slack, interval, clock, host.Time.Step);
        if (owner.IsAlive())
            timers.Add(timer);
        else
            timer.Cancel();
        return timer;
    }

    private void Fire(Timer timer)
    {
        // Counted from the last due time, not from now, so lateness doesn't add up: due at 10 with
        // an interval of .5, a step that reaches 11.2 calls three times and leaves 11.5.
        if (timer.Interval > 0)
            timer.Due += timer.Interval;
        else
            timer.Cancel();
        host.Guard(timer.Action, timer.Owner, timer.Name ?? "a delayed call");
    }
}
