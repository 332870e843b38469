using System.Collections.Concurrent;

namespace Engine;

/// <summary>Brings work of other threads, and what follows an await, into the host's step.</summary>
public sealed class MainThread : SynchronizationContext
{
    private readonly ConcurrentQueue<(SendOrPostCallback Call, object? State)> queue = new();
    private readonly Host host;

    internal MainThread(Host host) => this.host = host;

    /// <summary>Runs the action in the next step, or later in this one. Any thread may call.</summary>
    public void Post(Action action) => queue.Enqueue((static call => ((Action)call!)(), action));

    public override void Post(SendOrPostCallback d, object? state) => queue.Enqueue((d, state));

    public override void Send(SendOrPostCallback d, object? state) =>
        throw new NotSupportedException("Nobody may wait for the main thread; use Post.");

    public override SynchronizationContext CreateCopy() => this;

    internal void Drain()
    {
        // What is posted on the way still runs, but not for ever: two tasks that wake each other must not stop the frame.
        for (var left = queue.Count + 10_000; left > 0 && queue.TryDequeue(out var item); left--)
        {
            try { item.Call(item.State); }
            // An event handler awaited something that ended with its view; nobody else will hear of it.
            catch (OperationCanceledException) { }
            catch (Exception e) { host.Report(e, null, "a posted call"); }
        }
    }
}
