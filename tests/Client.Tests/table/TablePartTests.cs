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

    [Theory]
    [InlineData(20.2f, 0, 1)]
    [InlineData(16.95f, .5f, 1)]
    [InlineData(13.8f, 1, 1)]
    [InlineData(11.85f, 1, .5f)]
    [InlineData(9.8f, 1, 0)]
    public void TheRingOfThirtySecondsShadesFromGreenThroughYellowToRed(float secondsLeft, float red, float green)
    {
        TimeRing time = null!;
        _ = new Node(root, "Time", node => time = node.Add<TimeRing>(ring =>
        {
            ring.Ring = node.Add<Shape>();
            (ring.Plenty, ring.Half, ring.Little) = (Green, Gold, Red);
        }));
        time.Left = secondsLeft / 30;
        Assert.Equal(red, time.Ring.Stroke.Red, .001);
        Assert.Equal(green, time.Ring.Stroke.Green, .001);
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
