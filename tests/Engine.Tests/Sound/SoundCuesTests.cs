namespace Engine.Tests;

public sealed class SoundCuesTests : IDisposable
{
    private readonly HeadlessHost host = new();
    private readonly TemporaryFolder folder = new();
    private readonly SoundCues cues;

    public SoundCuesTests() => cues = new(host.SoundStore, host.Sound, host.Log);

    public void Dispose()
    {
        folder.Dispose();
        host.Dispose();
    }

    private void Read(string table)
    {
        var path = Path.Combine(folder.Path, "cues.json");
        File.WriteAllText(path, table);
        cues.Read(path);
    }

    private string Play(string name, object? choice = null) => cues.Play(name, choice).Clip.Name;

    [Fact]
    public void ACueFindsItsSoundByChoiceVariantAndChance()
    {
        foreach (var name in new[] { "a", "b", "c" })
            host.AddSound(name, 1);
        Read("""
            {
              "Open(true)": {"file": "a.ogg"},
              "Open(false)": {"file": "b.ogg"},
              "Knock": {"file": "a.ogg", "also": "m_knock", "volume": 0.5, "loop": true, "group": "music", "when": "a player knocks"},
              "Knock(tiles)": {"file": "b.ogg"},
              "Any": {"file": "a.ogg", "or": ["b.ogg", "c.ogg"]}
            }
            """);
        Assert.Equal(("a", "b", "a"), (Play("Open", true), Play("Open", false), Play("Knock")));
        var knock = cues.Play("m_knock");
        Assert.Equal((.5f, true, SoundGroup.Music), (knock.Volume, knock.Loop, knock.Group));
        cues.Variant = "tiles";
        Assert.Equal(("b", "a"), (Play("Knock"), Play("Open", true)));
        Assert.Equal(["a", "b", "c"], Enumerable.Range(0, 50).Select(_ => Play("Any")).Distinct().Order());
    }

    [Fact]
    public void AnUnknownCueIsReportedOnceAndEndsAtOnce()
    {
        host.AddSound("a", 1);
        Read("""{ "Spin(0)": {"file": "a.ogg"} }""");
        var ends = 0;
        for (var i = 0; i < 2; i++)
            cues.Play("Spin", 3).Ended += _ => ends++;
        host.Step(.01);
        Assert.Equal(2, ends);
        Assert.Matches(@"'Spin\(3\)'.*Spin\(0\)", Assert.Single(host.TakeErrors()).Text);
    }

    [Theory]
    [InlineData("""{"file": "b.ogg"}""", "there is no such sound")]
    [InlineData("""{"file": "a.ogg", "also": "First"}""", "taken already")]
    [InlineData("""{"file": "a.ogg", "volum": 1}""", "volum")]
    [InlineData("""{"volume": 1}""", "file")]
    public void MistakesInATableAreReportedWithTheirLine(string second, string expected)
    {
        host.AddSound("a", 1);
        Read($$"""
            {
              "First": {"file": "a.ogg"},
              "Second": {{second}}
            }
            """);
        var error = Assert.Single(host.TakeErrors()).Text;
        Assert.Contains("cues.json(3)", error);
        Assert.Contains(expected, error);
    }

    [Fact]
    public async Task EverySoundOfTheGameIsThereAndAsLongAsItSays()
    {
        var names = host.SoundCues.All.Values.SelectMany(cue => cue.Or.Prepend(cue.File)).Distinct().ToArray();
        Assert.True(names.Length > 200);
        var clips = names.Select(host.SoundStore.Get).ToArray();
        Assert.All(clips, clip => Assert.InRange(clip.Length, .04, 90));
        foreach (var clip in clips.Where((clip, i) => i % 8 == 0))
            Assert.Contains(await clip.Samples(), sample => sample != 0);
    }
}
