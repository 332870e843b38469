using Engine;
using rummy;
using SkiaSharp;

namespace Client.Tests;

public sealed class TablePartTests : IDisposable
{
    private static readonly SKColorF Green = new(0, 1, 0), Gold = new(1, 1, 0), Red = new(1, 0, 0);

    private readonly HeadlessHost host = new();
    private readonly Node root;

    public TablePartTests() => root = host.Scenes.Open("Test", SceneContent.From(_ => { })).Root;

    public void Dispose() => host.Dispose();

    [Fact]
    public void TheTimeRunsOutThroughItsColours()
    {
        TimeRing time = null!;
        _ = new Node(root, "Time", node => time = node.Add<TimeRing>(t =>
        {
            (t.Ring, t.Number) = (node.Add<Shape>(), new Node(node).Add<Text>());
            (t.Plenty, t.Half, t.Little, t.Seconds) = (Green, Gold, Red, 10);
        }));
        time.Run();
        var seen = new List<(SKColorF, string)>();
        for (var i = 0; i < 4; i++)
        {
            host.Run(3.2);
            seen.Add((time.Ring.Stroke, time.Number!.Content));
        }
        Assert.Equal([(Green, "7"), (Gold, "4"), (Red, "1"), (Red, "0")], seen);
        Assert.Equal(0, time.Ring.Arc);
    }

    [Fact]
    public void ADeckIsAsHighAsItHasCards()
    {
        CardStack deck = null!;
        _ = new Node(root, "Deck", node => deck = node.Add<CardStack>(stack => stack.Count = 31));
        int Height(int cards)
        {
            deck.Count = cards;
            return deck.Node.Children.Count(layer => layer.Active);
        }
        Assert.Equal([8, 1, 0, 14], new[] { 31, 1, 0, 52 }.Select(Height));
    }
}
