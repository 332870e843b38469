/*
 * Measures banners and the store in two separate worlds, one after the other. Print first lets
 * OpenStore time its openings, and that world is disposed before the next one is created. Then a
 * logged-in game gets banners of its own, and FindLeaks runs ChangeBanners, which floods them with
 * messages and returns its count of empty frames. Change builds each message from Zone, whose
 * location must match that of a banner view.
 */
using System.Diagnostics;
using System.Runtime;
using common;
using common.ims;
using common.ims.views;
using Engine;
using Gallery;

namespace Benchmarks;

/// <summary>What changes of the messages leave behind, whether a banner flickers, and how long the store takes to open.</summary>
internal static class MessageViews
{
    private const int Changes = 200;
    private const int Banners = 10;
    private const int Openings = 40;

    private static readonly string[] bundles = ["banner-starter", "banner-tall", "banner-best-offer", "banner-bonus", "banner-plain", "banner-video", "banner-strip"];
    /// <summary>
    /// Runs parallel to bundles: one index picks from both, so look 3 is "banner-bonus" with "BBO".
    /// The dice go by the length of bundles, so a shorter list here would throw.
    /// </summary>
    private static readonly string[] templates = ["S1", "S1", "BBP", "BBO", "", "", "S1"];

    public static void Print()
    {
        OpenStore();
        using var world = new TestWorld(seed: 7);
        var game = world.Join();
        game.LogIn();
        world.RunUntil(() => IMSController.TracksBanners);
        var emptyFrames = 0;
        var leaks = game.Host.FindLeaks(() => emptyFrames += ChangeBanners(game));
        Console.WriteLine($"{Changes} changes with {Banners} banners: {emptyFrames} frames with an empty banner; "
            + $"left behind: {(leaks.Count == 0 ? "nothing" : string.Join(' ', leaks))}.");
    }

    /// <returns>The number of frames in which a banner had no content.</returns>
    private static int ChangeBanners(TestGame game)
    {
        var world = game.World;
        // The fixed seed makes each call go through the same changes.
        var dice = new Random(7);
        var row = new Node(game.Host.Root, "Banners");
        var views = Enumerable.Range(0, Banners).Select(index => new Node(row).Add<IMSBannerView_v2>(view => view.Location = $"X{index}")).ToList();
        // This first message gets time to load before counting starts, so banners that are still
        // empty at the beginning don't count.
        Change();
        world.Run(1);
        var emptyFrames = 0;
        for (var change = 0; change < Changes; change++)
        {
            Change();
            // Many changes come before the loads of the one before have ended.
            for (var frames = dice.Next(8); frames > 0; frames--)
            {
                world.Step();
                // A frame counts once, however many banners are empty in it. Only an active text
                // counts as content.
                emptyFrames += views.Exists(view => view.Node.GetBelow<Text>(onlyActive: true) == null) ? 1 : 0;
            }
        }
        row.DestroyNow();
        world.Run(1);
        return emptyFrames;

        void Change()
        {
            var zones = Enumerable.Range(0, Banners).Select(index => Zone(index, dice.Next(bundles.Length), dice.Next(3), world.Now.AddDays(1).ToUnixTimeSeconds()));
            // Three dollar signs make three braces a hole; the outermost brace on the left and two
            // on the right are text.
            SampleMessages.Deliver($$$"""{"iZMp":{{{{string.Join(',', zones)}}}}}""");
        }
    }

    /// <summary>
    /// The space before the last brace keeps two closing braces apart, which this literal would not
    /// accept as text.
    /// </summary>
    private static string Zone(int index, int look, int edition, long ends) => $$"""
        "z{{index}}":{"mTe":"B","lon":"X{{index}}","tId":"{{templates[look]}}","iBe":1,"src":"@{{edition}}/Messages/{{bundles[look]}}.bundle",
        "vLt":{"exs":{{ends}},"iVe":1},"acn":{"id":2,"vas":[{"vae":"1"}]},"dCt":{"cot":[{"gds":500,"cot":1.99,"pMe":20}]} }
        """;

    /// <summary>Opens the store in the lobby. Times the call together with the step after it, which starts the components and lays them out.</summary>
    private static void OpenStore()
    {
        using var world = new TestWorld(seed: 7);
        var game = world.Launch(LocalServer.SamplePlayer.Device).RunToLobby();
        world.Run(2);
        var times = new List<double>();
        var jitAtFirst = TimeSpan.Zero;
        for (var opening = 0; opening < Openings; opening++)
        {
            var jitBefore = JitInfo.GetCompilationTime(currentThread: true);
            var watch = Stopwatch.StartNew();
            SampleMessages.OpenStore();
            game.World.Step();
            times.Add(watch.Elapsed.TotalMilliseconds);
            if (opening == 0)
                jitAtFirst = JitInfo.GetCompilationTime(currentThread: true) - jitBefore;
            game.World.Run(.6);
            PopupManager.Instance.RemovePopups();
            game.World.Run(.1);
        }
        // The first opening is left out because it includes compiling. Of the other 39, sorted,
        // index 19 is the median.
        var later = times.Skip(1).Order().ToList();
        Console.WriteLine($"The store opens in {later[later.Count / 2]:0.0} ms (median), {later[^1]:0.0} ms at worst.");
        Console.WriteLine($"The first time takes {times[0]:0.0} ms, of which {jitAtFirst.TotalMilliseconds:0.0} ms compile code; a published program brings its code compiled.");
    }
}
