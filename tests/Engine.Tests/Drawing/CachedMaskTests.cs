using System.Numerics;
using SkiaSharp;

namespace Engine.Tests;

public sealed class CachedMaskTests
{
    /// <param name="byThreads">Draws the cached image as in a window without a graphics card. Its threads share only large images.</param>
    [Theory]
    [InlineData(192, 108, false)]
    [InlineData(960, 540, true)]
    public void ACachedMaskLooksLikeAPlainOneAfterEveryChange(int width, int height, bool byThreads)
    {
        using var threads = byThreads ? new DrawingThreads(3) : null;
        using var plain = new Portrait(isCached: false, width, height);
        using var cached = new Portrait(isCached: true, width, height, threads);
        (string Name, Action<Portrait> Apply)[] changes =
        [
            ("the picture arrives", _ => { }),
            ("another picture", portrait => portrait.Picture.Art = "green"),
            ("a colour", portrait => portrait.Ground.Color = new(1, 1, 0)),
            ("a layer moves", portrait => portrait.Picture.Node.Position += new Vector2(100, 0)),
            ("a layer turns", portrait => portrait.Picture.Node.Turn = 90),
            ("a layer fades", portrait => portrait.Picture.Node.Get<Group>()!.Opacity = .5f),
            ("all fades", portrait => portrait.Page.Get<Group>()!.Opacity = .5f),
            ("all moves", portrait => portrait.Page.Position += new Vector2(-300, 400)),
            ("all grows", portrait => portrait.Page.Scale = new(2, 2)),
            ("a layer is hidden", portrait => portrait.Picture.Node.Active = false),
            ("the corners", portrait => portrait.Mask.Corner = 0),
        ];
        foreach (var (name, apply) in changes)
        {
            apply(plain);
            apply(cached);
            var difference = plain.Pixels().Zip(cached.Pixels(), (a, b) => Math.Abs(a - b)).Max();
            // Smooth edges come out a little different; a stale image differs by 60 or more.
            Assert.True(difference <= 32, $"After '{name}' a colour differs by {difference}.");
        }
    }

    [Fact]
    public void MovingTheWholeDrawsNoLayerAgain()
    {
        using var portrait = new Portrait(isCached: true);
        portrait.Pixels();
        var draws = portrait.Picture.Draws;
        for (var i = 0; i < 5; i++)
        {
            portrait.Page.Position += new Vector2(3.3f, 17.7f);
            portrait.Pixels();
        }
        Assert.Equal(draws, portrait.Picture.Draws);
    }

    private sealed class CountedPicture : Picture
    {
        public int Draws { get; private set; }

        protected internal override void Draw(Painter painter)
        {
            Draws++;
            base.Draw(painter);
        }
    }

    /// <summary>A picture on a ground, in a circle.</summary>
    private sealed class Portrait : IDisposable
    {
        private readonly HeadlessHost host;

        public Portrait(bool isCached, int width = 192, int height = 108, DrawingThreads? threads = null)
        {
            host = new(width, height) { DrawingThreads = threads };
            var source = new PictureSource("test");
            foreach (var color in new[] { "blue", "green" })
                source.Add($"{color}.svg", PictureFiles.Svg(200, 200, $"<rect width='100' height='200' fill='{color}'/>"));
            host.Pictures.Add(source);
            Page = new Node(host.Root) { Size = new(400) };
            Page.Add<Group>();
            var face = new Node(Page) { Size = new(400) };
            face.Add(Mask = new() { Corner = 200, IsCached = isCached });
            face.Add(Ground = new() { Color = new(1, 0, 0) });
            new Node(face) { Size = new(200) }.Add(Picture = new() { Art = "blue" });
            Picture.Node.Add<Group>();
        }

        public Node Page { get; }
        public Mask Mask { get; }
        public Shape Ground { get; }
        public CountedPicture Picture { get; }

        public byte[] Pixels()
        {
            using var image = host.Picture();
            using var bitmap = SKBitmap.FromImage(image);
            return bitmap.Bytes;
        }

        public void Dispose() => host.Dispose();
    }
}
