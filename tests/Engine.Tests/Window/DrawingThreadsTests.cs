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
        using var threads = new DrawingThreads(inUse.Length);
        for (var frame = 0; frame < 5000; frame++)
        {
            drawn = new int[threads.Parts];
            threads.Draw(Draw);
            Assert.All(drawn, times => Assert.Equal(1, times));
        }
        Assert.Equal(0, clashes);

        void Draw(int thread, int part)
        {
            // Each thread has a canvas of its own, so no two may have the same number.
            if (Interlocked.Increment(ref inUse[thread]) != 1)
                Interlocked.Increment(ref clashes);
            Interlocked.Increment(ref drawn[part]);
            Interlocked.Decrement(ref inUse[thread]);
        }
    }

    [Fact]
    public void AnErrorOfAThreadReachesTheCallerAndTheNextFrameIsDrawn()
    {
        using var threads = new DrawingThreads(3);
        var error = Assert.Throws<InvalidDataException>(() => threads.Draw((_, part) => throw new InvalidDataException($"Part {part}")));
        Assert.StartsWith("Part", error.Message);
        var parts = 0;
        threads.Draw((_, _) => Interlocked.Increment(ref parts));
        Assert.Equal(threads.Parts, parts);
    }
}
