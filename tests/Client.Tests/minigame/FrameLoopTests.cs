/*
 * Checks the timing that game code relies on in FrameLoop, and the reuse of items in Pool. Note
 * makes callbacks that write the host's step number and a name into the shared list calls, so one
 * comparison shows both the frame and the order. A headless host supplies the frames, and nothing
 * is due until a test steps or runs it.
 */
using System.Collections;
using Engine;
using Velmora.Bits.Minigame;

namespace Client.Tests;

public sealed class FrameLoopTests : IDisposable
{
    private readonly HeadlessHost host = new();
    private readonly List<string> calls = [];

    public void Dispose() => host.Dispose();

    private Action Note(string name) => () => calls.Add($"{host.Time.Step} {name}");

    [Fact]
    public void CallbacksComeOnceInTheirFrameAndOrderEvenIfOneFails()
    {
        FrameLoop.OnEndOfFrame(Note("late"));
        FrameLoop.OnEnterFrame(3, Note("third"));
        FrameLoop.OnEnterFrame(0, Note("a"));
        FrameLoop.OnEnterFrame(() => throw new InvalidOperationException());
        FrameLoop.OnEnterFrame(Note("b"));
        // It is registered during frame 1, yet a delay of 0 brings it at the end of frame 2,
        // whereas "late", registered before the first frame, comes in frame 1.
        FrameLoop.OnEnterFrame(() => FrameLoop.OnEndOfFrame(0, Note("next late")));
        // A condition that throws ends its wait: "broken" never comes, and the error is logged
        // once and not again in each frame. With the two failing callbacks that makes 3 errors.
        FrameLoop.WaitWhile(() => throw new InvalidOperationException(), Note("broken"));
        FrameLoop.WaitWhile(() => false, () => throw new InvalidOperationException());
        FrameLoop.WaitWhile(() => host.Time.Step < 2, () => FrameLoop.WaitWhile(() => false, Note("added wait")));
        FrameLoop.WaitWhile(() => true, Note("never"));
        host.Run(.2);
        Assert.Equal(["1 a", "1 b", "1 late", "2 added wait", "2 next late", "3 third"], calls);
        Assert.Equal(3, host.TakeErrors().Count);
    }

    [Fact]
    public void RoutinesAndListenersRunUntilTheyAreStopped()
    {
        var listener = Note("update");
        FrameLoop.onUpdate += listener;
        var handle = FrameLoop.StartRoutine(Loop("by handle"));
        var body = Loop("by body");
        FrameLoop.StartRoutine(body);
        host.Step(.01);
        FrameLoop.onUpdate -= listener;
        // A routine can be stopped by the handle that StartRoutine returned or by its enumerator,
        // so step 2 still notes "by body" and step 3 nothing.
        FrameLoop.StopRoutine(handle);
        host.Step(.01);
        FrameLoop.StopRoutine(body);
        host.Step(.01);
        Assert.Equal(["1 update", "1 by handle", "1 by body", "2 by body"], calls);

        IEnumerator Loop(string name)
        {
            while (true)
            {
                yield return null;
                Note(name)();
            }
        }
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void AtTheProgramsEndCallsDoNothingAndLogNoError(bool wasUsed)
    {
        if (wasUsed)
            FrameLoop.OnEnterFrame(Note("too late"));
        ITicker? lastTicker = null;
        // The ticker is read while the host is shutting down, when it must be a TickerDummy
        // whether or not the loop was used before.
        host.Root.AtEnd(() => lastTicker = FrameLoop.ticker);
        host.Dispose();
        Assert.IsType<TickerDummy>(lastTicker);
    }

    [Fact]
    public void APoolHandsOutWhatItGotBack()
    {
        var made = 0;
        var pool = new Pool<string>(() => $"#{++made}", 8, item => calls.Add("out " + item), item => calls.Add("in " + item));
        pool.Despawn(pool.Spawn());
        pool.Spawn();
        pool.Despawn("own");
        // One item, "own", is free here, so prewarming to 3 makes two more: made goes from 1 to 3.
        // Neither callback hears of them.
        pool.Prewarm(3);
        Assert.Equal(["out #1", "in #1", "out #1", "in own"], calls);
        Assert.Equal((3, 3), (made, pool.FreeCount));
    }
}
