using Gallery;
using SkiaSharp;

namespace Benchmarks;

/// <summary>What a scene of the gallery leaves behind, and how long its frames take while it opens and after each of its steps.</summary>
internal static class SceneFrames
{
    /// <summary>Frames that take longer are listed with the work in them. In milliseconds.</summary>
    private const double Limit = 33;

    private const int Times = 10;

    public static void Print(string name)
    {
        var scene = new SceneList().Find(name);
        // They go first, so that the code is compiled when the frames are measured, as that of a published program is from the start.
        PrintLeaks(scene);
        PrintFrames(scene);
    }

    private static void PrintLeaks(GalleryScene scene)
    {
        using var host = new DrawingStage(scene);
        var leaks = host.FindLeaks(times: Times, visit: () => Play(host, (_, play) =>
        {
            play();
            host.Settle();
        }));
        Console.WriteLine($"{scene}, played {Times} times, leaves behind: {(leaks.Count == 0 ? "nothing." : string.Join(' ', leaks))}");
        host.TakeErrors();
    }

    private static void PrintFrames(GalleryScene scene)
    {
        using var host = new DrawingStage(scene);
        host.Log.Written += static line =>
        {
            if (line.Text.StartsWith("Frame ", StringComparison.Ordinal))
                Console.WriteLine($"  {line.Text}");
        };
        Play(host, (what, play) =>
        {
            var call = Frames.Milliseconds(play);
            host.Frames = new(host.Log, Limit);
            host.Drawn = 0;
            host.Settle();
            host.Run(1);
            Console.WriteLine($"{what}: {call:0.0} ms, then {host.Drawn} new pictures in {host.Frames}");
            host.Frames = null;
        });
        host.TakeErrors();
    }

    private static void Play(StageHost host, Action<string, Action> run)
    {
        run("Opening", host.Reopen);
        foreach (var step in host.Stage.Steps)
            run(step.Name, () => host.Play(step));
    }

    /// <summary>Draws as the window does, but without pixels.</summary>
    private sealed class DrawingStage(GalleryScene scene) : StageHost(scene, new Look())
    {
        private readonly SKNoDrawCanvas canvas = new(1920, 1080);

        public int Drawn { get; set; }

        protected override void Present()
        {
            if (!WantsDrawing)
                return;
            Draw(canvas);
            Drawn++;
        }
    }
}
