using System.Numerics;

namespace Engine.Tests;

public sealed class PlaceTests : IDisposable
{
    private readonly HeadlessHost host = new();
    private readonly Node root;

    public PlaceTests() => root = host.Scenes.Open("Test", SceneContent.From(_ => { })).Root;

    public void Dispose() => host.Dispose();

    private static void Near(float x, float y, Vector2 found) =>
        Assert.True(Vector2.Distance(new(x, y), found) < .01f, $"expected <{x}, {y}>, found {found}");

    [Theory]
    [InlineData(1920, 1080, 1920, 1080)]
    [InlineData(960, 540, 1920, 1080)]
    [InlineData(800, 600, 1920, 1440)]
    [InlineData(2560, 1080, 2560, 1080)]
    public void TheCanvasFollowsTheWindowsShape(int width, int height, float canvasWidth, float canvasHeight)
    {
        var sizes = 0;
        host.Resized += () => sizes++;
        host.SetSize(width, height);
        Near(canvasWidth, canvasHeight, root.Size);
        Assert.Equal(width == 1920 ? 0 : 1, sizes);
    }

    [Fact]
    public void RectanglesHangOnTheirAnchorsAndTurnAroundTheirPivot()
    {
        var node = new Node(root) { Size = new(200, 100), AnchorMin = new(1, 0), AnchorMax = new(1, 0), Position = new(-100, 50) };
        Near(1820, 50, node.CanvasPosition);
        Near(1720, 0, node.ToCanvas(Vector2.Zero));
        node.Turn = 90;
        Near(1870, -50, node.ToCanvas(Vector2.Zero));
        Near(0, 0, node.FromCanvas(new(1870, -50)));
        node.Turn = 0;
        node.Fill(10, 20, 30, 40);
        Near(1880, 1020, node.Size);
        Near(10, 20, node.ToCanvas(Vector2.Zero));
        node.Width = 100;
        Near(100, 1020, node.Size);
    }

    [Fact]
    public void ANodeKeepsItsPlaceOnTheCanvasUnderANewParentIfAsked()
    {
        var parent = new Node(root) { Size = new(300, 300), Position = new(120, -40), Turn = 30, Scale = new(2, 2) };
        var node = new Node(root) { Size = new(50, 80), Position = new(-200, 10), Turn = -15 };
        var (corner, far) = (node.ToCanvas(Vector2.Zero), node.ToCanvas(new(50, 80)));
        parent.Attach(node, keepPlace: true);
        Near(corner.X, corner.Y, node.ToCanvas(Vector2.Zero));
        Near(far.X, far.Y, node.ToCanvas(new(50, 80)));
        Assert.Equal(-45, node.Turn, 3);
        node.CanvasPosition = new(700, 300);
        Near(700, 300, node.CanvasPosition);
    }

    [Fact]
    public void InSpaceNearerPiecesAreLargerAndPointsOfTheScreenAreFoundOnTheBoard()
    {
        var view = new Node(root, "View", v => v.Add<Perspective>(p => p.Distance = 1000)) { Size = new(1000, 1000) };
        var board = new Node(view, "Board") { Size = new(1000, 1000), Angles = new(40, 0, 0) };
        var tile = new Node(board, "Tile") { Size = new(100, 100), Position = new(200, 300) };
        float WidthOf(Node node) => node.ToCanvas(new(100, 50)).X - node.ToCanvas(new(0, 50)).X;
        var flat = WidthOf(tile);
        Assert.True(flat > 100, "The lower edge of the tilted board comes nearer");
        tile.Lift = 200;
        Assert.True(WidthOf(tile) > flat * 1.1f);
        var seen = board.ToCanvas(new(640, 120));
        Near(640, 120, board.FromCanvas(seen));
        tile.CanvasPosition = new(900, 600);
        tile.Lift = 0;
        tile.CanvasPosition = new(900, 600);
        Near(900, 600, tile.CanvasPosition);
    }
}
