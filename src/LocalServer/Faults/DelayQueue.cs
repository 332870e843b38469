namespace LocalServer;

/// <summary>Runs actions in order, each not before its time: as on a real connection, nothing overtakes a delayed message.</summary>
internal sealed class DelayQueue(Backend backend)
{
    private readonly Queue<(double Due, Action Action)> waiting = [];

    /// <summary>Runs the action at once if it has no delay and nothing waits.</summary>
    public void Add(double seconds, Action action)
    {
        waiting.Enqueue((backend.Uptime + seconds, action));
        Release();
    }

    public void Release()
    {
        // Not between peeking and taking: reading a virtual clock runs its due timers, and the server's tick empties this queue.
        var now = backend.Uptime;
        while (waiting.TryPeek(out var next) && next.Due <= now)
            waiting.Dequeue().Action();
    }
}
