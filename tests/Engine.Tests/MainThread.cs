using System.Collections.Concurrent;

namespace Engine.Tests;

/// <summary>Stands for the host's queue: what was posted runs on the test's own thread while it waits.</summary>
public sealed class MainThread
{
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(30);

    private readonly BlockingCollection<Action> queue = [];

    public void Post(Action action) => queue.Add(action);

    public T Wait<T>(Request<T> request) where T : class
    {
        Until(() => request.IsDone);
        return request.Answer!;
    }

    public void Until(Func<bool> condition)
    {
        while (!condition())
        {
            Assert.True(queue.TryTake(out var action, Patience), "Nothing more reached the main thread.");
            action();
        }
    }

    public void RunWhatIsThere()
    {
        while (queue.TryTake(out var action))
            action();
    }
}
