using System.Collections;
using Engine;

namespace Velmora.Bits;

/// <summary>Runs what other threads hand in, once a step, and calls that wait for real time.</summary>
public sealed class MainThreadDispatcher : Component
{
    private static readonly PerHost<Queue<Action>> executionQueue = new(() => new());

    private readonly Queue<Action> queue = executionQueue.Value;

    public static MainThreadDispatcher Instance => Singles.Get<MainThreadDispatcher>();

    protected override void OnCreated() => Singles.First(this);

    /// <summary>Any thread may call. An error of the action ends that action alone.</summary>
    public void Enqueue(Action action) => Enqueue(ActionWrapper(action));

    public void Enqueue(IEnumerator routine)
    {
        lock (queue)
            queue.Enqueue(() => Run(routine));
    }

    public void DelayedCall(float delayInSec, Action call) => ReturnDelayedCall(delayInSec, call);

    public Routine ReturnDelayedCall(float delayInSec, Action call) => Run(DelayedCallRoutine(delayInSec, call));

    public void StopDelayedCall(Routine handle) => handle.Stop();

    protected override void OnUpdate()
    {
        while (TakeNext() is { } action)
            action();
    }

    // The actions run outside the lock: one that waits for a thread must not hold up that thread's next line.
    private Action? TakeNext()
    {
        lock (queue)
            return queue.TryDequeue(out var action) ? action : null;
    }

    private static IEnumerator ActionWrapper(Action action)
    {
        action();
        yield return null;
    }

    private static IEnumerator DelayedCallRoutine(float delayInSec, Action call)
    {
        yield return Wait.Seconds(delayInSec, Clock.Real);
        call();
    }
}
