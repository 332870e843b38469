namespace Engine.Tests;

public sealed class DrawingThreadsTests
{
    /// <summary>Threads that wake late from one frame must neither miss nor double a part of the next.</summary>
    [Fact]
    public void EachPartOfEachFrameIsDrawnOnceAndBeforeTheFrameIsShown()
    {
        var drawn = Array.Empty<int>();
        var inUse = new int[4];
        var clashes = 0;
        using var threads = new DrawingThreads(inUse.Length, (thread, part) =>
        {
            // Each thread has a canvas of its own, so no two may have the same number.
            if (Interlocked.Increment(ref inUse[thread]) != 1)
                Interlocked.Increment(ref clashes);
            Interlocked.Increment(ref drawn[part]);
            Interlocked.Decrement(ref inUse[thread]);
        });
        for (var frame = 0; frame < 5000; frame++)
        {
            drawn = new int[threads.Parts];
            threads.Draw();
            Assert.All(drawn, times => Assert.Equal(1, times));
        }
        Assert.Equal(0, clashes);
    }
}
