using System.Text;
using Gallery;
using SkiaSharp;

namespace Engine.Tests;

/// <summary>Small templates that would end the process, hang it or fill the memory.</summary>
public sealed class HarmfulTemplateTests : IDisposable
{
    private readonly HeadlessHost host = new();

    public HarmfulTemplateTests() => SampleGame.Start(host);

    public void Dispose() => host.Dispose();

    [Theory]
    [InlineData("<Node>", "</Node>", 100_000)]
    [InlineData("<step>", "</step>", 200)]
    public void AFileMayNestOnlySoDeep(string start, string end, int depth) =>
        Assert.Contains("more than 128 deep", Assert.Throws<ContentException>(() => Show(Repeat(start, depth) + Repeat(end, depth))).Message);

    // Each template of the chain has the part in square brackets ten times, and "Next" is the one after it.
    [Theory]
    [InlineData(9, "<Node>[<Next/>]</Node>", "more than 20000 elements")]
    [InlineData(9, "<Next>[<Slot/>]</Next>", "more than 20000 elements")]
    [InlineData(9, "<Next a='[$a]'><Param name='a' value='laugh'/></Next>", "characters")]
    [InlineData(5000, "<Next/>[]", "more than 128 deep")]
    public void TemplatesMayUnfoldOnlySoFar(int length, string link, string reason)
    {
        var text = link.Split('[', ']') is [var before, var repeated, var after] ? before + Repeat(repeated, 10) + after : link;
        Add([.. Enumerable.Range(0, length).Select(i => ($"Link{i}", text.Replace("Next", $"Link{i + 1}"))), ($"Link{length}", "<Node><Param name='a' value=''/></Node>")]);
        var problem = Assert.Single(Assert.Throws<ContentException>(() => Show("<Link0><Node/></Link0>")).Problems);
        Assert.Contains(reason, problem.Text);
    }

    [Theory]
    [InlineData("<Row width='500'><Text>&lt;size=1e9>Hello</Text><Text>you</Text></Row>", "<size=1e9>")]
    [InlineData("<Text shadow='black 0 2 4'>&lt;size=4000>Hello</Text>", "<size=4000>")]
    [InlineData("<Text>&lt;cspace=1e30>Hello</Text>", "<cspace=1e30>")]
    [InlineData("<Text fontSize='4000'>Hello</Text>", "Size can't be 4000")]
    [InlineData("<Text shadow='black 0 2 9000'>Hello</Text>", "Shadow can't be 9000")]
    [InlineData("<Deck left='2147483647'/>", "Count is 2147483647")]
    [InlineData("<PunchingIndicator numOfPunchesPerCycle='2147483647'/>", "at most 100")]
    [InlineData("<Particles burst='2147483647'/>", "particles would live at once")]
    [InlineData("<Particles rate='1e30' prewarm='1'/>", "particles would live at once")]
    public void ValuesBeyondTheirLimitAreErrorsAndTheScreenGoesOn(string template, string error)
    {
        Show(template);
        Assert.Contains(error, Assert.Single(host.TakeErrors()).Text);
    }

    [Fact]
    public void ARowEndsWhereFloatsLoseWhatIsMissing() =>
        Assert.Equal(1e9f, Show("<Row width='1e9'><Row><Node size='1e9 10'/></Row><Node size='10 10'/></Row>").Children[0].Width);

    [Fact]
    public void StylesThatAreEachOthersBaseEnd()
    {
        Add([("themes/circle", "<Theme><Text name='a' style='b' weight='700'/><Text name='b' style='a'/></Theme>")]);
        host.Templates.Theme = host.Templates.ReadTheme("circle");
        Assert.Equal(700, host.TextNames.Materials["b"].Weight);
    }

    [Fact]
    public void TheShadowOfALongTextTakesLittleMemory()
    {
        using var font = new SKFont(Fonts.Face(Fonts.Standard, 400), TextStyle.Largest);
        using var letters = SKTextBlob.Create(Repeat("Hello ", 100), font)!;
        using var shadow = new SoftShadow(letters, new(new(0, 0, 0), 0, 2, Blur: 4));
        Assert.InRange(shadow.Pixels.Width, 2000, 2049);
    }

    private Node Show(string template)
    {
        Add([("Harmful", template)]);
        var node = host.Templates.Open("Harmful", host.Scenes.Open("Test", SceneContent.From(_ => { })).Root);
        host.Step(.01);
        host.ReadFrame().Dispose();
        return node;
    }

    private void Add((string Name, string Text)[] files) =>
        host.Templates.Add("test", files.Select(file => KeyValuePair.Create(file.Name + ".xml", () => (Stream)new MemoryStream(Encoding.UTF8.GetBytes(file.Text)))));

    private static string Repeat(string text, int count) => string.Concat(Enumerable.Repeat(text, count));
}
