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
        Assert.Equal((.25, .25), (plain.Position, loop.Position), Near);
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
        var faded = Play("b", 9);
        faded.Stop(2);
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
    public void PausedSoundsStandStill()
    {
        var one = Play("one", 1);
        var two = Play("two", 1);
        host.Run(.5);
        one.Paused = true;
        host.Run(.25);
        host.Sound.Paused = true;
        host.Run(5);
        Assert.Equal((.5, .75), (one.Position, two.Position), Near);
        (one.Paused, host.Sound.Paused) = (false, false);
        host.Run(.5);
        Assert.Equal(["two finished", "one finished"], ends);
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

    private static bool Near((double, double) a, (double, double) b) => Math.Abs(a.Item1 - b.Item1) < 1e-6 && Math.Abs(a.Item2 - b.Item2) < 1e-6;
}
