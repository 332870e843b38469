using System.Numerics;
using SkiaSharp;

namespace Engine.Tests;

public sealed class PictureTests : IDisposable
{
    // Red and green above blue and black, each 20 × 20, with a transparent frame of 10.
    private const string Quarters = "<path fill='red' d='M10 10h20v20h-20z'/><path fill='lime' d='M30 10h20v20h-20z'/>"
        + "<path fill='blue' d='M10 30h20v20h-20z'/><path d='M30 30h20v20h-20z'/>";

    private readonly HeadlessHost host = new();
    private readonly PictureSource source = new("test");
    private readonly Node root;

    public PictureTests()
    {
        host.Pictures.Add(source);
        source.Add("quarters.svg", PictureFiles.Svg(60, 60, Quarters));
        root = host.Scenes.Open("Test", SceneContent.From(_ => { })).Root;
    }

    public void Dispose() => host.Dispose();

    private Picture Add(float width = 0, float height = 0, string art = "quarters", Action<Picture>? set = null)
    {
        Picture picture = null!;
        _ = new Node(root, art, node =>
        {
            node.AnchorMin = node.AnchorMax = node.Pivot = Vector2.Zero;
            node.Size = new(width, height);
            node.Add<Picture>(p =>
            {
                picture = p;
                p.Art = art;
                set?.Invoke(p);
            });
        });
        return picture;
    }

    /// <summary>One letter for the colour at each point: r, g, b, or a dot for black and nothing.</summary>
    private string Colors(params (int X, int Y)[] points)
    {
        using var image = host.Picture();
        using var pixels = SKBitmap.FromImage(image);
        return string.Concat(points.Select(p => pixels.GetPixel(p.X, p.Y) switch
        {
            { Red: > 200, Green: < 50, Blue: < 50 } => 'r',
            { Green: > 200, Red: < 50, Blue: < 50 } => 'g',
            { Blue: > 200, Red: < 50, Green: < 50 } => 'b',
            { Red: < 50, Green: < 50, Blue: < 50 } => '.',
            _ => '?',
        }));
    }

    [Fact]
    public void ANodeWithoutASizeTakesThePictures()
    {
        Assert.Equal(new(60, 60), Add().Node.Size);
        Assert.Equal(new(30, 10), Add(30, 10).Node.Size);
        Assert.Equal(new(30, 30), Add(30, 0).Node.Size);
        using var made = SKImage.Create(new SKImageInfo(7, 8));
        Assert.Equal(new(7, 8), Add(art: "", set: p => { p.Art = null; p.Image = made; }).Node.Size);
    }

    [Theory]
    [InlineData(PictureFit.Stretch, 120, 60, "rg", 40, 20, 80, 20)]
    [InlineData(PictureFit.Inside, 120, 60, ".rg.", 30, 20, 50, 20, 70, 20, 90, 20)]
    [InlineData(PictureFit.Cover, 120, 60, "rgb", 50, 10, 70, 10, 30, 50)]
    [InlineData(PictureFit.Native, 120, 120, ".rg.", 35, 50, 50, 50, 70, 50, 85, 50)]
    [InlineData(PictureFit.Tile, 120, 60, "rgrg", 20, 20, 40, 20, 80, 20, 100, 20)]
    public void APictureTakesItsPlace(PictureFit fit, int width, int height, string colors, params int[] points)
    {
        Add(width, height, set: p => p.Fit = fit);
        Assert.Equal(colors, Colors([.. points.Chunk(2).Select(p => (p[0], p[1]))]));
        Assert.Equal(".", Colors((width + 2, height / 2)));
    }

    [Fact]
    public void AFrameKeepsItsCornersUntilItGetsTooSmall()
    {
        source.Add("frame.svg", PictureFiles.Svg(60, 60, "<path fill='red' d='M0 0h60v60h-60z'/><path fill='blue' d='M20 20h20v20h-20z'/>"));
        var frame = Add(300, 200, "frame", p => p.Margins = new(20));
        Assert.Equal("rbbr", Colors((18, 100), (22, 100), (278, 178), (282, 178)));
        frame.FrameScale = 2;
        Assert.Equal("rbbr", Colors((38, 100), (42, 100), (258, 100), (262, 100)));
        frame.FrameScale = 1;
        frame.Node.Size = new(200, 25);
        Assert.Equal("rbr", Colors((8, 12), (12, 12), (192, 12)));

        // Cut only at its ends, a bar keeps its shape at any height.
        source.Add("bar.svg", PictureFiles.Svg(60, 20, "<path fill='red' d='M0 0h60v20h-60z'/><path fill='blue' d='M20 0h20v20h-20z'/>"));
        frame.Art = "bar";
        frame.Margins = new(20, 0, 20, 0);
        frame.Node.Size = new(300, 40);
        Assert.Equal("rbbr", Colors((38, 20), (42, 20), (258, 20), (262, 20)));
    }

    [Fact]
    public void PartsOfAPictureFillItFromAnySide()
    {
        (int, int)[] quarters = [(20, 20), (40, 20), (20, 40)];
        var picture = Add();
        Assert.Equal("rgb", Colors(quarters));
        picture.FillAmount = .5f;
        foreach (var (from, colors) in new[] { (FillFrom.Left, "r.b"), (FillFrom.Right, ".g."), (FillFrom.Top, "rg."), (FillFrom.Bottom, "..b") })
        {
            picture.FillFrom = from;
            Assert.Equal(colors, Colors(quarters));
        }
        picture.FillFrom = FillFrom.Around;
        Assert.Equal(".g.", Colors(quarters));
        picture.FillAmount = 0;
        Assert.Equal("...", Colors(quarters));
        picture.FillAmount = 1;
        picture.MirrorX = true;
        Assert.Equal("gr.", Colors(quarters));
        picture.MirrorY = true;
        Assert.Equal(".bg", Colors(quarters));
    }

    [Fact]
    public void ColoursBrightenAndComeBackAndLightFallsOnlyOnThePicture()
    {
        source.Add("dim.svg", PictureFiles.Svg(60, 60, "<path fill='#604020' d='M10 10h40v40h-40z'/>"));
        var picture = Add(art: "dim");
        var plain = host.ColorAt(30, 30);
        picture.Tint = new(2, 2, 8);
        Assert.Equal(new SKColor(0xC0, 0x80, 0xFF), host.ColorAt(30, 30));
        picture.Tint = new(1, 1, 1, .5f);
        Assert.InRange(host.ColorAt(30, 30).Red, 0x2F, 0x31);
        picture.Tint = new(1, 1, 1);
        picture.Grey = 1;
        var grey = host.ColorAt(30, 30);
        Assert.True(grey.Red == grey.Green && grey.Green == grey.Blue && grey.Red > 0x40, grey.ToString());
        picture.Grey = 0;
        picture.Shine = .5f;
        Assert.True(host.ColorAt(30, 30).Red > plain.Red + 50);
        Assert.Equal(SKColors.Black, host.ColorAt(30, 5));
        picture.Shine = 1;
        Assert.Equal(plain, host.ColorAt(30, 30));
    }

    [Fact]
    public void TheOldPictureStaysUntilTheNewOneHasArrived()
    {
        source.Add("red.svg", PictureFiles.Svg(10, 10, "<path fill='red' d='M0 0h10v10h-10z'/>"));
        source.Add("blue.svg", PictureFiles.Svg(10, 10, "<path fill='blue' d='M0 0h10v10h-10z'/>"));
        var picture = Add(art: "red");
        Assert.Equal("r", Colors((5, 5)));
        using var surface = SKSurface.Create(new SKImageInfo(1920, 1080));
        picture.Art = "blue";
        host.Draw(surface.Canvas);
        using (var image = surface.Snapshot())
        using (var pixels = SKBitmap.FromImage(image))
            Assert.Equal(SKColors.Red, pixels.GetPixel(5, 5));
        Assert.Equal("b", Colors((5, 5)));
        picture.Art = null;
        Assert.Equal(".", Colors((5, 5)));
    }

    [Fact]
    public void AWaitForAnUnseenPictureEnds()
    {
        var hidden = Add(set: p => p.Enabled = false);
        Task? arrived = null;
        host.Do(() => arrived = hidden.Until(hidden.Arrival));
        host.RunUntil(() => arrived!.IsCompleted, "the picture");
        Assert.True(hidden.HasArrived);
        hidden.Art = "nowhere";
        host.Do(() => arrived = hidden.Until(hidden.Arrival));
        host.RunUntil(() => arrived!.IsCompleted, "the end of the search");
        Assert.False(hidden.HasArrived);
        Assert.Single(host.TakeErrors());
    }

    [Fact]
    public void DrawingTheSameAgainAllocatesNothing()
    {
        foreach (var fit in Enum.GetValues<PictureFit>())
            Add(100, 100, set: p => p.Fit = fit);
        Add(100, 100, set: p => p.Margins = new(10)).Node.Turn = 10;
        Add(100, 100, set: p => { p.Grey = .5f; p.Tint = new(2, 1, 1); p.Shine = .5f; p.FillAmount = .7f; p.FillFrom = FillFrom.Around; });
        host.Picture().Dispose();
        using var surface = SKSurface.Create(new SKImageInfo(192, 108));
        Allocations.None(() =>
        {
            for (var i = 0; i < 100; i++)
            {
                host.Step(.01);
                host.Draw(surface.Canvas);
            }
        });
    }
}
