namespace Engine.Tests;

internal static class Allocations
{
    /// <summary>
    /// Fails if the action makes garbage once it is warm. Collections that other tests cause are counted as if this thread
    /// had allocated, so one clean run of several is enough.
    /// </summary>
    public static void None(Action action)
    {
        action();
        var least = long.MaxValue;
        for (var i = 0; i < 5 && least > 0; i++)
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            action();
            least = Math.Min(least, GC.GetAllocatedBytesForCurrentThread() - before);
        }
        Assert.Equal(0, least);
    }
}
