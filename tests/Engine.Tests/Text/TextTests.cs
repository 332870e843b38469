using System.Numerics;

namespace Engine.Tests;

public sealed class TextTests : IDisposable
{
    /// <summary>As large as its only child wants to be within a width.</summary>
    private sealed class Plate : Container
    {
        public const float Widest = 300;

        public override Vector2 Measure(float width) => MeasureOf(Node.Children[0], Math.Min(width, Widest));

        protected internal override void Arrange() => Node.Size = Node.Children[0].Size = Measure(Widest);
    }

    private readonly HeadlessHost host = new();
    private readonly Text text = new();
    private readonly Node plate;

    public TextTests()
    {
        plate = new Node(host.Scenes.Open("Test", SceneContent.From(_ => { })).Root, "Plate", node => node.Add<Plate>());
        _ = new Node(plate, "Text", node => node.Add(text, () => text.Content = "Hello"));
    }

    public void Dispose() => host.Dispose();

    [Fact]
    public void SizesFollowEachChangeInTheSameCall()
    {
        var one = plate.Size;
        Assert.Equal(new TextLayout("Hello", text.Style).Width, one.X, .1f);
        text.Content = "Hello, this is a text for more than one line.";
        Assert.InRange(plate.Width, one.X, Plate.Widest);
        Assert.Equal(text.PreferredHeight, plate.Height);
        Assert.True(plate.Height > one.Y * 2 && text.PreferredWidth > Plate.Widest);
        text.Content = "Hello";
        text.FontSize *= 2;
        Assert.Equal(one.X * 2, plate.Width, .5f);
    }

    [Fact]
    public void ATextIsSetOnceUntilItChanges()
    {
        host.Step(.02);
        host.Picture().Dispose();
        var layout = text.Layout;
        text.Node.X += 10;
        text.Opacity = .5f;
        host.Picture().Dispose();
        Assert.Same(layout, text.Layout);
        text.Weight = 700;
        Assert.NotSame(layout, text.Layout);
    }

    [Fact]
    public void MaterialsAndPicturesComeFromTheHost()
    {
        host.TextNames = new TextNames { Pictures = new TextPictures(), Materials = new Dictionary<string, TextMaterial> { ["big"] = new() { Weight = 700 } } };
        text.Content = "<sprite=1>5";
        var plain = text.PreferredWidth;
        Assert.True(plain < new TextLayout("<sprite=1>5", text.Style).Width);
        text.Material = "big";
        Assert.True(text.PreferredWidth > plain);
        text.Material = "none";
        Assert.Equal(plain, text.PreferredWidth);
        Assert.Contains("'none'", Assert.Single(host.TakeErrors()).Text);
    }
}
