using System.Collections;

namespace Engine.Tests;

public sealed class RoutineTests : IDisposable
{
    private const double Frame = 1.0 / 60;

    private sealed class Actor : Component
    {
        public int Calls;

        public void Count() => Calls++;

        public async Task Fail()
        {
            await Until(Wait.Step);
            throw new InvalidOperationException("no cards");
        }
    }

    private readonly HeadlessHost host = new();
    private readonly List<string> told = [];
    private readonly Actor actor;

    public void Dispose() => host.Dispose();

    public RoutineTests()
    {
        var scene = host.Scenes.Open("Test", SceneContent.From(_ => { }));
        actor = new Node(scene.Root).Add<Actor>();
    }

    private IEnumerator Telling(string name, params object?[] waits)
    {
        told.Add(name + 0);
        for (var i = 0; i < waits.Length; i++)
        {
            yield return waits[i];
            told.Add(name + (i + 1));
        }
    }

    [Fact]
    public void TheFirstPartRunsInTheCallAndEachWaitTakesAStep()
    {
        actor.Run(Telling("a", null, Wait.Seconds(0), Wait.EndOfStep));
        Assert.Equal(["a0"], told);
        host.Step(Frame);
        Assert.Equal(["a0", "a1"], told);
        host.Step(Frame);
        Assert.Equal(["a0", "a1", "a2", "a3"], told);
    }

    [Fact]
    public void RoutinesWaitForEachOtherAndForTheirClock()
    {
        host.Time.Scale = 0;
        var game = actor.Run(Telling("g", Wait.Seconds(.5)));
        var real = actor.Run(Telling("r", Wait.Seconds(.5, Clock.Real)));
        actor.Run(Telling("w", real, Telling("inner")));
        host.Run(.5);
        Assert.Equal(["g0", "r0", "w0", "r1", "w1", "inner0", "w2"], told);
        Assert.True(real.HasFinished && game.IsRunning);
        host.Time.Scale = 1;
        host.Run(.5);
        Assert.True(game.HasFinished);
    }

    [Fact]
    public void RoutinesOutliveTheSwitchOfTheirComponentButNotTheirNode()
    {
        actor.Enabled = false;
        var routine = actor.Run(Telling("a", null, null));
        host.Step(Frame);
        Assert.Equal(["a0", "a1"], told);
        actor.Node.Active = false;
        Assert.False(routine.IsRunning || routine.HasFinished);
        Assert.False(actor.Run(Telling("b")).IsRunning);
        actor.Node.Active = true;
        host.Run(.1);
        Assert.Equal(["a0", "a1"], told);
    }

    [Fact]
    public void AFailingRoutineEndsAloneAndReleasesItsWaiters()
    {
        var bad = actor.Run(Telling("a", null, 5));
        actor.Run(Telling("w", bad));
        host.Run(.1);
        Assert.Contains("yielded a Int32", Assert.Single(host.TakeErrors()).Text);
        Assert.Equal("w1", told[^1]);
    }

    [Fact]
    public void AwaitedTasksResumeInTheStepAndAreCancelledWithTheirOwner()
    {
        var thread = 0;
        async Task Play()
        {
            await actor.Until(Wait.Seconds(.1));
            await Task.Run(() => { });
            thread = Environment.CurrentManagedThreadId;
            told.Add("resumed");
            await actor.Until(Wait.Until(() => false));
        }
        Task? play = null;
        host.Do(() => play = Play());
        host.RunUntil(() => told.Count == 1, "the task");
        Assert.Equal(Environment.CurrentManagedThreadId, thread);
        actor.Node.Active = false;
        host.Run(.1);
        Assert.False(play!.IsCompleted);
        actor.Node.DestroyNow();
        host.Step(Frame);
        Assert.True(play.IsCanceled);
        Assert.Contains("another thread", Assert.Throws<InvalidOperationException>(() => { _ = actor.Until(Wait.Step); }).Message);
    }

    [Fact]
    public void AnEventHandlerThatEndsWithItsOwnerIsNoError()
    {
        async void OnClick()
        {
            await actor.Until(Wait.Until(() => false));
            told.Add("never");
        }
        host.MainThread.Post(OnClick);
        host.Step(Frame);
        actor.DestroyNow();
        host.Run(.1);
        Assert.Empty(host.TakeErrors());
        Assert.Empty(told);
    }

    [Fact]
    public void DelayedCallsOfZeroRunAtOnceNamedOnesInTheNextStep()
    {
        actor.Delay(0, actor.Count);
        Assert.Equal(1, actor.Calls);
        actor.Call(nameof(Actor.Count));
        Assert.Equal(1, actor.Calls);
        host.Step(Frame);
        Assert.Equal(2, actor.Calls);
        actor.Call(nameof(Actor.Count), .1, .1);
        host.Run(.35);
        Assert.Equal(5, actor.Calls);
        actor.CancelCalls(nameof(Actor.Count));
        host.Run(.5);
        Assert.Equal(5, actor.Calls);
        Assert.Contains("Count", Assert.Throws<ArgumentException>(() => actor.Call("Cuont")).Message);
        Assert.Throws<ArgumentException>(() => actor.Call("DestroyNow"));
        actor.Call(nameof(Actor.Fail));
        host.Run(.1);
        Assert.Contains("no cards", Assert.Single(host.TakeErrors()).Text);
    }

    [Fact]
    public void AStallAddsLittleGameTimeAndAllRealTime()
    {
        host.Step(3);
        Assert.Equal(.1, host.Time.Game, 6);
        Assert.Equal(3, host.Time.Real, 6);
        host.Time.Scale = 4;
        host.Step(.05);
        Assert.Equal(.2, host.Time.Game, 6);
    }
}
