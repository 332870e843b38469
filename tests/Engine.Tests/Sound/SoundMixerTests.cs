namespace Engine.Tests;

public sealed class SoundMixerTests : IDisposable
{
    private readonly HeadlessHost host = new();
    private readonly List<string> ends = [];

    public void Dispose() => host.Dispose();

    private PlayingSound Play(string name, double seconds, bool loop = false, float speed = 1)
    {
        var sound = host.Sound.Play(host.AddSound(name, seconds), loop: loop, speed: speed);
        sound.Ended += it => ends.Add($"{it.Clip} {(it.HasFinished ? "finished" : "stopped")}");
        return sound;
    }

    [Fact]
    public void SoundsEndAtTheirTimeWithoutADevice()
    {
        var plain = Play("plain", .5);
        var fast = Play("fast", .5, speed: 2);
        var loop = Play("loop", .3, loop: true);
        host.Run(.25);
        Assert.Equal(["fast finished"], ends);
        Assert.Equal(.25, plain.Position, 6);
        Assert.Equal(.25, loop.Position, 6);
        host.Run(.25 - .001);
        Assert.True(plain.IsPlaying);
        host.Run(.001);
        Assert.False(plain.IsPlaying);
        host.Run(10);
        loop.Stop();
        loop.Stop();
        host.Run(1);
        Assert.Equal(["fast finished", "plain finished", "loop stopped"], ends);
        Assert.Empty(host.Sound.Sounds);
        Assert.False(fast.IsPlaying);
    }

    [Fact]
    public void ALongStepPassesTheEndsInTheirOrder()
    {
        Play("c", 3);
        Play("a", 1);
        var faded = host.Sound.Play(host.AddSound("b", 9), fadeOut: 2);
        faded.Ended += _ => ends.Add("b stopped");
        faded.Stop();
        var cut = Play("cut by a", 2.5);
        host.Sound.Sounds[1].Ended += _ =>
        {
            cut.Stop();
            Play("next", 1);
        };
        host.Step(5);
        Assert.Equal(["a finished", "cut by a stopped", "b stopped", "c finished"], ends);
        host.Step(1);
        Assert.Equal("next finished", ends[^1]);
    }

    [Fact]
    public void PausedSoundsGoOnWhereTheyWere()
    {
        var plain = Play("plain", 1);
        var music = host.Sound.Play(host.AddSound("music", 3), loop: true, fadeIn: .5, fadeOut: .5);
        host.Run(.75);
        plain.Pause();
        music.Pause();
        host.Run(5);
        Assert.Equal(.75, plain.Position, 6);
        Assert.InRange(music.Position, 1.2, 1.25);
        plain.Resume();
        music.Resume();
        music.Resume();
        host.Run(.25);
        Assert.Equal(["plain finished"], ends);
        Assert.Equal(.5, music.Gain, 6);
        music.Stop();
        Assert.True(music.IsPlaying);
        host.Run(.25);
        Assert.False(music.IsPlaying);
    }

    /// <summary>Also what is stopped meanwhile is gone at once: its fading away would be heard when the window comes back.</summary>
    [Fact]
    public void InAMinimisedProgramOnlyWhatHappensOnceIsHeard()
    {
        var call = Play("call", 1);
        var loop = Play("loop", 3, loop: true);
        var music = host.Sound.Play(host.AddSound("music", 3), SoundGroup.Music, loop: true, fadeOut: 1);
        var tune = host.Sound.Play(host.AddSound("tune", .4), SoundGroup.Music);
        host.SetMinimised(true);
        host.Run(.5);
        Assert.Equal((0, 0), (loop.Position, music.Position));
        music.Stop();
        Assert.False(music.IsPlaying || tune.IsPlaying);
        host.SetMinimised(false);
        host.Run(.5);
        Assert.Equal(["call finished"], ends);
        Assert.Equal(.5, loop.Position, 6);
    }

    [Fact]
    public void AFailingListenerKeepsNobodyFromHearingTheEnd()
    {
        var sound = host.Sound.Play(host.AddSound("s", .1));
        sound.Ended += _ => throw new InvalidOperationException("no luck");
        sound.Ended += _ => ends.Add("told");
        host.Run(1);
        Assert.Equal(["told"], ends);
        Assert.Contains("no luck", Assert.Single(host.TakeErrors()).Text);
    }
}
