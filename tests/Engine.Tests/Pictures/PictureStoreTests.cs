using System.Collections;
using SkiaSharp;

namespace Engine.Tests;

public sealed class PictureStoreTests : IDisposable
{
    private readonly HeadlessHost host = new();
    private readonly PictureSource source = new("test");

    public PictureStoreTests() => host.Pictures.Add(source);

    private PictureStore Store => host.Pictures;

    public void Dispose() => host.Dispose();

    private PictureHold Hold(string name, float density)
    {
        var hold = Store.Hold(name);
        hold.At(density);
        Store.FinishLoading();
        return hold;
    }

    [Fact]
    public void NamesFindOnlyWhatLiesInTheFolder()
    {
        using var folder = new TemporaryFolder();
        var inside = Directory.CreateDirectory(Path.Combine(folder.Path, "art", "UI")).FullName;
        File.WriteAllBytes(Path.Combine(folder.Path, "secret.png"), PictureFiles.Png(1, 1, SKColors.Red));
        File.WriteAllBytes(Path.Combine(inside, "Coin.png"), PictureFiles.Png(3, 3, SKColors.Red));
        File.WriteAllBytes(Path.Combine(inside, "Coin.svg"), PictureFiles.Svg(5, 5, ""));
        File.CreateSymbolicLink(Path.Combine(inside, "link.png"), Path.Combine(folder.Path, "secret.png"));
        var art = PictureSource.FromFolder(Path.Combine(folder.Path, "art"));
        Store.Add(art);

        Assert.Equal(5, Store.Hold("ui/coin").Size.Width);
        Assert.Equal(3, Store.Hold(@"ui\COIN.PNG").Size.Width);
        foreach (var name in new[] { "../secret", "ui/../../secret.png", Path.Combine(folder.Path, "secret.png"), "ui/link" })
            Assert.False(Store.Has(name), name);
        Store.Remove(art);
        Assert.False(Store.Has("ui/coin"));
    }

    [Fact]
    public void TheVariantGoesFirst()
    {
        source.Add("popup.png", PictureFiles.Png(1, 1, SKColors.Red));
        source.Add("popup-sea.png", PictureFiles.Png(2, 2, SKColors.Red));
        source.Add("coin.png", PictureFiles.Png(3, 3, SKColors.Red));
        Store.Variant = "Sea";
        Assert.Equal((2, 3), (Store.Hold("popup").Size.Width, Store.Hold("coin").Size.Width));
        Store.Variant = null;
        Assert.Equal(1, Store.Hold("popup").Size.Width);
    }

    [Theory]
    [InlineData("missing", "There is no picture 'missing' in test")]
    [InlineData("hafl", "Did you mean 'half'?")]
    [InlineData("cut.svg", "cut.svg can't be shown")]
    [InlineData("noise.png", "noise.png can't be shown")]
    [InlineData("page.svg", "begins with <html>")]
    [InlineData("half.png", "half.png can't be shown")]
    public void WhatCannotBeShownIsReportedOnceByItsName(string name, string message)
    {
        source.Add("cut.svg", PictureFiles.Svg(5, 5, "<path d='")[..^9]);
        source.Add("noise.png", [1, 2, 3]);
        source.Add("page.svg", "<html/>"u8.ToArray());
        source.Add("half.png", PictureFiles.Png(50, 50, SKColors.Red)[..40]);
        for (var i = 0; i < 2; i++)
        {
            using var hold = Hold(name, 1);
            Assert.True(hold.IsMissing);
            Assert.Null(hold.At(1));
        }
        Assert.Contains(message, Assert.Single(host.TakeErrors()).Text);
    }

    [Fact]
    public void ANewSizeIsDrawnOnceItStaysAndTheOldOneServesUntilThen()
    {
        source.Add("disc.svg", PictureFiles.Svg(40, 20, "<circle r='9'/>"));
        var hold = Hold("disc", 1);
        Assert.Equal(40, hold.At(1)!.Width);
        for (var density = 1.1f; density < 2; density += .1f)
        {
            Assert.Equal(40, hold.At(density)!.Width);
            host.Step(.01);
        }
        host.RunUntil(() => hold.At(2)!.Width == 80, "the larger picture");
        source.Add("photo.png", PictureFiles.Png(10, 10, SKColors.Red));
        Assert.Equal(10, Hold("photo", 3).At(3)!.Width);
    }

    [Fact]
    public void APictureIsSharedAndLetGoWhenNobodyHoldsIt()
    {
        source.Add("a.svg", PictureFiles.Svg(100, 100, "<circle r='9'/>"));
        source.Add("b.svg", PictureFiles.Svg(100, 100, "<circle r='9'/>"));
        Store.IdleLimit = 60_000;
        var first = Hold("a", 1);
        var image = first.At(1)!;
        using var second = Store.Hold("A.svg");
        Assert.Same(image, second.At(1));
        Assert.False(Store.FinishLoading());
        first.Dispose();
        first.Dispose();
        Assert.Same(image, second.At(1));

        second.Dispose();
        using (var again = Store.Hold("a"))
            Assert.Same(image, again.At(1));
        Hold("b", 1).Dispose();
        Assert.Equal(0, image.Handle);
        Assert.False(Store.FinishLoading());
    }

    /// <summary>Chance decides whether a worker looks at a picture while nobody wants it, so there are many.</summary>
    [Fact]
    public void WhoLetsGoBeforeAPictureArrivesLeavesNothingBehind()
    {
        for (var number = 0; number < 50; number++)
        {
            source.Add($"{number}.svg", PictureFiles.Svg(100, 100, "<circle r='9'/>"));
            var hold = Store.Hold($"{number}");
            hold.At(1);
            hold.Dispose();
            if (number % 2 == 0)
                Store.FinishDrawing();
            using var next = Store.Hold($"{number}");
            Assert.Null(next.At(1));
            Store.FinishLoading();
            Assert.NotNull(next.At(1));
        }
    }

    /// <param name="comes">Nobody waits longer than he wants for a picture that doesn't come.</param>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void ACoverCanStayUntilAFrameHasHadAllItsPictures(bool comes)
    {
        using var gate = source.AddHeld("slow", PictureFiles.Svg(100, 100, "<circle r='9'/>"));
        var picture = new Picture { Art = "slow" };
        new Node(host.Root) { Size = new(100) }.Add(picture);
        var isOver = false;
        picture.Run(Await());
        ShowFrames(5);
        Assert.False(isOver);
        if (comes)
        {
            gate.Set();
            Store.FinishDrawing();
        }
        ShowFrames(comes ? 2 : 8);
        Assert.True(isOver);
        gate.Set();

        IEnumerator Await()
        {
            yield return Store.Completion(longest: 1);
            isOver = true;
        }

        void ShowFrames(int count)
        {
            for (var i = 0; i < count; i++)
            {
                host.ReadFrame().Dispose();
                host.Step(.1);
            }
        }
    }

    [Fact]
    public void AllArtBesideTheProgramCanBeShown()
    {
        var names = Store.Names.ToArray();
        Assert.True(names.Length > 1000);
        var held = names.Select(name => (name, hold: Store.Hold(name))).ToArray();
        foreach (var (_, hold) in held)
            hold.At(.2f);
        Store.FinishLoading();
        Assert.Equal([], held.Where(picture => IsBlank(picture.hold.At(.2f)!)).Select(picture => picture.name));
    }

    private static bool IsBlank(SKImage image)
    {
        using var pixels = image.PeekPixels();
        return pixels.GetPixelSpan().IndexOfAnyExcept((byte)0) < 0;
    }
}
