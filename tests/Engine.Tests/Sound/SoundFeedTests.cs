namespace Engine.Tests;

/// <summary>What a device gets to hear.</summary>
public sealed class SoundFeedTests : IDisposable
{
    private const int Rate = 6000;
    private const int Frame = Rate / 60;

    private sealed class HearingHost(ISoundDevice device) : HeadlessHost
    {
        protected override ISoundDevice OpenSoundDevice() => device;
    }

    private readonly RecordingDevice device = new();
    private readonly HeadlessHost host;

    public SoundFeedTests() => host = new HearingHost(device);

    public void Dispose() => host.Dispose();

    private List<float> Heard => device.Heard;

    private SoundClip Clip(string name, int length, Func<int, int> wave)
    {
        var clip = host.AddSound(name, TestSounds.Wav(Rate, [.. Enumerable.Range(0, length).Select(i => (short)wave(i))]));
        Decode(clip);
        return clip;
    }

    private static void Decode(SoundClip clip) => clip.Samples().Wait(TestContext.Current.CancellationToken);

    private void Run(int steps)
    {
        for (var i = 0; i < steps; i++)
        {
            host.Step(1.0 / 60);
            device.Play(Frame);
        }
    }

    [Fact]
    public void ALoopJoinsWithoutAGapAlsoWhenTheProgramStalls()
    {
        host.Sound.Play(Clip("loop", 1234, i => i + 1), loop: true);
        Run(30);
        device.Play(Rate);
        host.Step(1);
        Run(90);
        Assert.Equal(Enumerable.Range(0, Heard.Count).Select(i => i % 1234 + 1f), Heard);
    }

    [Fact]
    public void ASoundIsHeardWholeAndThenLetsGoOfTheDevice()
    {
        const int length = 3 * Rate + 7;
        host.Sound.Play(Clip("long", length, i => i + 1));
        Run(60 * 4);
        Assert.Equal(Enumerable.Range(1, length).Select(i => (float)i), Heard.Take(length));
        Assert.All(Heard.Skip(length), sample => Assert.Equal(0, sample));
        Assert.Equal(0, device.Streams);
    }

    [Fact]
    public void VolumesOfSoundAndGroupMultiplyAndMuteKeepsThePlace()
    {
        host.Sound.Play(Clip("music", 6 * Rate, i => i / Rate + 1), SoundGroup.Music, volume: .5f);
        host.Sound.Play(Clip("effect", 6 * Rate, i => 1000));
        host.Sound[SoundGroup.Music].Volume = .5f;
        Run(30);
        Assert.Equal(1000.25f, Heard[^1]);
        host.Sound[SoundGroup.Effects].Muted = true;
        host.Sound[SoundGroup.Music].Muted = true;
        Run(60);
        Assert.Equal(0, Heard[^1]);
        host.Sound[SoundGroup.Music].Muted = false;
        Run(60);
        Assert.Equal(.75f, Heard[^1]);
    }

    [Fact]
    public void SoundsOfOneStepStayTogetherAfterAPause()
    {
        // As long as they stay together, one cancels the other out.
        host.Sound.Play(Clip("first", 1000, i => i), loop: true);
        host.Sound.Play(Clip("second", 3000, i => -(i % 1000)), loop: true);
        Run(20);
        host.SetMinimised(true);
        Run(20);
        host.SetMinimised(false);
        Run(20);
        Assert.All(Heard, sample => Assert.Equal(0, sample));
        Assert.Equal(2, device.Streams);
    }

    [Fact]
    public void CutsAndResumesDoNotClick()
    {
        var sound = host.Sound.Play(Clip("flat", 2 * Rate, i => Math.Min(i * 100, 10000)));
        Run(30);
        sound.Pause();
        Run(30);
        sound.Resume();
        Run(30);
        sound.Stop();
        Run(30);
        Assert.True(Heard.Zip(Heard.Skip(1), (a, b) => Math.Abs(a - b)).Max() < 300);
        Assert.Equal([10000, 0, 10000, 0], new[] { 30, 60, 90, 120 }.Select(step => Heard[step * Frame - 1]));
        Assert.Equal(0, device.Streams);

        // The device may be a little ahead and through with it.
        var end = Heard.Count + 60;
        sound = host.Sound.Play(Clip("short", 60, _ => 5000));
        host.Step(0);
        device.Play(Frame);
        sound.Stop();
        Run(3);
        Assert.All(Heard.Skip(end), sample => Assert.Equal(0, sample));
    }

    [Fact]
    public void MusicComesAndGoesSoftly()
    {
        var music = host.Sound.Play(Clip("flat", 600, _ => 10000), loop: true, volume: 0, fadeIn: .5, fadeOut: .5);
        Run(60);
        music.Volume = 1;
        Run(60);
        music.Volume = 0;
        Run(60);
        music.Volume = 1;
        Run(60);
        Assert.Equal([0, 10000, 0, 10000], new[] { 60, 120, 180, 240 }.Select(step => Heard[step * Frame - 1]));
        Assert.InRange(Heard[70 * Frame], 1000, 5000);

        music.Stop();
        host.Step(1);
        device.Play(Frame);
        Assert.InRange(Heard[^1], 5000, 9990);
        Run(30);
        Assert.Equal(0, Heard[^1]);
        Assert.True(Heard.Zip(Heard.Skip(1), (a, b) => Math.Abs(a - b)).Max() < 2000);
    }

    [Fact]
    public void AShortSoundIsHeardThoughItsSamplesComeAfterItsEnd()
    {
        var (clip, decode) = LateClip(1, 2, 3);
        var sound = host.Sound.Play(clip);
        Run(3);
        Assert.True(sound.HasFinished);
        decode();
        Run(1);
        Assert.Equal([1, 2, 3, 0], Heard.Skip(3 * Frame).Take(4));
    }

    [Fact]
    public void MusicIsHeardFromItsBeginningThoughItsSamplesComeLate()
    {
        var (clip, decode) = LateClip([.. Enumerable.Range(0, 2 * Rate).Select(i => (short)i)]);
        host.Sound.Play(clip, loop: true, fadeIn: .5);
        Run(60);
        decode();
        Run(45);
        Assert.All(Heard.Skip(60 * Frame).Take(5 * Frame).Select((sample, i) => (sample, i)), each => Assert.InRange(each.sample, 0, each.i / 4f));
        Assert.Equal(45 * Frame - 1, Heard[^1]);
    }

    /// <summary>A sound whose samples are there when the answer's action is called.</summary>
    private (SoundClip Clip, Action Decode) LateClip(params short[] samples)
    {
        var gate = new ManualResetEventSlim();
        var file = TestSounds.Wav(Rate, samples);
        var isFirst = true;
        host.SoundStore.Add(["late.wav"], _ =>
        {
            if (!isFirst)
                gate.Wait();
            isFirst = false;
            return new MemoryStream(file);
        });
        var clip = host.SoundStore.Get("late");
        return (clip, Open);

        void Open()
        {
            gate.Set();
            Decode(clip);
        }
    }

    [Fact]
    public void ADeviceThatOpensLateJoinsInWhereTheSoundIs()
    {
        device.IsOpen = false;
        host.Sound.Play(Clip("long", 3 * Rate, i => i));
        Run(60);
        device.IsOpen = true;
        Run(60);
        Assert.Equal(2 * Rate - 1 + Frame, Heard[^1]);
    }
}
