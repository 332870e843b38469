namespace Engine;

/// <summary>What a routine yields or a task awaits. One wait can serve several waiters; none ends in the step in which it began.</summary>
public abstract class Wait
{
    /// <summary>The next step; yielding null does the same.</summary>
    public static Wait Step { get; } = new NextStep();

    /// <summary>The end of this step, after drawing.</summary>
    public static Wait EndOfStep { get; } = new StepEnd();

    public static Wait Seconds(double seconds, Clock clock = Clock.Game) => new Span(seconds, clock);

    public static Wait Until(Func<bool> condition) => new Condition(condition);

    public static Wait While(Func<bool> condition) => new Condition(() => !condition());

    /// <summary>Completes on the main thread when the task has ended in any way; its waiter looks at the result.</summary>
    public static Wait For(Task task) => new Condition(() => task.IsCompleted);

    /// <summary>Called once when a waiter begins; the answer is handed back to <see cref="IsOver"/>.</summary>
    internal virtual double Begin(Time time) => 0;

    internal abstract bool IsOver(Time time, double begin);

    private sealed class NextStep : Wait
    {
        internal override bool IsOver(Time time, double begin) => true;
    }

    internal sealed class StepEnd : Wait
    {
        internal override bool IsOver(Time time, double begin) => true;
    }

    private sealed class Span(double seconds, Clock clock) : Wait
    {
        internal override double Begin(Time time) => time.Of(clock) + seconds - Time.Slack;

        internal override bool IsOver(Time time, double begin) => time.Of(clock) >= begin;
    }

    private sealed class Condition(Func<bool> test) : Wait
    {
        internal override bool IsOver(Time time, double begin) => test();
    }
}
