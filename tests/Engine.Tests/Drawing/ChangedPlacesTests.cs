using SkiaSharp;

namespace Engine.Tests;

public sealed class ChangedPlacesTests
{
    private static readonly SKImageInfo Form = new(320, 180, SKColorType.Rgba8888, SKAlphaType.Premul);

    /// <summary>Some pixels on the edge of a round shape get another shade when a clip cuts the shape, and they add up until their place is drawn as a whole.</summary>
    private const int MostAtEdges = 120;

    /// <summary>Whatever changes: a frame that keeps the rest of the last one looks like one that is drawn as a whole.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void WhatIsLeftOutOfAFrameHasNotChanged(int seed)
    {
        using var host = new HeadlessHost(Form.Width, Form.Height);
        using var kept = SKSurface.Create(Form);
        using var whole = SKSurface.Create(Form);
        var random = new Random(seed);
        List<Node> nodes = [host.Scenes.Open("Test", SceneContent.From(_ => { })).Root];
        while (nodes.Count < 40)
            nodes.Add(Make(nodes[random.Next(nodes.Count)], random));
        host.DrawChanges(kept.Canvas, isNew: true);
        for (var i = 0; i < 200; i++)
        {
            var what = "";
            for (var left = random.Next(1, 4); left > 0; left--)
            {
                what += Change(nodes, random.Next(1, nodes.Count), random) + " ";
                // Looking for what is below a point writes the list of all visuals anew.
                if (random.Next(4) == 0)
                    host.Display.FindTop(new(100, 100));
            }
            AssertUpToDate(host, kept, whole, $"Seed {seed}, change {i} ({what})");
        }
    }

    [Fact]
    public void WhatIsSeenFarFromItsNodeIsDrawnThereToo()
    {
        using var host = new HeadlessHost(Form.Width, Form.Height);
        using var kept = SKSurface.Create(Form);
        using var whole = SKSurface.Create(Form);
        var root = host.Scenes.Open("Test", SceneContent.From(_ => { })).Root;
        var behind = new Node(root) { Size = new(300, 900), X = 500 }.Add<Shape>();
        var words = new Node(root).Add<Text>(text => (text.Content, text.FontSize) = ("A node without a size sets no limit", 90));
        var above = new Node(root) { Size = new(100), Y = -800 }.Add<Particles>(sparks =>
            (sparks.Burst, sparks.Speed, sparks.Direction, sparks.Spread, sparks.PieceSize, sparks.Life) = (9, 1000, 90, 30, 90, 5));
        host.DrawChanges(kept.Canvas, isNew: true);
        behind.Color = new(0, 0, 1);
        AssertUpToDate(host, kept, whole, "Text over a shape that has changed");
        words.Color = new(1, 0, 0);
        AssertUpToDate(host, kept, whole, "Text that has changed");
        host.Run(1);
        Assert.True(above.IsPlaying);
        AssertUpToDate(host, kept, whole, "Particles that fall into the window");
    }

    /// <summary>Brings the kept frame up to date, and compares it with one that is drawn as a whole.</summary>
    internal static void AssertUpToDate(HeadlessHost host, SKSurface kept, SKSurface whole, string what)
    {
        host.DrawChanges(kept.Canvas, isNew: false);
        whole.Canvas.Clear(SKColors.Black);
        host.Draw(whole.Canvas);
        var differing = CountDiffering(Pixels(whole), Pixels(kept));
        Assert.True(differing <= MostAtEdges, $"{what}: {differing} pixels were left as they were.");
    }

    [Fact]
    public void WhatChangesOutOfSightNeedsNoFrame()
    {
        using var host = new HeadlessHost(Form.Width, Form.Height);
        using var kept = SKSurface.Create(Form);
        var root = host.Scenes.Open("Test", SceneContent.From(_ => { })).Root;
        var page = new Node(root) { Size = new(300, 300) };
        page.Add<Mask>();
        var beyond = new Node(page) { Size = new(100, 100), X = 500 };
        var shape = beyond.Add<Shape>(shape => shape.Color = new(1, 0, 0));
        host.DrawChanges(kept.Canvas, isNew: true);
        shape.Color = new(0, 1, 0);
        Assert.Empty(host.DrawChanges(kept.Canvas, isNew: false));
        beyond.X = 150;
        Assert.NotEmpty(host.DrawChanges(kept.Canvas, isNew: false));
    }

    [Fact]
    public void AChangeOfTheTreeHasOnlyItsOwnPlaceDrawn()
    {
        using var host = new HeadlessHost(Form.Width, Form.Height);
        using var kept = SKSurface.Create(Form);
        var root = host.Scenes.Open("Test", SceneContent.From(_ => { })).Root;
        var shapes = Enumerable.Range(0, 5).Select(i => new Node(root) { Size = new(90), X = 200 * i, Name = $"{i}" }).ToList();
        shapes.ForEach(node => node.Add<Shape>());
        host.DrawChanges(kept.Canvas, isNew: true);
        foreach (var change in (Action[])[() => shapes[2].Active = false, () => shapes[4].DestroyNow(), () => new Node(shapes[1]) { Size = new(90) }.Add<Shape>()])
        {
            change();
            var place = Assert.Single(host.DrawChanges(kept.Canvas, isNew: false));
            Assert.InRange(place.Width, 15, 25);
        }
    }

    private static Node Make(Node parent, Random random)
    {
        var node = new Node(parent) { Size = Some(random, 100, 700), X = random.Next(-400, 400), Y = random.Next(-300, 300) };
        switch (random.Next(5))
        {
            case 0:
                node.Add<Text>(text => (text.Content, text.FontSize, text.Wrap) = ("Deadwood", 60, false));
                break;
            case 1:
                node.Add<Mask>(mask => (mask.Corner, mask.IsHole) = (random.Next(80), random.Next(4) == 0));
                break;
            case 2:
                node.Add<Group>();
                break;
            default:
                node.Add<Shape>(shape => (shape.Color, shape.Form, shape.Corner) = (Color(random), (ShapeForm)random.Next(2), random.Next(50)));
                break;
        }
        return node;
    }

    private static string Change(List<Node> nodes, int index, Random random)
    {
        var node = nodes[index];
        switch (random.Next(13))
        {
            case 9:
                nodes.Add(Make(node, random));
                return "new";
            case 10 when node.Children.Count == 0 && nodes.Count > 20:
                node.DestroyNow();
                nodes.Remove(node);
                return "gone";
            case 11:
                var parent = nodes[random.Next(nodes.Count)];
                for (var above = parent; above != null; above = above.Parent)
                {
                    if (above == node)
                        return "";
                }
                parent.Attach(node);
                return "parent";
            case 12:
                (node.Get<Canvas>() ?? node.Add<Canvas>()).Order = random.Next(3);
                return "canvas";
            case 0:
                node.X += random.Next(-200, 200);
                return "x";
            case 1:
                node.Size = Some(random, 50, 800);
                return "size";
            case 2:
                node.Turn = random.Next(4) * 15;
                return "turn";
            case 3:
                node.Active = !node.Active;
                return "active";
            case 4 when node.Get<Group>() is { } group:
                (group.Opacity, group.IgnoresGroups) = (random.Next(4) / 3f, random.Next(4) == 0);
                return "group";
            case 5 when node.Get<Mask>() is { } mask:
                mask.Corner = random.Next(200);
                return "mask";
            case 6 when node.Get<Text>() is { } text:
                text.Content = random.Next(2) == 0 ? "Gin" : "A long way over its own rectangle";
                return "text";
            case 7:
                node.MoveTo(0);
                return "order";
            default:
                if (node.Visual is { } visual)
                    visual.Tint = Color(random);
                return "tint";
        }
    }

    private static System.Numerics.Vector2 Some(Random random, int least, int most) => new(random.Next(least, most), random.Next(least, most));

    private static SKColorF Color(Random random) => new(random.NextSingle(), random.NextSingle(), random.NextSingle(), random.Next(3) / 2f);

    internal static int CountDiffering(byte[] one, byte[] other)
    {
        var count = 0;
        for (var i = 0; i < one.Length; i += 4)
        {
            if (Math.Abs(one[i] - other[i]) > 8 || Math.Abs(one[i + 1] - other[i + 1]) > 8 || Math.Abs(one[i + 2] - other[i + 2]) > 8)
                count++;
        }
        return count;
    }

    internal static byte[] Pixels(SKSurface surface)
    {
        using var image = surface.Snapshot();
        using var pixels = image.PeekPixels();
        return pixels.GetPixelSpan().ToArray();
    }
}
