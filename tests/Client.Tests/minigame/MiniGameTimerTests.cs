using Engine;
using Timer = Velmora.Bits.Minigame.Helpers.Timer;

namespace Client.Tests;

public sealed class MiniGameTimerTests : IDisposable
{
    private readonly HeadlessHost host = new();
    private readonly List<string> heard = [];

    public void Dispose() => host.Dispose();

    [Fact]
    public void AnIntervalIsCountedOnceAndAPauseCountsAllThatItSpans()
    {
        var timer = host.Do(() => Make(1, 100));
        host.Run(1.1);
        Assert.Equal("start repeat", Heard());
        host.Step(10.5);
        Assert.Equal(("repeat", 89, 0f), (Heard(), timer.remainingCount, timer.currentDeltaTime));
        host.Step(200);
        Assert.Equal(("stop complete", false), (Heard(), timer.isRunning));

        timer = host.Do(() => Make(1, 0));
        host.Run(3.2);
        Assert.Equal(("start repeat repeat repeat", true), (Heard(), timer.isLooping));
        host.Do(() => timer.Stop().Stop());
        host.Run(2);
        Assert.Equal("stop", Heard());
    }

    [Fact]
    public void ShortWaitsAreCancelledWhenTheyEndAndAFailureStopsNobody()
    {
        host.Do(() =>
        {
            Timer.Delay(.5f, () => throw new InvalidOperationException("oh"));
            Timer.Delay(1, () => heard.Add("cancelled"), cancel: () => true);
            Timer.Delay(1, () => heard.Add("delay"));
            Timer.Repeat(.5f, 4, () => heard.Add("repeat"));
        });
        host.Run(3);
        Assert.Equal("repeat delay repeat repeat", Heard());
        Assert.StartsWith("Timer onComplete callback error", host.TakeErrors().Single().Text);
    }

    private Timer Make(float interval, int count) =>
        new Timer(interval, count, () => heard.Add("complete"), () => heard.Add("repeat")) { onStart = () => heard.Add("start"), onStop = () => heard.Add("stop") }.Start();

    private string Heard()
    {
        var words = string.Join(' ', heard);
        heard.Clear();
        return words;
    }
}
