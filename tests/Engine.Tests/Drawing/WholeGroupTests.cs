using SkiaSharp;

namespace Engine.Tests;

/// <summary>What is built of several pictures, such as a person, is never seen in parts.</summary>
public sealed class WholeGroupTests : IDisposable
{
    private static readonly SKColor Red = new(255, 0, 0);
    private static readonly SKColor Green = new(0, 255, 0);
    private static readonly SKColor Blue = new(0, 0, 255);
    private static readonly SKColor Black = new(0, 0, 0);
    private static readonly SKColor White = new(255, 255, 255);

    private readonly HeadlessHost host = new(192, 108);
    private readonly PictureSource source = new("test");

    public WholeGroupTests()
    {
        host.Pictures.Add(source);
        foreach (var (name, color) in new[] { ("red", "#f00"), ("green", "#0f0"), ("white", "#fff") })
            source.Add(name + ".svg", Plain(color));
    }

    public void Dispose() => host.Dispose();

    /// <param name="isCached">As in a portrait, whose layers are drawn as one image.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void APersonAppearsWhenAllLayersAreThere(bool isCached)
    {
        using var gate = source.AddHeld("late.svg", Plain("#00f"));
        var portrait = new Node(host.Root) { Size = new(1000, 500) };
        portrait.Add(new Mask { IsCached = isCached });
        var neutral = AddLayer(portrait, x: 0, "white");
        neutral.Node.Width = 1000;
        neutral.Node.Active = false;
        var person = new Node(portrait) { Size = new(1000, 500) };
        person.Add(new Group { IsWhole = true, StandIn = neutral });
        var left = AddLayer(person, x: -250, "red");
        var right = AddLayer(person, x: 250, "late");

        Assert.Equal((White, White), LookAfter(neutral, left));
        gate.Set();
        Assert.Equal((Red, Blue), LookAfter(right));
    }

    [Fact]
    public void LayersThatAreDrawnAsOneImageAlsoChangeTogether()
    {
        using var gate = source.AddHeld("late.svg", Plain("#00f"));
        var portrait = new Node(host.Root) { Size = new(1000, 500) };
        portrait.Add(new Mask { IsCached = true });
        var left = AddLayer(portrait, x: -250, "red");
        Assert.Equal((Red, Red), LookAfter(left, AddLayer(portrait, x: 250, "red")));

        left.Art = "green";
        var right = AddLayer(portrait, x: 250, "late");
        Assert.Equal((Red, Red), LookAfter(left));
        gate.Set();
        Assert.Equal((Green, Blue), LookAfter(right));
    }

    [Fact]
    public void APopupWaitsForThePicturesThatCanBeSeenButNotForLaterOnes()
    {
        using var gate = source.AddHeld("late.svg", Plain("#00f"));
        using var never = source.AddHeld("never.svg", Plain("#fff"));
        var popup = new Node(host.Root) { Size = new(1000, 500) };
        popup.Add(new Group { AppearsWhole = true });
        var list = new Node(popup) { Size = new(1000, 500) };
        list.Add(new Mask());
        var left = AddLayer(list, x: -250, "red");
        var right = AddLayer(list, x: 250, "late");
        AddLayer(list, x: 1250, "never");
        Assert.Equal((Black, Black), LookAfter(left));

        gate.Set();
        Assert.Equal((Red, Blue), LookAfter(right));

        AddLayer(list, x: 250, "never");
        Assert.Equal((Red, Blue), LookAfter(right));
        never.Set();
    }

    private static byte[] Plain(string color) => PictureFiles.Svg(500, 500, $"<rect width='500' height='500' fill='{color}'/>");

    private static Picture AddLayer(Node parent, float x, string art)
    {
        var picture = new Picture { Art = art };
        new Node(parent) { Size = new(500), Position = new(x, 0) }.Add(picture);
        return picture;
    }

    /// <summary>The colours on the left and on the right, once a window would show these pictures.</summary>
    private (SKColor Left, SKColor Right) LookAfter(params Picture[] pictures)
    {
        host.RunUntil(() =>
        {
            host.ReadFrame().Dispose();
            return pictures.All(picture => picture.HasArrived);
        }, "the pictures");
        using var frame = host.ReadFrame();
        using var pixels = SKBitmap.FromImage(frame);
        return (pixels.GetPixel(71, 54), pixels.GetPixel(121, 54));
    }
}
