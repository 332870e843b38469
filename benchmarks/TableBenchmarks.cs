using System.Numerics;
using BenchmarkDotNet.Attributes;
using Engine;
using SkiaSharp;

/// <summary>A full card table, drawn through the tree and by hand: 60 turned cards, 120 texts, 400 nodes.</summary>
[MemoryDiagnoser]
public class TableBenchmarks
{
    private const int Cards = 60, Texts = 120, Nodes = 400;
    private static readonly SKSamplingOptions Smooth = new(SKFilterMode.Linear);

    private readonly HeadlessHost host = new();
    private readonly SKPaint paint = new() { IsAntialias = true, Color = SKColors.White };
    private readonly List<(SKMatrix Place, TextLayout Text)> texts = [];
    private readonly List<SKMatrix> cards = [];
    private SKImage card = null!;
    private SKSurface surface = null!;
    private SKCanvas canvas = null!;

    /// <summary>With pixels the table is filled on the CPU; without them only the calls to Skia count.</summary>
    [Params(true, false)]
    public bool Pixels { get; set; }

    [GlobalSetup]
    public void SetUp()
    {
        using (var drawn = SKSurface.Create(new SKImageInfo(198, 282)))
        {
            drawn.Canvas.Clear(SKColors.Ivory);
            card = drawn.Snapshot();
        }
        surface = SKSurface.Create(new SKImageInfo(1920, 1080));
        canvas = Pixels ? surface.Canvas : new SKNoDrawCanvas(1920, 1080);
        var root = host.Scenes.Open("Table", SceneContent.From(_ => { })).Root;
        var node = root;
        for (var i = 0; i < Nodes; i++)
        {
            if (i % 10 == 0)
                node = new Node(root) { Size = new(1920, 1080) };
            var place = new Vector2(i * 37 % 1700 - 850, i * 53 % 900 - 450);
            if (i < Cards)
                _ = new Node(node, "Card", n => { n.Size = new(198, 282); n.Add<Picture>(p => p.Image = card); }) { Position = place, Turn = i * 7 };
            else if (i < Cards + Texts)
                _ = new Node(node, "Text", n => { n.Size = new(200, 40); n.Add<Text>(t => t.Content = $"Text {i}"); }) { Position = place };
            else if (i % 10 != 0)
                _ = new Node(node) { Position = place };
        }
        host.Step(.01);
        foreach (var shown in root.AllBelow<Visual>())
        {
            var seen = shown.Node.WorldMatrix.Seen();
            if (shown is Text text)
                texts.Add((seen, text.Layout));
            else
                cards.Add(seen);
        }
    }

    [Benchmark(Baseline = true)]
    public void ByHand()
    {
        foreach (var place in cards)
        {
            canvas.SetMatrix(place);
            canvas.DrawImage(card, new SKRect(0, 0, 198, 282), Smooth, paint);
        }
        foreach (var (place, text) in texts)
        {
            canvas.SetMatrix(place);
            text.Draw(canvas, new(1, 1, 1));
        }
    }

    [Benchmark]
    public void ThroughTheTree() => host.Draw(canvas);
}
