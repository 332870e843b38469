using System.Diagnostics;
using common;
using Engine;
using Gallery;
using Gallery.framework;
using Velmora.Bits.Goods.Views;
using Velmora.Bits.RemoteAssetManager;
using Velmora.Bits.SharedAssets.Utilities;

namespace Benchmarks;

/// <summary>What the framework's goods and skins leave behind, and what reading a node's screen rectangle allocates.</summary>
internal static class FrameworkLeaks
{
    private const int Rows = 1000;
    private const int Skins = 100;
    private const int Readings = 1_000_000;

    public static void Print()
    {
        using var world = new TestWorld(seed: 7);
        var game = world.Join();
        Report($"{Rows} rows of nine goods", game, () => ShowRow(game), Rows);
        Report($"{Skins} skins", game, () => ShowSkin(game), Skins);
        var cached = Directory.Exists(game.Host.DataFolder.Cache) ? Directory.GetFiles(game.Host.DataFolder.Cache, "*", SearchOption.AllDirectories) : [];
        Console.WriteLine($"Files in the device's cache: {cached.Length}.");
        ReadRectangles(game.Host);
    }

    private static void Report(string what, TestGame game, Action visit, int times)
    {
        var watch = Stopwatch.StartNew();
        var leaks = game.Host.FindLeaks(visit, times);
        Console.WriteLine($"{what}: {watch.Elapsed.TotalMilliseconds / times:0.0} ms each; left behind: {(leaks.Count == 0 ? "nothing" : string.Join(' ', leaks))}.");
    }

    private static void ShowRow(TestGame game)
    {
        var host = game.Host;
        var row = new Node(host.Root, "Row", node => node.Add<Row>());
        // In about half of the rows the game's pictures come only after the row has gone.
        var pictures = new FrameworkGoodsScene.SamplePictures(delay: host.Random.Next(2) * 2.5f * (float)TestWorld.Frame);
        var goods = FrameworkGoodsScene.Parse(FrameworkGoodsScene.AllFaces);
        for (var i = 0; i < goods.Goods.Count; i++)
            host.Templates.Open<VelmoraGoodView>(row).Init(goods, pictures, i);
        ShowAndClose(game, row);
    }

    private static void ShowSkin(TestGame game)
    {
        var loading = game.Do(() => new VelmoraRemoteAssetManager(RemoteAssetManager.instance.CdnBase).LoadFeatureSkin("Gallery/skin.bundle", anticache: true));
        game.World.RunUntil(() => loading.IsCompleted);
        using var skin = loading.Result!;
        var dish = skin.gameobjects["SkinDish"].Open(game.Host.Root);
        var label = new Node(dish).Add<Text>();
        label.Sprites = skin.spriteAssets["SkinIcons"];
        label.Content = "<sprite=0>";
        // Measuring a text takes hold of the pictures in it.
        _ = label.PreferredWidth;
        ShowAndClose(game, dish);
    }

    private static void ShowAndClose(TestGame game, Node node)
    {
        // Nothing draws on the rig, so the pictures are asked for by hand.
        foreach (var picture in node.AllBelow<Picture>(onlyActive: true))
            picture.Load();
        game.World.Step();
        node.Destroy();
        game.World.Run(3 * TestWorld.Frame);
    }

    private static void ReadRectangles(HeadlessHost host)
    {
        var node = new Node(host.Root) { Size = new(300, 200), Turn = 10 };
        var area = node.GetScreenRect().Area();
        var start = Stopwatch.GetTimestamp();
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < Readings; i++)
        {
            node.X = i % 100;
            area += node.GetScreenRect().Area();
        }
        var bytes = GC.GetAllocatedBytesForCurrentThread() - before;
        var each = Stopwatch.GetElapsedTime(start).TotalNanoseconds / Readings;
        Console.WriteLine($"{Readings:#,0} readings of a moving node's screen rectangle: {bytes} bytes allocated, {each:0} ns each (sum of areas {area:g3}).");
    }
}
