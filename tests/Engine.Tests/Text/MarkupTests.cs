/*
 * Tests how tags in a text become styled spans. Each theory case goes through Markup.Read with one
 * shared base style, and Describe writes a span as its text followed by what sets it apart from
 * that base. The expected strings therefore show both where spans break and what each tag did, and
 * they depend on the base's size, names and colours.
 */
using SkiaSharp;

namespace Engine.Tests;

public class MarkupTests
{
    private static readonly TextStyle style = new()
    {
        Size = 40,
        Names = new TextNames
        {
            Pictures = new TextPictures(),
            Materials = new Dictionary<string, TextMaterial> { ["Gold"] = new() { Weight = 700, Color = new SKColorF(1, 1, 0) } },
            Colors = new Dictionary<string, SKColorF> { ["soft"] = new(0, 1, 1) },
        },
    };

    /// <summary>
    /// Sizes reckon from the base of 40 and not from the size in force: 50% is 20, +10 is 50, -10
    /// is 30 and 1.5em is 60. A closing tag ends only its own kind, so in the second case b keeps
    /// the size 80 after '&lt;/color&gt;'. Tags with an unknown name or value stay in the text.
    /// </summary>
    [Theory]
    [InlineData("a <b>b</b> c", "a |b:bold| c")]
    [InlineData("<color=#FF0000><size=80>a</color>b</size>c", "a:#FF0000,80|b:80|c")]
    [InlineData("<COLOR=\"#f00\">a<#00ff0080>b</color>c</color>d", "a:#FF0000|b:#00FF0080|c:#FF0000|d")]
    [InlineData("<color=soft>a<material=Gold>b", "a:#00FFFF|b:#FFFF00,bold")]
    [InlineData("<size=50%>a<size=+10>b<size=-10>c<size=1.5em>d<size=60 >e", "a:20|b:50|c:30|d:60|e:60")]
    [InlineData("was <s color=#FF0000>500</s><br><u>now</u>", "was |500:struck #FF0000|\n|now:line")]
    [InlineData("<cspace=-0.05em>a</cspace>b", "a:spacing -2|b")]
    [InlineData("<sprite=1>5 <sprite name=coin> <sprite index=1>", "(1)|5 |(coin)| |(1)")]
    [InlineData("<nobr>12 a-b</nobr> c", "12\u00A0a-\u2060b| c")]
    [InlineData("<name> 3 < 5 > 4 <color=nothing>a</color> <sprite=9> <font=None> <b", "<name> 3 < 5 > 4 <color=nothing>a| <sprite=9> <font=None> <b")]
    public void TagsChangeWhatFollowsAndTheRestStays(string text, string expected) =>
        Assert.Equal(expected, string.Join("|", Markup.Read(text, style).Select(Describe)));

    [Fact]
    public void LiteralTextShowsItsTags() =>
        Assert.Equal("<b>Ann</b><sprite=1>", new TextLayout("<b>Ann</b><sprite=1>", style with { Literal = true }).Text);

    private static string Describe(TextSpan span)
    {
        // A picture is shown by its own name alone, in round brackets, without its style.
        if (span.Style.Picture is { } picture)
            return $"({picture})";
        var text = span.Style.Text;
        List<string> marks = [];
        if (text.Color != style.Color)
            marks.Add(Hex(text.Color));
        if (text.Size != style.Size)
            marks.Add($"{text.Size}");
        if (text.Weight >= 700)
            marks.Add("bold");
        if (text.LetterSpacing != 0)
            marks.Add($"spacing {text.LetterSpacing}");
        // A strike without a colour of its own takes that of the text.
        if (span.Style.Struck)
            marks.Add($"struck {Hex(span.Style.StrikeColor ?? text.Color)}");
        if (span.Style.Underlined)
            marks.Add("line");
        return marks.Count == 0 ? span.Text : $"{span.Text}:{string.Join(",", marks)}";
    }

    /// <summary>
    /// The opacity is added only below 255, so an opaque colour has six digits and '#00ff0080'
    /// keeps its eight.
    /// </summary>
    private static string Hex(SKColorF color)
    {
        var c = (SKColor)color;
        return $"#{c.Red:X2}{c.Green:X2}{c.Blue:X2}{(c.Alpha < 255 ? $"{c.Alpha:X2}" : "")}";
    }
}
