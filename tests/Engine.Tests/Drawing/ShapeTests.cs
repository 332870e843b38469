using System.Numerics;
using SkiaSharp;

namespace Engine.Tests;

public sealed class ShapeTests : IDisposable
{
    private static readonly SKColorF Red = new(1, 0, 0), Green = new(0, 1, 0), Blue = new(0, 0, 1);

    private readonly HeadlessHost host = new(192, 108);
    private readonly Node root;

    public ShapeTests() => root = host.Scenes.Open("Test", SceneContent.From(_ => { })).Root;

    public void Dispose() => host.Dispose();

    private Node Add(Node parent, Action<Node> fill, float size = 400) => new(parent, "Shape", node =>
    {
        node.Size = new(size, size);
        fill(node);
    });

    [Fact]
    public void AShapeStaysWithinItsNode()
    {
        Shape shape = null!;
        Add(root, node => shape = node.Add<Shape>(s => { s.Color = Red; s.Stroke = Blue; s.StrokeWidth = 40; }));
        Assert.Equal(SKColors.Red, host.ColorAt(960, 540));
        Assert.Equal(SKColors.Blue, host.ColorAt(780, 360));
        Assert.Equal(SKColors.Black, host.ColorAt(740, 540));
        shape.Corner = 200;
        Assert.Equal(SKColors.Black, host.ColorAt(780, 360));
        Assert.Equal(SKColors.Blue, host.ColorAt(780, 540));
        shape.EndColor = Blue;
        Assert.True(host.ColorAt(960, 420).Red > 150);
        Assert.True(host.ColorAt(960, 660).Blue > 150);
        (shape.MiddleColor, shape.MiddleAt) = (Green, .25f);
        Assert.True(host.ColorAt(960, 440).Green > 240);
        shape.Gradient = Gradient.Outwards;
        Assert.True(host.ColorAt(960, 540).Red > 200);
        Assert.True(host.ColorAt(910, 540).Green > 200);
    }

    [Fact]
    public void ARingShowsHowMuchIsLeft()
    {
        Shape ring = null!;
        Add(root, node => ring = node.Add<Shape>(s => { s.Form = ShapeForm.Ellipse; s.Stroke = Red; s.StrokeWidth = 40; s.Arc = .4f; }));
        Assert.Equal((SKColors.Red, SKColors.Black), (host.ColorAt(1140, 540), host.ColorAt(780, 540)));
        ring.ArcCounterClockwise = true;
        Assert.Equal((SKColors.Black, SKColors.Red), (host.ColorAt(1140, 540), host.ColorAt(780, 540)));
        ring.Arc = 0;
        Assert.Equal(SKColors.Black, host.ColorAt(960, 360));
    }

    [Theory]
    [InlineData(false, 0, null, true, true)]
    [InlineData(false, 200, null, false, true)]
    [InlineData(true, 0, null, false, false)]
    [InlineData(true, 200, null, true, false)]
    [InlineData(false, 0, "disc", false, true)]
    [InlineData(true, 0, "disc", true, false)]
    public void AMaskCutsToAShapeOrCutsItOut(bool isHole, float corner, string? art, bool showsCorner, bool showsMiddle)
    {
        var source = new PictureSource("test");
        source.Add("disc.svg", PictureFiles.Svg(100, 100, "<circle cx='50' cy='50' r='50'/>"));
        host.Pictures.Add(source);
        var mask = Add(root, node => node.Add<Mask>(m => { m.IsHole = isHole; m.Corner = corner; m.Art = art; }));
        Add(mask, node => node.Add<Shape>(s => s.Color = Red), 600);
        Assert.Equal(showsCorner ? SKColors.Red : SKColors.Black, host.ColorAt(780, 360));
        Assert.Equal(showsMiddle ? SKColors.Red : SKColors.Black, host.ColorAt(960, 540));
        Assert.Equal(isHole ? SKColors.Red : SKColors.Black, host.ColorAt(700, 540));

        bool Finds(float x, float y)
        {
            var found = new List<Node>();
            host.Display.Find(new Vector2(x, y), found);
            return found.Count > 0;
        }
        Assert.Equal(showsMiddle, Finds(960, 540));
        Assert.Equal(isHole, Finds(700, 540));
        if (art == null)
            Assert.Equal(showsCorner, Finds(780, 360));
    }
}
