namespace Engine;

/// <summary>Threads that share the drawing of a frame. They are the window's own, because those of the pool may all be busy with pictures.</summary>
internal sealed class DrawingThreads : IDisposable
{
    /// <summary>More parts than threads, because some parts of a frame take much longer than others.</summary>
    private const int PartsForEach = 2;

    private readonly SemaphoreSlim begun = new(0);
    private readonly CountdownEvent left = new(0);
    private readonly Action<int, int> draw;
    private int next;
    private volatile bool isEnding;

    /// <param name="draw">Draws a part. It gets the numbers of its thread and of the part, both from 0 on.</param>
    public DrawingThreads(int count, Action<int, int> draw)
    {
        this.draw = draw;
        Count = count;
        Parts = next = count * PartsForEach;
        // The caller is the first thread.
        for (var i = 1; i < count; i++)
        {
            var number = i;
            new Thread(() => Work(number)) { IsBackground = true, Name = $"Drawing {number}" }.Start();
        }
    }

    public int Count { get; }

    /// <summary>The same for each frame. So a thread that wakes late from the last frame can't take a part that this one doesn't have.</summary>
    public int Parts { get; }

    /// <summary>Draws all parts, each on the next thread that is free.</summary>
    public void Draw()
    {
        left.Reset(Parts);
        Volatile.Write(ref next, 0);
        if (Count > 1)
            begun.Release(Count - 1);
        TakeParts(thread: 0);
        left.Wait();
    }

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
            draw(thread, part);
            left.Signal();
        }
    }
}
