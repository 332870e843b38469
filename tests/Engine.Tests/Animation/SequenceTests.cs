namespace Engine.Tests;

public sealed class SequenceTests : IDisposable
{
    private readonly HeadlessHost host = new();
    private readonly List<string> told = [];
    private readonly Node card;

    public SequenceTests() => card = new Node(host.Scenes.Open("Test", SceneContent.From(_ => { })).Root, "Card");

    public void Dispose() => host.Dispose();

    private string Told => told.TakeText();

    private Action Tell(string what) => () => told.Add($"{what}@{MathF.Round(card.X)}");

    private Action TellHeight(string what) => () => told.Add($"{what}@{MathF.Round(card.Y)}");

    private Sequence Play() => card.Sequence(s => s
        .Call(Tell("start"))
        .Append(card.MoveXTo(100, .2, Ease.Linear).Then(Tell("first")))
        .Join(card.MoveYTo(50, .1))
        .Call(Tell("middle"))
        .Delay(.1)
        .Append(card.MoveXTo(300, .2, Ease.Linear))
        .Call(.4, Tell("inserted"))
        .Append(card.MoveXTo(0, 0))
        .Call(Tell("end")));

    [Theory]
    [InlineData(1.0 / 60)]
    [InlineData(.1)]
    [InlineData(0)]
    public void PartsComeInOrderHoweverLongTheStepIs(double step)
    {
        var sequence = Play();
        Assert.Equal("start@0", Told);
        Assert.Equal(.5, sequence.Length, 6);
        if (step == 0)
            sequence.Finish();
        for (var i = 0; i < 32; i++)
            host.Step(step);
        Assert.Equal("first@100 middle@100 inserted@200 end@0", Told);
        Assert.Equal((0, 50, true), (card.X, card.Y, sequence.HasFinished));
    }

    [Fact]
    public void ASequenceRepeatsAndReturns()
    {
        var sequence = card.Sequence(s => s.Append(card.MoveYBy(10, .1)).Call(TellHeight("there")).Append(card.MoveYBy(20, .1)));
        sequence.Loop(Looping.Again, 2);
        host.Run(.4);
        Assert.Equal((30, "there@10 there@10"), (MathF.Round(card.Y), Told));
        sequence.Rewind();
        Assert.Equal(0, card.Y, 3);
        sequence = card.Sequence(s => s.Append(card.MoveYBy(10, .1)).Call(TellHeight("there")).Append(card.MoveYBy(20, .1)));
        sequence.Loop(Looping.Onwards, 2);
        host.Run(.4);
        Assert.Equal((60, "there@10 there@40"), (MathF.Round(card.Y), Told));
        sequence = card.Sequence(s => s.Append(card.MoveXTo(10, .1)).Call(Tell("there")).Append(card.MoveXTo(20, .1)));
        sequence.Loop(Looping.BackAndForth, 2);
        host.Run(.4);
        Assert.Equal((0, "there@10 there@10"), (MathF.Round(card.X), Told));
    }

    [Fact]
    public void ACallMayCancelFinishOrPauseItsSequence()
    {
        Sequence Play(Action<Sequence> interfere)
        {
            card.X = 0;
            Sequence sequence = null!;
            sequence = card.Sequence(s => s.Append(card.MoveXTo(100, .1)).Call(() => interfere(sequence)).Append(card.MoveXTo(200, .1)).Call(Tell("end")));
            sequence.WhenEnded(finished => told.Add(finished.ToString()));
            for (var i = 0; i < 3; i++)
                host.Step(.1);
            return sequence;
        }
        Play(s => s.Cancel());
        Assert.Equal((100, "False"), (card.X, Told));
        Play(s => s.Finish());
        Assert.Equal((200, "end@200 True"), (card.X, Told));
        var paused = Play(s => s.Pause());
        Assert.Equal((100, ""), (card.X, Told));
        paused.Play();
        host.Run(.1);
        Assert.Equal((200, "end@200 True"), (card.X, Told));
    }

    [Fact]
    public void SequencesNestAndLeaveOutWhatIsGone()
    {
        var other = new Node(card.Parent!, "Other");
        card.Sequence(s =>
        {
            s.Insert(.1, card.Sequence(inner => inner.Append(card.MoveXTo(50, .1)).Call(Tell("inner"))));
            s.Append(other.MoveXTo(50, .1).WhenEnded(finished => told.Add(finished.ToString())));
            s.Call(Tell("outer"));
        });
        host.Run(.15);
        other.DestroyNow();
        host.Run(.2);
        Assert.Equal("inner@50 False outer@50", Told);
    }

    [Fact]
    public void WhatHasNoPlaceInASequenceIsRefused()
    {
        var running = card.MoveXTo(100, 1);
        Assert.Contains("already runs", Assert.Throws<InvalidOperationException>(() => card.Sequence(s => s.Append(running))).Message);
        Assert.Contains("without an end", Assert.Throws<InvalidOperationException>(() => card.Sequence(s => s.Append(card.TurnBy(360, 1).Loop()))).Message);
        Assert.Contains("already runs", Assert.Throws<InvalidOperationException>(() => card.Sequence(_ => { }).Call(() => { })).Message);
        running.Cancel();
    }
}
