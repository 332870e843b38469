using System.Diagnostics;
using cardGames;
using cardGames.views;
using Engine;
using Gallery;
using Gallery.avatars;
using LocalServer;
using SkiaSharp;
using static common.models.MAvatarModel;

namespace Benchmarks;

/// <summary>Whether sixty avatars scroll smoothly, and whether a thousand leave anything behind.</summary>
internal static class AvatarCrowd
{
    private const int WarmUpFrames = 180;
    private const int Frames = 600;
    private const int AvatarsAtOnce = 20;
    private const int Visits = 50;

    public static void Print()
    {
        PrintLeaks();
        PrintWorkPerFrame();
        PrintFramesInWindow();
    }

    private static void PrintLeaks()
    {
        using var world = new TestWorld(seed: 7);
        var game = world.Join();
        var host = game.Host;
        game.LoadWardrobe();
        var leaks = host.FindLeaks(times: Visits, visit: () =>
        {
            var page = new Node(host.Root);
            for (var i = 0; i < AvatarsAtOnce; i++)
            {
                var socialId = i % 5 == 0 ? SampleAccounts.Friends[host.Random.Next(SampleAccounts.Friends.Count)].Id : "";
                var bot = MAvatarController.Instance.GenerateMavatarForBot("Bot", (GenderType)(i % 2), socialId, botLevel: 40);
                host.Templates.Find("Avatar").Open<MAvatarView>(page).SetAvatarModel(bot);
            }
            // Some are closed while their bundles are on the way.
            world.Run(host.Random.Next(8) * TestWorld.Frame);
            host.Picture().Dispose();
            page.Destroy();
            world.Run(.2);
        });
        Console.WriteLine($"{AvatarsAtOnce * Visits} avatars shown and closed: {(leaks.Count == 0 ? "no leak" : string.Join(' ', leaks))}. {host.TakeCensus()}");
    }

    /// <summary>The game's own share of a frame: the step and the calls to Skia. Pixels are filled only for the avatars that changed.</summary>
    private static void PrintWorkPerFrame()
    {
        using var host = new StageHost(new CrowdScene(), new Look());
        using var canvas = new SKNoDrawCanvas(1920, 1080);
        host.Settle();
        host.Picture().Dispose();
        var times = new List<double>();
        for (var frame = -WarmUpFrames; frame < Frames; frame++)
        {
            var start = Stopwatch.GetTimestamp();
            Scroll(host);
            host.Step(TestWorld.Frame);
            host.Draw(canvas);
            if (frame >= 0)
                times.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        }
        Console.WriteLine($"Sixty avatars, step and draw calls: {Describe(times)}.");
    }

    private static void PrintFramesInWindow()
    {
        try
        {
            using var window = new WindowHost("Sixty avatars");
            var times = new List<double>();
            var processorTime = TimeSpan.Zero;
            var node = new Node(window.Root);
            node.Fill();
            var view = node.Add<StageView>();
            view.Run(Measure());
            window.Run();
            Console.WriteLine($"Sixty avatars in a window of 1280 x 720: {1000 / times.Average():0.0} frames a second, {Describe(times)}.");
            // Other programs on the machine change this figure far less than the one above.
            Console.WriteLine($"Processor time of all threads: {processorTime.TotalMilliseconds / Frames:0.0} ms a frame.");

            System.Collections.IEnumerator Measure()
            {
                yield return Wait.Step;
                view.Show(new CrowdScene(), new Look());
                for (var frame = -WarmUpFrames; frame < Frames; frame++)
                {
                    if (frame == 0)
                        processorTime = Environment.CpuUsage.TotalTime;
                    Scroll(view.Shown!);
                    yield return Wait.Step;
                    if (frame >= 0)
                        times.Add(window.Time.RealStep * 1000);
                }
                processorTime = Environment.CpuUsage.TotalTime - processorTime;
                window.Quit();
            }
        }
        catch (NoWindowException e)
        {
            Console.WriteLine($"Frames in a window were not measured. {e.Message}");
        }
    }

    private static void Scroll(StageHost host) => host.Stage.Root.GetBelow<ScrollView>()!.Position = new(0, .5f + .5f * MathF.Sin(host.Time.Step / 30f));

    private static string Describe(List<double> times)
    {
        times.Sort();
        return $"median {times[times.Count / 2]:0.0} ms, 99th percentile {times[times.Count * 99 / 100]:0.0} ms";
    }
}
