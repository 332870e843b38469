using System.Numerics;
using System.Text;
using SkiaSharp;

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
    public void TagsNameWhatThemeAndHostHave()
    {
        host.Pictures.Add(Pictures());
        Write("themes/test.xml", """
            <Theme>
              <Colors soft="#00FF00"/>
              <Text name="bold" weight="700" fontSize="50"/>
              <Text name="gold" style="bold" color="soft" outline="#FF0000 3"/>
            </Theme>
            """);
        Write("templates/prize.xml", """<Text sprites="icon-gem coin" material="bold"><![CDATA[<sprite=1>5 <color=soft>a<material=gold>b <sprite=2>]]></Text>""");
        host.Templates.Theme = host.Templates.ReadTheme("test");
        var prize = host.Templates.Open("prize", plate.Parent!).Get<Text>()!;
        // The number 2 has no picture, so its tag stays.
        Assert.Equal("\u20615 ab <sprite=2>", prize.Layout.Text);
        prize.Node.Size = new(600, 100);
        using var picture = host.Picture();
        using var pixels = SKBitmap.FromImage(picture);
        Assert.Superset(new HashSet<SKColor> { SKColors.Blue, SKColors.Lime, SKColors.Red }, pixels.Pixels.ToHashSet());

        prize.Material = "bolt";
        _ = prize.PreferredWidth;
        Assert.Contains("'bolt'", Assert.Single(host.TakeErrors()).Text);
    }

    [Fact]
    public void PicturesInTextsAreSharpInEachScaleThatIsShown()
    {
        host.Pictures.Add(Pictures());
        var texts = new List<Text>();
        foreach (var place in new[] { 0, 1 })
        {
            _ = new Node(plate.Parent!, "Prize", node =>
            {
                node.Size = new(300, 100);
                node.X = 300 * place;
                node.Scale = new(.02f);
                texts.Add(node.Add<Text>());
            });
            (texts[place].Sprites, texts[place].FontSize, texts[place].Content) = (["flag"], 60, "<sprite=0>");
        }
        for (var step = 0; step < 30; step++)
        {
            host.Step(.1);
            // As in a window, where nobody waits for a size that changes from frame to frame.
            host.ReadFrame().Dispose();
            host.Pictures.FinishDrawing();
            (texts[0].Node.Scale, texts[1].Node.Scale) = (new(1), new(.6f));
        }
        using var frame = host.ReadFrame();
        using var pixels = SKBitmap.FromImage(frame);
        foreach (var text in texts)
        {
            var place = SKRectI.Round(text.Node.CanvasBounds);
            var seen = Enumerable.Range(place.Left, place.Width).Select(x => pixels.GetPixel(x, place.MidY));
            Assert.Superset(new HashSet<SKColor> { SKColors.Blue, SKColors.Lime }, seen.ToHashSet());
        }
    }

    private void Write(string path, string text) =>
        host.Templates.Add("test", [KeyValuePair.Create(path, () => (Stream)new MemoryStream(Encoding.UTF8.GetBytes(text)))]);

    private static PictureSource Pictures()
    {
        var source = new PictureSource("test");
        source.Add("coin.svg", PictureFiles.Svg(10, 10, "<rect width='10' height='10' fill='blue'/>"));
        source.Add("flag.svg", PictureFiles.Svg(10, 10, "<rect width='5' height='10' fill='blue'/><rect x='5' width='5' height='10' fill='lime'/>"));
        return source;
    }
}
