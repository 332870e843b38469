namespace Engine.Tests;

public sealed class SoundStoreTests
{
    private readonly List<LogLine> lines = [];
    private readonly Log log = new();

    public SoundStoreTests() => log.Written += lines.Add;

    [Theory]
    [InlineData(8, false, "00 80 FF C0")]
    [InlineData(16, false, "0080 0000 007F 0040")]
    [InlineData(24, false, "FF0080 FF0000 FF007F FF0040")]
    [InlineData(32, false, "FFFF0080 FFFF0000 FFFF007F FFFF0040")]
    [InlineData(32, true, "000080BF 00000000 00007E3F 0000003F")]
    public async Task WavFilesOfEveryKindDecodeAlike(int bits, bool floats, string data)
    {
        var store = new SoundStore(log);
        store.Add(["a.wav"], _ => new MemoryStream(TestSounds.Wav(4, 2, Convert.FromHexString(data.Replace(" ", "")), bits, floats)));
        var clip = store.Get("a");
        Assert.Equal(.5, clip.Length);
        Assert.Equal([-32768, 0, 32512, 16384], await clip.Samples());
        Assert.Empty(lines);
    }

    [Fact]
    public void NamesAreFoundInAnyCaseAndTheLastAddedComesFirst()
    {
        using var folder = new TemporaryFolder();
        Directory.CreateDirectory(Path.Combine(folder.Path, "Cues"));
        File.WriteAllBytes(Path.Combine(folder.Path, "Cues", "Knock.WAV"), TestSounds.Wav(10, new short[10]));
        var store = new SoundStore(log);
        store.AddFolder(folder.Path);
        Assert.Equal(1, store.Get("cues/knock").Length);
        using (store.Add([@"cues\KNOCK.wav", "readme.txt"], _ => new MemoryStream(TestSounds.Wav(10, new short[20]))))
            Assert.Equal(2, store.Get("Cues/knock.ogg").Length);
        Assert.Equal(1, store.Get("cues/knock").Length);
        Assert.Empty(lines);
    }

    [Fact]
    public void MissingAndDamagedSoundsAreReportedOnceAndStaySilent()
    {
        var store = new SoundStore(log);
        var files = new Dictionary<string, byte[]>
        {
            ["text.ogg"] = "OggS is a nice beginning"u8.ToArray(),
            ["cut.wav"] = TestSounds.Wav(10, new short[20])[..40],
            ["empty.ogg"] = [],
            ["endless.ogg"] = TestSounds.OggHead(rate: 48_000, frames: 250_000_000),
        };
        store.Add(files.Keys, name => new MemoryStream(files[name]));
        foreach (var name in new[] { "nowhere", "text", "cut", "empty", "endless", "nowhere", "text" })
            Assert.Equal(0, store.Get(name).Length);
        Assert.Equal(["nowhere", "text", "cut", "empty", "endless"], lines.Select(line => line.Text.Split('\'')[1]));
    }

    [Fact]
    public void DecodedSoundsThatWereNotUsedForLongAreLetGo()
    {
        var store = new SoundStore(log, cacheBytes: 100);
        store.Add(["0.wav", "1.wav", "2.wav"], _ => new MemoryStream(TestSounds.Wav(10, new short[20])));
        var first = store.Get("0").Samples();
        var second = store.Get("1").Samples();
        Assert.Same(first, store.Get("0").Samples());
        store.Get("2").Samples();
        Assert.Same(first, store.Get("0").Samples());
        Assert.NotSame(second, store.Get("1").Samples());
        Assert.InRange(store.CachedBytes, 40, 100);
    }
}
