using System.Text;
using Gallery;
using LocalServer;

namespace Engine.Tests;

public sealed class ContentCheckTests
{
    [Fact]
    public void TheGamesOwnContentHasNoMistakes()
    {
        using var host = new HeadlessHost();
        SampleGame.Start(host);
        Assert.NotEmpty(host.Templates.Names);
        var mistakes = string.Join('\n', new ContentCheck(host).Run());
        Assert.True(mistakes == "", mistakes);
    }

    [Fact]
    public void TheHostedBundlesHaveNoMistakes()
    {
        using var host = new HeadlessHost();
        SampleGame.Start(host);
        var hosted = new HostedFiles(host.DataFolder.Data);
        hosted.Put("Wrong.bundle/templates/Wrong.xml", "<Picture art='winter-flake'/>");
        var problems = new ContentCheck(host).Run(hosted.Bundles.Select(path => (path, hosted.Read(path)!)));
        // The one mistake shows that bundles are opened, and that none finds the files of another.
        Assert.StartsWith("Wrong.bundle/templates/Wrong.xml(1,10): there is no picture 'winter-flake'.", Assert.Single(problems).ToString());
    }

    [Fact]
    public void ItOpensWhatIsMadeForItselfAndMeasuresTexts()
    {
        using var host = new HeadlessHost();
        host.Services.Set(new Templates(host));
        host.Templates.Elements.Add(typeof(ContentCheckTests).Assembly);
        host.Templates.Add("test", new Dictionary<string, string>
        {
            ["themes/base.xml"] = "<Theme>\n<Text name='note' siez='26'/></Theme>",
            ["themes/sea.xml"] = "<Theme base='base'><Colors panel='#12442F'/></Theme>",
            ["templates/parts/Button.xml"] = "<Shape size='200 80'><Param name='text'/><Text>$text</Text></Shape>",
            ["templates/Fits.xml"] = "<Node>\n<Button text='Yes'/></Node>",
            ["templates/Long.xml"] = "<Node>\n<Button text='What is far too long for a button'/>\n<Text width='90' height='30'>Two long lines</Text></Node>",
            ["templates/Broken.xml"] = "<Node>\n<Botton/></Node>",
            ["templates/Fails.xml"] = "<FailingView/>",
        }.Select(file => KeyValuePair.Create(file.Key, () => (Stream)new MemoryStream(Encoding.UTF8.GetBytes(file.Value)))));
        Assert.Equal("""
            templates/Broken.xml(2,2): there is no element 'Botton'. Did you mean 'Button'?
            templates/Fails.xml(1,2): in the theme 'sea': FailingView on Fails/Fails: OnStarted failed: No table.
            templates/Long.xml(2,9): the text 'What is far too long for a button' needs 515 x 41 and has 200 x 80.
            templates/Long.xml(3,30): the text 'Two long lines' needs 75 x 131 and has 90 x 30.
            themes/base.xml(2,19): Text has no 'siez'. Did you mean 'size'?
            """, string.Join('\n', new ContentCheck(host).Run()).Replace("test/", ""));
    }
}

[Element]
public sealed class FailingView : Component
{
    protected internal override void OnStarted() => throw new InvalidOperationException("No table.");
}
