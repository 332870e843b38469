using System.Diagnostics;

namespace Benchmarks;

/// <summary>For runs that time single frames.</summary>
internal static class Frames
{
    public static double Median(List<double> times) => times.Order().ElementAt(times.Count / 2);

    public static double Milliseconds(Action action)
    {
        var start = Stopwatch.GetTimestamp();
        action();
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }
}
