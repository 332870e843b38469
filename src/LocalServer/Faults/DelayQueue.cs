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
        while (waiting.TryPeek(out var next) && next.Due <= time.GetUtcNow())
            waiting.Dequeue().Action();
    }
}
