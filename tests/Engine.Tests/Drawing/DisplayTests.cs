using System.Numerics;
using SkiaSharp;

namespace Engine.Tests;

public sealed class DisplayTests : IDisposable
{
    private sealed class Block : Visual
    {
        public SKColor Color;
        private readonly SKPaint paint = new();

        protected internal override void Draw(Painter painter)
        {
            paint.ColorF = new SKColorF(Color.Red / 255f, Color.Green / 255f, Color.Blue / 255f, Tint.Alpha * painter.Opacity);
            painter.Canvas.DrawRect(0, 0, Node.Width, Node.Height, paint);
        }
    }

    private sealed class Window : Clipper
    {
        protected internal override void Begin(Painter painter) => painter.Canvas.ClipRect(new(0, 0, Node.Width, Node.Height));

        protected internal override bool Shows(Vector2 point) => point.X >= 0 && point.Y >= 0 && point.X < Node.Width && point.Y < Node.Height;
    }

    private readonly HeadlessHost host = new(192, 108);
    private readonly Node root;

    public DisplayTests() => root = host.Scenes.Open("Test", SceneContent.From(_ => { })).Root;

    public void Dispose() => host.Dispose();

    private static Node Add(Node parent, string name, SKColor color, float x = 0, Action<Node>? more = null) => new(parent, name, node =>
    {
        node.Size = new(400, 400);
        node.X = x;
        node.Add<Block>(b => b.Color = color);
        more?.Invoke(node);
    });

    private SKColor ColorAt(float x, float y) => host.ColorAt(x, y);

    private string Found(float x, float y)
    {
        var found = new List<Node>();
        host.Display.Find(new(x, y), found);
        return string.Join(' ', found.Select(node => node.Name));
    }

    [Fact]
    public void LaterOnesCoverEarlierOnesUnlessTheyHaveANumber()
    {
        var under = new Node(root, "Under");
        var number = new Canvas();
        Add(under, "Red", SKColors.Red, 0, node => node.Add(number));
        Add(root, "Blue", SKColors.Blue, 100);
        Assert.Equal("Blue Red", Found(960, 540));
        Assert.Equal(SKColors.Blue, ColorAt(960, 540));
        number.Order = 1;
        Assert.Equal("Red Blue", Found(960, 540));
        Assert.Equal(SKColors.Red, ColorAt(960, 540));
        number.Order = -1;
        Assert.Equal(SKColors.Blue, ColorAt(960, 540));
        Assert.Equal("Red", Found(780, 540));
        number.Order = 0;
        under.MoveTo(-1);
        Assert.Equal(SKColors.Red, ColorAt(960, 540));
    }

    [Fact]
    public void NothingGetsOutOfACanvasThatEncloses()
    {
        var canvas = new Canvas { Order = 1 };
        var popup = new Node(root, "Popup", node => node.Add(canvas));
        Add(popup, "Tab", SKColors.Red, 0, node => node.Add<Canvas>(c => c.Order = 100));
        Add(popup, "Plate", SKColors.Lime);
        Add(root, "Toast", SKColors.Blue, 0, node => node.Add<Canvas>(c => c.Order = 2));
        Assert.Equal("Tab Toast Plate", Found(960, 540));
        canvas.Encloses = true;
        Assert.Equal("Toast Tab Plate", Found(960, 540));
    }

    [Fact]
    public void AGroupFadesAsOnePictureAndAnInnerOneCanLeaveItOut()
    {
        var group = new Group { Opacity = .5f };
        var node = new Node(root, "Group", n => n.Add(group));
        Add(node, "Red", SKColors.Red);
        Add(node, "Blue", SKColors.Blue);
        var color = ColorAt(960, 540);
        Assert.Equal(0, color.Red);
        Assert.InRange(color.Blue, 126, 129);
        Add(node, "Own", SKColors.Lime, 300, own => own.Add<Group>(g => g.IgnoresGroups = true));
        Assert.Equal(SKColors.Lime, ColorAt(1300, 540));
        Assert.InRange(ColorAt(800, 540).Blue, 126, 129);
        group.Grey = 1;
        group.Opacity = 1;
        color = ColorAt(800, 540);
        Assert.True(color.Red == color.Green && color.Green == color.Blue, color.ToString());
    }

    [Fact]
    public void ThePointerMissesWhatIsClippedSwitchedOffOrLetsItThrough()
    {
        var group = new Group();
        var window = new Node(root, "Window", w => { w.Size = new(200, 200); w.Add<Window>(); w.Add(group); });
        var inside = Add(window, "Inside", SKColors.Red);
        Assert.Equal("Inside", Found(900, 500));
        Assert.Equal("", Found(780, 540));
        Assert.Equal(SKColors.Black, ColorAt(780, 540));
        group.Blocks = false;
        Assert.Equal("", Found(900, 500));
        group.Blocks = true;
        inside.Visual!.Touchable = false;
        Assert.Equal("", Found(900, 500));
    }

    [Fact]
    public void PiecesOfABoardAreDrawnByTheirDistance()
    {
        var board = new Node(new Node(root, "View", v => v.Add<Perspective>()), "Board", b => b.Add<DistanceOrder>());
        var red = Add(board, "Red", SKColors.Red);
        Add(board, "Blue", SKColors.Blue);
        Assert.Equal("Blue Red", Found(960, 540));
        red.Lift = 50;
        Assert.Equal("Red Blue", Found(960, 540));
        Assert.Equal(SKColors.Red, ColorAt(960, 540));
        // Behind the viewer's eye.
        red.Lift = 3000;
        Assert.Equal("Blue", Found(960, 540));
    }

    [Fact]
    public void AFrameInWhichNothingChangesAllocatesAndArrangesNothing()
    {
        for (var i = 0; i < 50; i++)
            Add(root, "Block", SKColors.Red, i);
        using var surface = SKSurface.Create(new SKImageInfo(192, 108));
        void Frames()
        {
            for (var i = 0; i < 100; i++)
            {
                host.Step(.01);
                host.Draw(surface.Canvas);
            }
        }
        Frames();
        var (arranged, builds) = (host.Layout.Arranged, host.Display.Builds);
        Allocations.None(Frames);
        Assert.Equal((arranged, builds), (host.Layout.Arranged, host.Display.Builds));
    }
}
