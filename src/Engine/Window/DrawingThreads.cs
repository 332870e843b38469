using System.Runtime.ExceptionServices;

namespace Engine;

/// <summary>Threads that share the drawing of a frame. They are the window's own, because those of the pool may all be busy with pictures.</summary>
internal sealed class DrawingThreads : IDisposable
{
    /// <summary>More parts than threads, because some parts of a frame take much longer than others.</summary>
    private const int PartsForEach = 2;

    private readonly SemaphoreSlim begun = new(0);
    private readonly SemaphoreSlim done = new(0);
    private Action<int, int>? draw;
    private Exception? fault;
    private int next;
    private int left;
    private volatile bool isEnding;

    public DrawingThreads(int count)
    {
        Count = count;
        Parts = next = count * PartsForEach;
        // Whoever calls Draw is the first thread.
        for (var i = 1; i < count; i++)
        {
            var number = i;
            new Thread(() => Work(number)) { IsBackground = true, Name = $"Drawing {number}" }.Start();
        }
    }

    public int Count { get; }

    /// <summary>The same for each frame. So a thread that wakes late from the last frame can't take a part that this one doesn't have.</summary>
    public int Parts { get; }

    /// <summary>Draws all parts, each on the next thread that is free, and returns after the last.</summary>
    /// <param name="part">Draws one. It gets the numbers of its thread and of the part, both from 0 on.</param>
    public void Draw(Action<int, int> part)
    {
        (draw, fault, left) = (part, null, Parts);
        Volatile.Write(ref next, 0);
        if (Count > 1)
            begun.Release(Count - 1);
        TakeParts(thread: 0);
        done.Wait();
        if (fault != null)
            ExceptionDispatchInfo.Throw(fault);
    }

    /// <summary>Call it after the last frame.</summary>
    public void Dispose()
    {
        isEnding = true;
        begun.Release(Count);
    }

    private void Work(int thread)
    {
        while (true)
        {
            begun.Wait();
            if (isEnding)
                return;
            TakeParts(thread);
        }
    }

    private void TakeParts(int thread)
    {
        for (var part = Interlocked.Increment(ref next) - 1; part < Parts; part = Interlocked.Increment(ref next) - 1)
        {
            try { draw!(thread, part); }
            catch (Exception e) { Interlocked.CompareExchange(ref fault, e, null); }
            // Only one thread finds that it was the last, so the frame ends once.
            if (Interlocked.Decrement(ref left) == 0)
                done.Release();
        }
    }
}
