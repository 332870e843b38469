using System.Numerics;
using Engine;
using Velmora.Bits.SharedAssets.Utilities;
using static Velmora.Bits.SharedAssets.Utilities.LayoutRectExtensions;
using static Velmora.Bits.SharedAssets.Utilities.RectConstraintsAdjustment;

namespace Client.Tests;

public sealed class RectTests
{
    private static readonly Rect Bounds = new(0, 0, 100, 100);

    [Theory]
    [InlineData(10, 50, 10, 50, NONE)]
    [InlineData(-50, 100, 0, 50, NONE)]
    [InlineData(100, 5, 70, 30, ADJUSTED_TO_MEET_CONSTRAINTS)]
    [InlineData(-20, 5, 0, 30, ADJUSTED_TO_MEET_CONSTRAINTS)]
    [InlineData(-5, 10, 0, 30, ADJUSTED_TO_MEET_CONSTRAINTS)]
    [InlineData(95, 10, 70, 30, ADJUSTED_TO_MEET_CONSTRAINTS)]
    [InlineData(35, 10, 15, 30, ADJUSTED_TO_MEET_CONSTRAINTS)]
    [InlineData(5, 10, 0, 100, ADJUSTED_TO_MEET_CONSTRAINTS)]
    [InlineData(60, 10, 60, 10, ADJUSTED_BUT_FAILED_TO_MEET_CONSTRAINTS)]
    public void ARectangleIsFittedIntoBoundsAlikeOnBothAxes(float start, float length, float fittedStart, float fittedLength, RectConstraintsAdjustment result)
    {
        Assert.Equal(result, new Rect(start, 20, length, 40).ClosestIntersectionThatMeetsConstraints(Bounds, out var wide, minWidth: 30, minHeight: 10));
        Assert.Equal(result, new Rect(20, start, 40, length).ClosestIntersectionThatMeetsConstraints(Bounds, out var high, minWidth: 10, minHeight: 30));
        Assert.Equal((new Rect(fittedStart, 20, fittedLength, 40), new Rect(20, fittedStart, 40, fittedLength)), (wide, high));
    }

    [Theory]
    [InlineData(10, 10, 20, 20, "10 10 to 20 20")]
    [InlineData(-100, 50, 300, 50, "0 50 to 100 50")]
    [InlineData(50, 50, 50, 250, "50 50 to 50 100")]
    [InlineData(-50, -50, 50, 50, "0 0 to 50 50")]
    [InlineData(-50, 50, -10, 50, null)]
    [InlineData(-50, 10, 10, -50, null)]
    public void ALineIsClipped(float x1, float y1, float x2, float y2, string? clipped)
    {
        var hits = Bounds.IntersectsLine(new(x1, y1, 0), new(x2, y2, 0), out var from, out var to);
        Assert.Equal(clipped, hits ? $"{from.X} {from.Y} to {to.X} {to.Y}" : null);
    }

    [Fact]
    public void TheMaximumEdgesLieOutside()
    {
        Assert.Equal((false, true), (Bounds.Contains(Bounds), Bounds.Covers(Bounds)));
        Assert.Equal((false, default), (Bounds.Intersects(new(100, 0, 10, 10), out var touching), touching));
        Assert.Equal(EdgeFlags.Left | EdgeFlags.Top, Bounds.GetEdges(new(0, 100)));
        Assert.True(Bounds.IsOnEdge(new(100, 500)));
        var point = new Vector3(150, 40, 7);
        Assert.Equal((true, new Vector3(100, 40, 7)), (Bounds.Clamp(ref point), point));
    }

    [Fact]
    public void NodesArePlacedByWhatThePlayerSees()
    {
        using var host = new HeadlessHost();
        var parent = new Node(host.Root) { Size = new(400, 200), Scale = new(2), Position = new(100, 0) };
        var node = new Node(parent) { Size = new(50, 30), Pivot = new(.2f, 1) };
        void Lies(Rect expected, Node seen) => Assert.Equal(expected, seen.GetScreenRect(), (a, b) => a.Approximately(b, .01f));
        Lies(new(660, 340, 800, 400), parent);
        Assert.Equal(new(660, 340), parent.GetWorldCorner(RectCorner.TopLeft));

        var target = new Rect(700, 400, 300, 100);
        node.SetScreenRect(target);
        node.SetScreenRect(target with { width = 0 });
        Lies(target, node);
        Assert.Equal((true, false), (node.ContainsScreenPoint(new(701, 401)), node.ContainsScreenPoint(new(701, 501))));
        foreach (var (min, max) in new[] { (0f, 1f), (.5f, .5f) })
        {
            node.SetAnchorsWithCurrentScreenRect(new(min), new(max));
            Lies(target, node);
        }
        node.SetInsetAndSizeFromParentEdgeInterior(Edge.Top, inset: 10, size: 500);
        Lies(new(700, 360, 300, 100), node);
        node.SetInsetAndSizeFromParentEdgeInterior(Edge.Right, inset: -10, size: 60);
        Lies(new(1360, 360, 100, 100), node);
        node.ScaleToWorldHeight(50);
        Assert.Equal(50, node.GetScreenRect().height, .01);
        Lies(parent.GetScreenRect(), node.FillParentSpace());

        var driver = new Node(parent);
        node.SetScreenRect(target);
        driver.BecomeParentAndDriverOf(node);
        Lies(target, node);
        driver.SetScreenRect(Bounds);
        Lies(Bounds, node);
    }
}
