using System.Text;
using SkiaSharp;

namespace Engine.Tests;

/// <summary>Small files that would end the process, hang it, fill the memory or reach outside.</summary>
public sealed class HarmfulPictureTests
{
    [Theory]
    [InlineData("<g id='a'><use href='#b'/></g><g id='b'><use xlink:href='#a'/></g>", "in a circle")]
    [InlineData("<clipPath id='a'><rect style=\"clip-path: URL( '#a' )\"/></clipPath>", "in a circle")]
    [InlineData("<clipPath id='a' clip-path='#a'/>", "in a circle")]
    [InlineData("<linearGradient id='a' href='#a'/><rect width='4' height='4' fill='url(#a)'/>", "in a circle")]
    [InlineData("<g id='a'/><g id='a'><use href='#a'/></g>", "in a circle")]
    [InlineData("<g id='a'><use href='#%61'/></g>", "no element of the file")]
    [InlineData("<g id='a' style='mask: u\\72l(#a)'/>", "without escapes")]
    [InlineData("<style>@import 'http://127.0.0.1:9/a.css';</style>", "<style>")]
    [InlineData("<defs><style>@font-face { font-family: a; src: url(file:///a.ttf) }</style></defs>", "<style>")]
    [InlineData("<?xml-stylesheet href='a.css'?>", "<?xml-stylesheet?>")]
    [InlineData("<image href='file:///a.png' width='8' height='8'/>", "<image>")]
    [InlineData("<use href='other.svg#a'/>", "no element of the file")]
    [InlineData("<rect width='4' height='4' fill='url(http://127.0.0.1:9/a.svg#a)'/>", "no element of the file")]
    public void ReferencesMustEndInsideTheFile(string content, string reason) => AssertRefused(PictureFiles.Svg(8, 8, content), reason);

    [Theory]
    [InlineData("<g>", 20_000, "more than 64 deep")]
    [InlineData("<g opacity='.9'>", 9, "more than 8")]
    public void NestingIsLimited(string group, int depth, string reason) =>
        AssertRefused(PictureFiles.Svg(8, 8, Repeat(group, depth) + Repeat("</g>", depth)), reason);

    [Fact]
    public void UsesMayMultiplyOnlySoFar()
    {
        static byte[] Levels(int count) => PictureFiles.Svg(8, 8, "<rect id='l0' width='4' height='4'/>"
            + string.Concat(Enumerable.Range(1, count).Select(level => $"<g id='l{level}'>{Repeat($"<use href='#l{level - 1}'/>", 10)}</g>")));
        Assert.Equal(new SKSize(8, 8), PictureSource.Check(Levels(2)));
        AssertRefused(Levels(9), "more than 100000 elements");
    }

    [Fact]
    public void SizeIsLimitedBeforeAnythingIsDecoded()
    {
        // What these show would be refused too, but nobody gets that far.
        AssertRefused(PictureFiles.Svg(22_000, 22_000, "<image/>"), "22000 × 22000");
        AssertRefused(PictureFiles.Svg(8000, 8000, "<image/>"), "8000 × 8000");
        AssertRefused(PictureFiles.Png(22_000, 1, SKColors.Red), "22000 × 1");
        AssertRefused(Encoding.UTF8.GetBytes("<svg width='1e39' height='1'/>"), "on a side");
    }

    private static void AssertRefused(byte[] file, string reason) =>
        Assert.Contains(reason, Assert.Throws<InvalidDataException>(() => PictureSource.Check(file)).Message);

    private static string Repeat(string text, int count) => string.Concat(Enumerable.Repeat(text, count));
}
