using System.Collections;
using System.Numerics;
using SkiaSharp;

namespace Engine.Tests;

public sealed class TweenTests : IDisposable
{
    private sealed class Card : Visual
    {
        protected internal override void Draw(Painter painter) { }
    }

    private readonly HeadlessHost host = new();
    private readonly List<string> told = [];
    private readonly Node root;
    private readonly Card card;

    public TweenTests()
    {
        root = host.Scenes.Open("Test", SceneContent.From(_ => { })).Root;
        card = new Node(root, "Card").Add<Card>();
    }

    public void Dispose() => host.Dispose();

    private Node Node => card.Node;

    private string Told => told.TakeText();

    private Action Tell(string what) => () => told.Add(what);

    [Fact]
    public void EveryShortFormEndsExactlyWhereItWasSent()
    {
        card.MoveTo(new(300, 200), .3, Ease.Back.Out);
        card.ScaleTo(1.1f, .3);
        card.TurnTo(-30, .3);
        card.LiftTo(7, .3);
        card.SizeTo(new(80, 120), .3);
        card.FadeTo(.4f, .3);
        host.Run(.15);
        Assert.InRange(Node.X, 150, 330);
        host.Run(.15);
        Assert.Equal((new Vector2(300, 200), new Vector2(1.1f), -30f, 7f, new Vector2(80, 120), .4f),
            (Node.Position, Node.Scale, Node.Turn, Node.Lift, Node.Size, card.Opacity));

        card.TintTo(SKColors.Red, .1);
        card.FlyTo(new(100, 50), .1);
        var money = 0L;
        card.Animate(1_000_000_000_000L, 1_000_000_012_345L, .1, v => money = v);
        Assert.Equal(1_000_000_000_000L, money);
        host.Run(.1);
        Assert.Equal(new SKColorF(1, 0, 0, 1), card.Tint);
        Assert.Equal((100, 50), ((int)MathF.Round(Node.CanvasPosition.X), (int)MathF.Round(Node.CanvasPosition.Y)));
        Assert.Equal(1_000_000_012_345L, money);
    }

    [Fact]
    public void ATweenOfNoTimeHappensInTheCallAndOneWithADelayDoesNot()
    {
        Assert.True(card.MoveXTo(50, 0).Then(Tell("there")).HasFinished);
        Assert.Equal((50, "there"), (Node.X, Told));
        card.MoveXTo(80, 0, delay: .1);
        Assert.Equal(50, Node.X);
        host.Run(.1);
        Assert.Equal(80, Node.X);
    }

    [Fact]
    public void AmountsAddUpAndOfTwoGoalsTheLaterIsSeen()
    {
        card.MoveYBy(100, .2);
        host.Run(.1);
        card.MoveYBy(50, .2, Ease.Linear);
        card.MoveXTo(70, .3);
        card.MoveXTo(-40, .2);
        host.Run(.1);
        Assert.Equal(125, Node.Y, 3);
        host.Run(.1);
        Assert.Equal((150, -40), (MathF.Round(Node.Y, 3), Node.X));
        host.Run(.1);
        Assert.Equal(70, Node.X);
    }

    [Fact]
    public void TurningTakesTheShortestWayUnlessToldToSpin()
    {
        Node.Turn = 350;
        card.TurnTo(10, .2, Ease.Linear);
        host.Run(.1);
        Assert.Equal(0, MathF.IEEERemainder(Node.Turn, 360), 3);
        card.CancelTweens();
        Node.Turn = 0;
        card.TurnBy(720, .2, Ease.Linear);
        host.Run(.1);
        Assert.Equal(360, Node.Turn, 2);
        card.FinishTweens();
        card.TurnBy(-30, .1);
        host.Run(.1);
        Assert.Equal(690, Node.Turn, 2);
    }

    [Fact]
    public void PunchesAndShakesComeToRestWhereTheyBegan()
    {
        card.PunchScale(.2f, .3);
        card.PunchTurn(8, .3);
        card.Shake(20, .3);
        var largest = (Scale: 0f, Turn: 0f, Way: 0f);
        for (var i = 0; i < 18; i++)
        {
            host.Step(1.0 / 60);
            largest = (MathF.Max(largest.Scale, Node.Scale.X), MathF.Max(largest.Turn, Node.Turn), MathF.Max(largest.Way, Node.Position.Length()));
        }
        Assert.True(largest is { Scale: > 1.1f and < 1.2f, Turn: > 4 and < 8, Way: > 8 and < 20 * 1.5f }, largest.ToString());
        Assert.Equal((Vector2.One, 0f, Vector2.Zero), (Node.Scale, Node.Turn, Node.Position));
    }

    [Fact]
    public void WhatIsShakenOnItsWayArrivesWhereItWasSent()
    {
        card.Shake(20, .25);
        card.PunchScale(.2f, .3);
        card.MoveXTo(100, .2, Ease.Linear);
        card.MoveYBy(30, .2);
        host.Run(.1);
        Assert.InRange(MathF.Abs(Node.X - 50), .5f, 20);
        Node.Scale = new(2);
        host.Run(.2);
        Assert.Equal((new Vector2(100, 30), new Vector2(2)), (Node.Position, Node.Scale));
        var volume = 0f;
        card.AnimateBy(() => volume, v => volume = v, 1, .2);
        card.AnimateBy(() => volume, v => volume = v, 2, .1);
        host.Run(.2);
        Assert.Equal(3, volume, 4);
    }

    [Fact]
    public void ASpeedDecidesTheLength()
    {
        var tween = card.MoveTo(new(300, 400), Pace.At(1000), Ease.Linear);
        Assert.Equal(.5, tween.Length, 5);
        Assert.Equal(.25, card.MoveYTo(100, Pace.At(400)).From(200).Length, 5);
        Node.Position = default;
        Assert.Equal(.3, card.MoveAlong(Route.Straight(new(100, 0), new(100, 200)), Pace.At(1000)).Length, 5);
    }

    [Theory]
    [InlineData(Looping.Again, "25 75 25 75 25 75 100")]
    [InlineData(Looping.BackAndForth, "25 75 75 25 25 75 100")]
    [InlineData(Looping.Onwards, "25 75 125 175 225 275 300")]
    public void LoopsRepeatReturnOrAddUp(Looping how, string expected)
    {
        card.MoveXTo(100, .2, Ease.Linear).Loop(how, 3).Then(Tell("end"));
        var seen = new List<float>();
        host.Run(.05);
        for (var i = 0; i < 7; i++)
        {
            seen.Add(MathF.Round(Node.X));
            host.Run(.1);
        }
        Assert.Equal(expected, string.Join(' ', seen));
        Assert.Equal("end", Told);
    }

    [Fact]
    public void ATweenCanPauseAndRewind()
    {
        var slide = card.MoveXTo(100, .2, Ease.Linear).Pause();
        host.Run(.3);
        Assert.Equal(0, Node.X);
        slide.Play();
        host.Run(.3);
        Assert.True(slide.HasFinished);
        slide.Rewind();
        Assert.Equal(0, Node.X);
        slide.Play();
        host.Run(.2);
        Assert.Equal(100, Node.X);
    }

    [Fact]
    public void TweensFollowTheirClock()
    {
        host.Time.Scale = 0;
        card.MoveXTo(100, .1);
        card.MoveYTo(100, .1).On(Clock.Real);
        host.Run(.1);
        Assert.Equal(new Vector2(0, 100), Node.Position);
        host.Tweens.Clock = Clock.Real;
        card.LiftTo(5, .1);
        host.Run(.1);
        Assert.Equal(5, Node.Lift);
    }

    [Fact]
    public void EveryoneWhoWaitsIsToldOnceHowItEnded()
    {
        async Task Await(Tween tween, string name)
        {
            try
            {
                await tween;
                told.Add(name + " went on");
            }
            catch (OperationCanceledException)
            {
                told.Add(name + " was cancelled");
            }
        }
        IEnumerator Follow(Tween tween, string name)
        {
            yield return tween;
            told.Add($"{name} {tween.HasFinished}");
        }
        foreach (var ending in new Action<Tween>[] { t => t.Finish(), t => t.Cancel(), _ => Node.DestroyNow() })
        {
            var tween = card.MoveXTo(Node.X + 100, 1).Then(Tell("then")).WhenEnded(finished => told.Add($"ended {finished}"));
            _ = Await(tween, "task");
            var routine = new Node(root).Add<Card>().Run(Follow(tween, "routine"));
            host.Run(.1);
            Assert.Equal("", Told);
            ending(tween);
            tween.Cancel();
            tween.Finish();
            host.Run(.1);
            Assert.Equal(tween.HasFinished ? "then ended True task went on routine True" : "ended False task was cancelled routine False", Told);
        }
        Assert.False(card.MoveXTo(5, 0).HasFinished);
    }

    [Fact]
    public void TweensOutliveTheSwitchOfTheirNodeAndStopOnlyBelowTheGivenOne()
    {
        var popup = new Node(root, "Popup").Add<Card>();
        var inner = new Node(popup.Node, "Inner");
        card.MoveXTo(100, .2);
        popup.MoveXTo(100, .2);
        inner.MoveXTo(100, .2);
        Node.Active = false;
        host.Run(.1);
        popup.FinishTweens();
        Assert.Equal((100, 100), (popup.Node.X, inner.X));
        Assert.InRange(Node.X, 1, 99);
        host.Run(.1);
        Assert.Equal(100, Node.X);
    }

    [Fact]
    public void ARouteIsTravelledEvenlyAndTheTravellerCanLookAhead()
    {
        card.MoveAlong(Route.Straight(new(300, 0), new(300, 100)), .4, Ease.Linear, turns: true);
        host.Run(.1);
        Assert.Equal((100, 0, 0), ((int)MathF.Round(Node.X), (int)Node.Y, (int)Node.Turn));
        host.Run(.25);
        Assert.Equal((300, 50, 90), ((int)Node.X, (int)MathF.Round(Node.Y), (int)MathF.Round(Node.Turn)));
        host.Run(.05);
        Assert.Equal(new(300, 100), Node.Position);

        Node.Position = default;
        card.MoveAlong(Route.Smooth(new(100, 100), new(200, 0)), .2, Ease.Linear);
        host.Run(.1);
        Assert.InRange((Node.Position - new Vector2(100, 100)).Length(), 0, 1);
        card.MoveAlong(Route.Curved(new(200, 100), new(0, 100), new(0, 0)), 0);
        Assert.Equal(Vector2.Zero, Node.Position);
    }

    [Fact]
    public void AFailingTweenEndsAlone()
    {
        var failing = card.Animate(0f, 1f, 1, v => { if (v > 0) throw new InvalidOperationException("no bar"); });
        card.MoveXTo(100, .1);
        host.Run(.1);
        Assert.Contains("no bar", Assert.Single(host.TakeErrors()).Text);
        Assert.Equal((false, 100), (failing.IsRunning, Node.X));
    }

    [Fact]
    public void RunningTweensAllocateNothing()
    {
        card.MoveTo(new(100, 100), 100);
        card.MoveYBy(100, 100);
        card.FadeTo(.5f, 100);
        card.Sequence(s => s.Append(card.ScaleTo(2, 50)).Join(card.TurnTo(90, 100))).Loop();
        void Steps()
        {
            for (var i = 0; i < 100; i++)
                host.Step(.01);
        }
        Allocations.None(Steps);
    }
}
