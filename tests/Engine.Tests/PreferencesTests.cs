namespace Engine.Tests;

public sealed class PreferencesTests : IDisposable
{
    private readonly TemporaryFolder folder = new();
    private readonly Log log = new();
    private readonly List<LogLine> lines = [];

    public PreferencesTests() => log.Written += lines.Add;

    public void Dispose() => folder.Dispose();

    private string Stored => Path.Combine(folder.Place.Data, "preferences.json");

    private Preferences Open() => new(folder.Place, log);

    [Fact]
    public void Values_of_each_type_outlive_the_program()
    {
        using (var first = Open())
        {
            first.SetInt("SFX", 60);
            first.SetFloat("volume", 1f);
            first.SetFloat("odd", float.NaN);
            first.SetText("name", "דנה \"♥\" \ud83c");
            first.SetInt("retyped", 5);
            first.SetText("retyped", "five");
            first.SetInt("gone", 1);
            first.Delete("gone");
        }
        using var second = Open();
        Assert.Equal((60, 1f, float.NaN), (second.GetInt("SFX"), second.GetFloat("volume"), second.GetFloat("odd")));
        Assert.StartsWith("דנה \"♥\" ", second.GetText("name"));
        Assert.Equal(("five", 7), (second.GetText("retyped"), second.GetInt("retyped", 7)));
        Assert.False(second.Has("gone"));
        Assert.Equal(0.5f, second.GetFloat("SFX", 0.5f));
        second.DeleteAll();
        Assert.False(second.Has("SFX"));
        Assert.Empty(lines);
    }

    [Fact]
    public void Two_programs_that_start_at_once_agree_on_a_text()
    {
        using var first = Open();
        using var second = Open();
        Assert.Equal("his", first.AgreeOn("device", "his"));
        second.SetInt("SFX", 60);
        Assert.Equal("his", second.AgreeOn("device", "hers"));
        Assert.Equal(("his", 60), (Open().GetText("device"), Open().GetInt("SFX")));
    }

    [Fact]
    public async Task Later_flushes_win_over_earlier_ones()
    {
        using var preferences = Open();
        for (int i = 0; i <= 50; i++)
        {
            preferences.SetInt("count", i);
            _ = preferences.Flush();
        }
        await preferences.Flush();
        Assert.Equal(50, Open().GetInt("count"));
    }

    [Theory]
    [InlineData("")]
    [InlineData("null")]
    [InlineData("{\"ints\": {\"SFX\": 60}, \"tex")]
    public void A_damaged_file_is_set_aside_and_reported(string content)
    {
        Directory.CreateDirectory(folder.Place.Data);
        File.WriteAllText(Stored, content);
        using (var preferences = Open())
        {
            Assert.Equal(80, preferences.GetInt("SFX", 80));
            preferences.SetInt("SFX", 70);
        }
        Assert.Equal(content, File.ReadAllText(Stored + ".damaged"));
        Assert.Contains(Stored + ".damaged", Assert.Single(lines).Text);
        Assert.Equal(70, Open().GetInt("SFX"));
    }

    [Fact]
    public void A_damaged_file_costs_nothing_but_deleted_values_stay_deleted()
    {
        using (var first = Open())
            first.SetText("device", "old");
        File.WriteAllText(Stored, "{\"texts\": {\"dev");
        // The first program after it may be killed before it writes anything.
        Assert.Equal("old", Open().GetText("device"));
        using (var later = Open())
        {
            Assert.Equal("old", later.GetText("device"));
            later.DeleteAll();
        }
        File.WriteAllText(Stored, "");
        Assert.False(Open().Has("device"));
    }

    [Fact]
    public void One_bad_value_does_not_cost_the_others()
    {
        WholeFile.Write(Stored, """{"ints": {"SFX": "loud"}, "floats": null, "texts": {"half": "\ud83c", "device": "old"}}"""u8.ToArray());
        using var preferences = Open();
        Assert.Equal(("old", 80), (preferences.GetText("device"), preferences.GetInt("SFX", 80)));
        Assert.Equal([LogLevel.Warning, LogLevel.Warning], lines.Select(line => line.Level));
    }

    [Fact]
    public void A_file_that_stays_locked_is_an_error_and_keeps_its_values()
    {
        using (var first = Open())
            first.SetText("device", "old");
        using (File.Open(Stored, FileMode.Open, FileAccess.Read, FileShare.None))
            Assert.Contains(Stored, Assert.Throws<IOException>(() => new Preferences(folder.Place, log, patience: TimeSpan.Zero)).Message);
        Assert.Equal("old", Open().GetText("device"));
    }

    [Fact]
    public async Task Two_programs_keep_each_others_changes()
    {
        using (var before = Open())
        {
            before.SetInt("changed", 1);
            before.SetInt("deleted", 1);
        }
        Preferences[] programs = [.. Enumerable.Range(0, 2).Select(_ => new Preferences(folder.Place, log, patience: TimeSpan.FromMinutes(1)))];
        programs[0].SetInt("changed", 2);
        programs[1].Delete("deleted");
        for (int i = 0; i < 20; i++)
        {
            programs[i % 2].SetInt($"purchase {i}", i);
            _ = programs[i % 2].Flush();
        }
        await Task.WhenAll(programs.Select(program => program.Flush()));
        var after = Open();
        Assert.Equal((2, false), (after.GetInt("changed"), after.Has("deleted")));
        Assert.All(Enumerable.Range(0, 20), i => Assert.Equal(i, after.GetInt($"purchase {i}", -1)));

        programs[0].DeleteAll();
        programs[0].SetInt("changed", 3);
        await programs[0].Flush();
        Assert.Equal((3, false), (Open().GetInt("changed"), Open().Has("purchase 1")));
        Assert.Empty(lines);
    }

    /// <summary>Windows refuses to replace a file that somebody reads, and to open one that is just being replaced.</summary>
    [Fact]
    public async Task A_second_start_does_not_disturb_a_program_that_writes()
    {
        using var first = Open();
        first.SetInt("count", 0);
        await first.Flush();
        var writing = Task.Run(async () =>
        {
            for (int i = 1; i <= 30; i++)
            {
                first.SetInt("count", i);
                await first.Flush();
            }
        });
        while (!writing.IsCompleted)
            Assert.True(Open().Has("count"));
        await writing;
        Assert.Empty(lines);
    }

    [Fact]
    public async Task What_could_not_be_written_is_written_by_the_next_flush()
    {
        using var preferences = Open();
        preferences.SetInt("coins", 5);
        File.WriteAllText(folder.Place.Data, "a file where the folder should be");
        await preferences.Flush();
        Assert.Equal(LogLevel.Error, Assert.Single(lines).Level);
        File.Delete(folder.Place.Data);
        await preferences.Flush();
        Assert.Equal(5, Open().GetInt("coins"));
    }

    [Theory]
    [InlineData(null, null, "/home/ann/.local/share/rummy", "/home/ann/.cache/rummy")]
    [InlineData("/data", "/fast", "/data/rummy", "/fast/rummy")]
    [InlineData("", "relative/cache", "/home/ann/.local/share/rummy", "/home/ann/.cache/rummy")]
    public void The_data_folder_follows_the_desktop_convention(string? data, string? cache, string expectedData, string expectedCache)
    {
        Assert.SkipWhen(OperatingSystem.IsWindows(), "It has a convention of its own.");
        var place = DataFolder.OfDesktop("rummy", "/home/ann", name => name == "XDG_DATA_HOME" ? data : cache);
        Assert.Equal(new DataFolder(expectedData, expectedCache), place);
    }
}
