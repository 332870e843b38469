namespace Engine.Tests;

public sealed class AnimatorTests : IDisposable
{
    private sealed class View : Component
    {
        public List<string> Told = [];
        public Action<string>? Then;
        public float Amount = 0;

        public void Say(string what) => Tell(what);

        public void Deal() => Tell("deal");

        private void Tell(string what)
        {
            Told.Add($"{what}@{MathF.Round(Node.X)}");
            Then?.Invoke(what);
        }
    }

    private readonly HeadlessHost host = new();
    private readonly Node root;
    private readonly View view;
    private readonly Animator animator;

    public AnimatorTests()
    {
        root = host.Scenes.Open("Test", SceneContent.From(_ => { })).Root;
        new Node(root, "Table", node =>
        {
            node.Add<View>();
            node.Add<Animator>(a => a.Clips = Set);
            _ = new Node(node, "Card");
        });
        view = root.GetBelow<View>()!;
        animator = root.GetBelow<Animator>()!;
    }

    private static Clip Say(string name, double length, params double[] times) => new(name, length)
    {
        Tracks = [new("X", new Curve(new Key(0, 0), new((float)length, (float)length * 1000, Ease: Ease.Linear)))],
        Calls = times.Select(time => new TimedCall(time, nameof(View.Say), name + time * 10)).ToArray(),
    };

    private static readonly ClipSet Set = new(
        [Say("a", .3, .2, 0, .1, .3), Say("b", .2, 0, .1), Say("idle", .1, 0, .1) with { Loops = true }, new("none", 0)])
    {
        Changes =
        [
            new("b", "a", "go"),
            new("idle", "b", AtEnd: true),
            new("a", "idle", "end stage>1", AtEnd: true),
            new("none", When: "hide=true"),
        ],
    };

    public void Dispose() => host.Dispose();

    private string Told
    {
        get
        {
            var text = string.Join(' ', view.Told);
            view.Told.Clear();
            return text;
        }
    }

    private void Note(Playback played) => played.WhenEnded(finished => view.Told.Add(finished ? "finished" : "cancelled"));

    [Theory]
    [InlineData(1.0 / 60)]
    [InlineData(.1)]
    public void EachCallIsMadeOnceInOrderHoweverLongTheStepIs(double step)
    {
        animator.Speed = step < .1 ? 1 : 20;
        Note(animator.Play("b"));
        Assert.Equal("", Told);
        for (var passed = 0.0; passed < (step < .1 ? .399 : .1); passed += step)
            host.Step(step);
        var told = Told;
        Assert.StartsWith("b0@0 b1@100 finished idle0@0 idle1@100 idle0@0 idle1@100", told);
        Assert.Equal("idle", animator.State);
        Assert.Equal(step < .1 ? 2 : 18, animator.Progress, 1);
    }

    [Fact]
    public void FinishMakesTheCallsOnTheWayAndCancelDoesNot()
    {
        Note(animator.Play("a"));
        animator.Finish();
        Assert.Equal("a0@0 a1@100 a2@200 a3@300 finished", Told);
        Note(animator.Play("a", .15));
        Assert.Equal(150, view.Node.X, 3);
        host.Run(.1);
        animator.Cancel();
        host.Run(.5);
        Assert.Equal((250, "a2@200 cancelled"), (MathF.Round(view.Node.X), Told));
        Note(animator.Play("a"));
        animator.Play("b");
        Assert.Equal("cancelled", Told);
    }

    [Fact]
    public void ACallMayCutItsClipOffOrHoldIt()
    {
        view.Then = what =>
        {
            if (what == "a1")
                Note(animator.Play("b"));
        };
        Note(animator.Play("a"));
        host.Step(.1);
        host.Step(.1);
        Assert.Equal("a0@0 a1@100 cancelled b0@0 b1@100", Told);
        view.Then = _ => animator.Speed = 0;
        animator.Play("a", .05);
        host.Step(.1);
        host.Run(.5);
        Assert.Equal((100, "cancelled a1@100"), (MathF.Round(view.Node.X), Told));
        animator.Finish();
        Assert.Equal("a2@200 a3@300", Told);
    }

    [Fact]
    public void TriggersStayPendingUntilTheyAreUsedOrCleared()
    {
        animator.SetTrigger("end");
        animator.SetTrigger("go");
        animator.Play("a");
        host.Run(.05);
        Assert.Equal("b", animator.State);
        host.Run(.3);
        Assert.Equal("idle", animator.State);
        animator.SetNumber("stage", 2);
        host.Run(.1);
        Assert.Equal("a", animator.State);
        host.Run(.6);
        Assert.Equal("a", animator.State);
        animator.SetSwitch("hide", true);
        host.Run(.1);
        Assert.Equal("none", animator.State);
        animator.SetSwitch("hide", false);
        animator.Play("a");
        animator.SetTrigger("go");
        animator.ClearTrigger("go");
        host.Run(.1);
        Assert.Equal("a", animator.State);
        Assert.True(animator.Has("go", ParameterKind.Trigger) && !animator.Has("go", ParameterKind.Number));
    }

    [Fact]
    public void AClipPausesWithItsComponentAndIsCancelledWithItsNode()
    {
        animator.Clips = Set with { Start = "a" };
        host.Run(.1);
        animator.Enabled = false;
        host.Run(.5);
        animator.Enabled = true;
        Note(animator.Current!);
        Assert.Equal(100, view.Node.X, 3);
        view.Node.Active = false;
        Assert.EndsWith("cancelled", Told);
        Note(animator.Play("b"));
        Assert.Equal((100, "cancelled"), (MathF.Round(view.Node.X), Told));
        view.Node.Active = true;
        Assert.Equal(("a", 0), (animator.State, view.Node.X));

        host.Run(.1);
        animator.Enabled = false;
        Note(animator.Current!);
        view.Node.Active = false;
        host.Step(.01);
        Assert.EndsWith("cancelled", Told);

        animator.KeepsPlace = animator.Enabled = view.Node.Active = true;
        host.Run(.1);
        view.Node.Active = false;
        host.Run(.1);
        view.Node.Active = true;
        Note(animator.Current!);
        Assert.Equal(100, view.Node.X, 3);
        _ = Told;
        animator.Current!.WhenEnded(_ => Note(animator.Play("b")));
        view.Node.DestroyNow();
        Assert.Equal("cancelled cancelled", string.Join(' ', view.Told));
    }

    [Fact]
    public void TracksMoveNumbersPartsSwitchesAndFieldsAndCanBlend()
    {
        var card = view.Node.Find("Card")!;
        animator.Clips = new([new("show", .2)
        {
            Tracks =
            [
                new("Scale.X", Curve.Parse("0 0, 0.2 2 linear"), "Card"),
                new("Active", Curve.Parse("0 1, 0.1 0, 0.2 1"), "Card"),
                new("amount", Curve.Parse("0 5"), Component: "View"),
            ],
        }]);
        animator.Play("show", blend: .1);
        Assert.Equal(1, card.Scale.X);
        host.Run(.05);
        Assert.Equal((.75f, 2.5f, true), (card.Scale.X, view.Amount, card.Active));
        host.Run(.05);
        Assert.Equal((1, 5, false), (card.Scale.X, view.Amount, card.Active));
        host.Run(.1);
        Assert.Equal((2, true), (card.Scale.X, card.Active));
    }

    [Fact]
    public void WhatAClipCantFindIsNamedOnce()
    {
        animator.Clips = new([new("show", .1)
        {
            Tracks =
            [
                new("Y", Curve.Parse("0 0"), "Crad"),
                new("Name", Curve.Parse("0 0")),
                new("Scale", Curve.Parse("0 0")),
                new("Amuont", Curve.Parse("0 0"), Component: "View"),
                new("X", Curve.Parse("0 0"), Component: "Viwe"),
            ],
            Calls = [new(0, "Dael"), new(0, "Deal")],
        }]);
        animator.Play("show");
        host.Run(.2);
        animator.Play("show");
        Assert.Equal("deal@0", Told);
        Assert.Collection(host.TakeErrors(),
            error => Assert.Contains("no node 'Crad' below Test/Table. Did you mean 'Card'?", error.Text),
            error => Assert.Contains("can't set 'Name', which is a String", error.Text),
            error => Assert.Contains("write Scale.x or Scale.y", error.Text),
            error => Assert.Contains("View has no 'Amuont' that can be set. Did you mean 'Amount'?", error.Text),
            error => Assert.Contains("no Viwe. Did you mean 'View'?", error.Text),
            error => Assert.Contains("'Dael' without parameters. Did you mean 'Deal'?", error.Text));
        Assert.Contains("no clip 'shwo'. Did you mean 'show'?", Assert.Throws<ArgumentException>(() => animator.Play("shwo")).Message);
        Assert.Contains("no clip 'b'", Assert.Throws<ArgumentException>(() => animator.Clips = new([new("a", 1)]) { Changes = [new("a", "b")] }).Message);
    }

    [Fact]
    public void CallsComeInTheStepOfTheirTime()
    {
        var reached = false;
        animator.Play("b");
        view.Sequence(s => s.Call(.1, () => reached = true).Delay(1));
        for (var i = 0; i < 5; i++)
            host.Step(1.0 / 60);
        Assert.Equal(("b0@0", false), (Told, reached));
        host.Step(1.0 / 60);
        Assert.Equal(("b1@100", true), (Told, reached));
    }

    [Fact]
    public void AClipThatBeginsWithinAStepIsNeverDrawnInAnotherState()
    {
        view.Delay(.05, () =>
        {
            animator.Play("a");
            animator.SetTrigger("go");
            Assert.Equal("", Told);
        });
        while (animator.Current == null)
            host.Step(.01);
        Assert.Equal(("b", 0, "b0@0"), (animator.State, view.Node.X, Told));
    }

    [Fact]
    public void ClipsThatChangeInACircleAreStopped()
    {
        animator.Clips = new([new("a", 0), new("b", 0)], "a") { Changes = [new("b", "a"), new("a", "b")] };
        host.Step(.01);
        Assert.Contains("lead in a circle", Assert.Single(host.TakeErrors()).Text);
    }

    [Fact]
    public void APlayingClipAllocatesNothing()
    {
        animator.Play("a");
        animator.Speed = .01;
        Allocations.None(() => host.Run(1));
    }
}
