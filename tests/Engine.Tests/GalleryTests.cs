using System.Collections.Concurrent;
using System.Numerics;
using Gallery;
using SkiaSharp;

namespace Engine.Tests;

public sealed class GalleryTests
{
    private readonly SceneList scenes = new();

    // All threads at once would keep other tests waiting for theirs. Scenes are handed out one by one, because a few take much longer than the rest.
    [Fact]
    public void EveryStepOfEveryScenePlaysWithoutAnError()
    {
        var oneByOne = Partitioner.Create(scenes.All, EnumerablePartitionerOptions.NoBuffering);
        List<string> errors = [.. oneByOne.AsParallel().WithDegreeOfParallelism(4).SelectMany(PlayOrReport)];
        Assert.True(errors.Count == 0, string.Join('\n', errors));
    }

    private static IEnumerable<string> PlayOrReport(GalleryScene scene)
    {
        try
        {
            return Play(scene);
        }
        catch (Exception e)
        {
            return [$"{scene}: {e}"];
        }
    }

    private static IEnumerable<string> Play(GalleryScene scene)
    {
        using var host = new StageHost(scene, new Look { Width = 480, Height = 270 });
        host.Settle();
        foreach (var step in host.Stage.Steps)
        {
            host.Play(step);
            host.Settle();
        }
        host.Picture().Dispose();
        return host.TakeErrors().Select(line => $"{scene}: {line.Text}");
    }

    [Fact]
    public void ScenesAreFoundByTheirNameHoweverItIsWritten()
    {
        var engine = scenes.Find("Engine");
        Assert.Same(engine, scenes.Find("ENGINE"));
        Assert.Same(engine, scenes.Find("engine/engine"));
        Assert.Contains("'Engine'", Assert.Throws<ArgumentException>(() => scenes.Find("engin")).Message);
        Assert.Contains("Piggy popup", Assert.Throws<ArgumentException>(() => scenes.Find("piggy")).Message);
    }

    [Fact]
    public void TheSceneGetsPointerAndKeysAndTheShellWhatItLeaves()
    {
        using var host = new HeadlessHost();
        var shell = Open(host);
        var shown = shell.Stage.Shown!;
        var entry = shown.Root.GetBelow<TextEntry>()!;
        host.Click(OnWindow(shell, entry.Node));
        host.Type("12");
        host.PressKey(KeyCode.Left);
        host.PressKey(KeyCode.Backspace);
        Assert.Equal(("2", shown), (entry.Content, shell.Stage.Shown));
        host.Click(OnWindow(shell, shown.Root.Find("Title")!));
        host.PressKey(KeyCode.D3);
        host.Run(.1);
        Assert.Contains("evening", entry.Content);
        host.Click(OnWindow(shell, shown.Root.Find("Title")!));
        var wentBack = false;
        using (host.Input.HandleBack(shell, () => wentBack = true))
        {
            host.PressKey(KeyCode.Escape);
            host.Run(.1);
        }
        Assert.True(wentBack);
        host.PressKey(KeyCode.Down);
        host.Run(.1);
        Assert.NotSame(shown, shell.Stage.Shown);
    }

    [Fact]
    public void TheSceneHasItsOwnCanvasTimeAndLook()
    {
        using var host = new HeadlessHost();
        var shell = Open(host);
        Choose(shell.Shapes, 1);
        Choose(shell.Speeds, 0);
        var shown = shell.Stage.Shown!;
        Assert.Equal(new Vector2(1920, 1440), shown.Root.Size, (a, b) => Vector2.Distance(a, b) < 4);
        var (game, real) = (shown.Time.Game, shown.Time.Real);
        host.Run(1);
        Assert.Equal(game, shown.Time.Game);
        Assert.Equal(real + 1, shown.Time.Real, 6);
        Choose(shell.Brands, 2);
        shell = host.Root.GetBelow<GalleryShell>()!;
        Assert.Equal("tessora", shell.Stage.Shown!.Templates.Theme.Name);
        Assert.Equal(1, shell.Shapes.Chosen);

        void Choose(ToggleGroup group, int index)
        {
            host.Click(group.Node.AllBelow<Toggle>().ElementAt(index).Node);
            host.Run(.1);
        }
    }

    [Fact]
    public void TheListMarksItsNodeInASceneThatStandsStill()
    {
        using var host = new HeadlessHost(960, 540);
        using var kept = SKSurface.Create(new SKImageInfo(960, 540));
        using var whole = SKSurface.Create(new SKImageInfo(960, 540));
        var shell = Open(host, scene: "Question");
        shell.TreeSwitch.On = true;
        host.Run(2);
        host.Picture().Dispose();
        host.DrawChanges(kept.Canvas, isNew: true);
        var list = shell.Tree.GetBelow<NodeList>()!;
        var unmarked = ChangedPlacesTests.Pixels(kept);
        host.Input.PointerMoved(list.Node.ToCanvas(new(100, 100)));
        host.Run(.1);
        Assert.NotNull(list.Pointed);
        ChangedPlacesTests.AssertUpToDate(host, kept, whole, "A node that is pointed to");
        Assert.NotEqual(0, ChangedPlacesTests.CountDiffering(unmarked, ChangedPlacesTests.Pixels(kept)));
    }

    [Theory]
    [InlineData("LobbyScreen")]
    [InlineData("TessoraTableScreen")]
    public void AFrameThatThreadsShareLooksLikeOneThatIsDrawnInOneGo(string scene)
    {
        using var host = new HeadlessHost(960, 540);
        using var whole = SKSurface.Create(new SKImageInfo(960, 540));
        using var pixels = new SKBitmap(new SKImageInfo(960, 540));
        using var threads = new DrawingThreads(5);
        using var shared = new SharedFrame(threads, new(960, 540), pixels.GetPixels(), pixels.RowBytes);
        Open(host, scene);
        host.Run(2);
        host.Picture().Dispose();
        host.Draw(whole.Canvas);
        // The first one is broken off, as by an error.
        shared.Begin().ClipRect(new(0, 0, 10, 10));
        shared.End(host.DrawChanges(shared.Begin(), isNew: true));
        Assert.Equal(0, ChangedPlacesTests.CountDiffering(ChangedPlacesTests.Pixels(whole), pixels.GetPixelSpan().ToArray()));
    }

    private GalleryShell Open(HeadlessHost host, string scene = "Engine")
    {
        GalleryShell.Open(host, new GalleryState(scenes, scenes.Find(scene), new Look()));
        host.Run(.5);
        return host.Root.GetBelow<GalleryShell>()!;
    }

    private static Vector2 OnWindow(GalleryShell shell, Node node)
    {
        var stage = shell.Stage.Node;
        return stage.ToCanvas(node.ToCanvas(node.Size / 2) / node.Host.Root.Size * stage.Size);
    }
}
