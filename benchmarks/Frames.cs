using System.Diagnostics;
using Gallery;
using SkiaSharp;

namespace Benchmarks;

/// <summary>For runs that time single frames.</summary>
internal static class Frames
{
    /// <summary>The size in which frames are drawn, in pixels.</summary>
    public const int Width = 1280;
    public const int Height = 720;

    private const int MeasuredFrames = 240;
    private const int LongestWait = 600;

    public static double Median(List<double> times) => times.Order().ElementAt(times.Count / 2);

    public static double Milliseconds(Action action)
    {
        var start = Stopwatch.GetTimestamp();
        action();
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }

    /// <summary>Prints what frames cost beside their drawing by hand, which is their own calls to Skia, recorded and played back without the game.</summary>
    /// <param name="isHappening">Only frames for which this returns true are measured.</param>
    public static void PrintBesideDrawing(TestGame game, string what, Func<bool> isHappening)
    {
        using var surface = SKSurface.Create(new SKImageInfo(Width, Height));
        using var noPixels = new SKNoDrawCanvas(Width, Height);
        using var recorder = new SKPictureRecorder();
        List<double> whole = [], byHand = [], withoutPixels = [];
        while (whole.Count < MeasuredFrames)
        {
            game.World.RunUntil(isHappening, LongestWait, what);
            var step = Milliseconds(() => game.World.Step());
            game.Host.Pictures.FinishLoading();
            whole.Add(step + Milliseconds(() => game.Host.Draw(surface.Canvas)));
            withoutPixels.Add(step + Milliseconds(() => game.Host.Draw(noPixels)));
            game.Host.Draw(recorder.BeginRecording(new(0, 0, Width, Height)));
            using var calls = recorder.EndRecording();
            byHand.Add(Milliseconds(() => surface.Canvas.DrawPicture(calls)));
        }
        Console.WriteLine($"Median frame of a {what}, {Width} x {Height} on the CPU: {Median(whole):0.0} ms, by hand {Median(byHand):0.0} ms, "
            + $"{Median(whole) / Median(byHand):0.00} times as much. Step and draw calls without pixels: {Median(withoutPixels):0.00} ms.");
    }
}
