using System.Collections;

namespace Engine;

/// <summary>
/// A piece of game that goes on over several steps. It yields a <see cref="Wait"/>, null for the next step, or another
/// enumerator that runs first. Routines can wait for one another.
/// </summary>
public sealed class Routine : Wait
{
    private readonly Stack<IEnumerator> calls = new();
    private Wait? waiting;
    private double begin;
    private long since;
    private bool isInside;

    internal Routine(Component owner, IEnumerator body)
    {
        Owner = owner;
        calls.Push(body);
    }

    public Component Owner { get; }

    public bool IsRunning { get; internal set; } = true;

    /// <summary>True when it came to its end, false while it runs and when it was stopped or failed.</summary>
    public bool HasFinished { get; private set; }

    internal bool WaitsForEndOfStep => waiting is StepEnd;

    public void Stop()
    {
        if (!IsRunning)
            return;
        IsRunning = false;
        // An enumerator that is running right now can't be disposed; it ends at its next yield.
        if (!isInside)
            Release();
    }

    internal override bool IsOver(Time time, double begin) => !IsRunning;

    /// <summary>True when the wait that it yielded is over.</summary>
    internal bool IsDue(Time time) => (since < time.Step || waiting is Routine) && (waiting == null || waiting.IsOver(time, begin));

    internal void Advance(Host host)
    {
        isInside = true;
        using var piece = host.Frames?.Begin(Owner, "a routine");
        try
        {
            while (IsRunning)
            {
                if (!calls.Peek().MoveNext())
                {
                    (calls.Pop() as IDisposable)?.Dispose();
                    if (calls.Count > 0)
                        continue;
                    IsRunning = false;
                    HasFinished = true;
                    return;
                }
                if (calls.Peek().Current is IEnumerator inner)
                {
                    calls.Push(inner);
                    continue;
                }
                Rest(host.Time, calls.Peek().Current);
                return;
            }
        }
        catch (Exception e)
        {
            IsRunning = false;
            host.Report(e, Owner, "a routine");
        }
        finally
        {
            isInside = false;
            if (!IsRunning)
                Release();
        }
    }

    private void Rest(Time time, object? on)
    {
        waiting = on switch
        {
            null => null,
            Wait wait => wait,
            Task task => For(task),
            _ => throw new InvalidOperationException($"A routine yielded a {on.GetType().Name}; yield a Wait, a Task, a routine or null."),
        };
        since = time.Step;
        begin = waiting?.Begin(time) ?? 0;
    }

    private void Release()
    {
        // Its "finally" blocks run here.
        while (calls.TryPop(out var call))
        {
            if (call is IDisposable disposable)
                Owner.Host.Guard(disposable.Dispose, Owner, "the end of a routine");
        }
    }
}
