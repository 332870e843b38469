namespace LocalServer;

/// <summary>Runs actions in order, each not before its time: as on a real connection, nothing overtakes a delayed message.</summary>
internal sealed class DelayQueue(TimeProvider time)
{
    private readonly Queue<(DateTimeOffset Due, Action Action)> waiting = [];

    /// <summary>Runs the action at once if it has no delay and nothing waits.</summary>
    public void Add(double seconds, Action action)
    {
        waiting.Enqueue((time.GetUtcNow().AddSeconds(seconds), action));
        Release();
    }

    public void Release()
    {
        // Not between peeking and taking: reading a virtual clock runs its due timers, and the server's tick empties this queue.
        var now = time.GetUtcNow();
        while (waiting.TryPeek(out var next) && next.Due <= now)
            waiting.Dequeue().Action();
    }
}
