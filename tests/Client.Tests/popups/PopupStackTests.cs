using common;
using Engine;

namespace Client.Tests;

public sealed class PopupStackTests : IDisposable
{
    private readonly PopupRun run = new();

    private PopupManager Stack => run.Stack;

    public void Dispose() => run.Dispose();

    [Theory]
    [InlineData(AddMode.ShowAndRemove, "hiding, A closed, shown B, 1 left", "last, hiding, B closed, 0 left")]
    [InlineData(AddMode.ShowAndKeep, "hiding, A closed, shown B, 2 left", "hiding, B closed, shown A, 1 left")]
    [InlineData(AddMode.DontShowIfPopupShown, "", "hiding, A closed, shown B, 1 left")]
    [InlineData(null, "", "last, hiding, A closed, 0 left")]
    public void EachModeHasItsOrderOfEvents(AddMode? mode, string atAdding, string atClosing)
    {
        run.Add("A", mode);
        Assert.Equal("shown A", run.Settle());
        run.Add("B", mode);
        Assert.Equal(atAdding, run.Settle());
        Stack.HidePopup();
        Assert.Equal(atClosing, run.Settle());
        Assert.Equal(Stack.ActivePopupCount, Stack.Node.AllBelow<PlainPopup>().Count());
    }

    [Fact]
    public void WaitingPopupsComeInTheirOrderAndInputIsFreeAfterTheLast()
    {
        var below = new Node(run.Host.Scenes.Open("Below", SceneContent.From(_ => { })).Root, "Lobby", node =>
        {
            node.Fill();
            node.Add<TouchArea>();
        });
        var middle = run.Host.Root.Size / 2;
        run.Add("A");
        run.Add("B", AddMode.DontShowIfPopupShown);
        run.Add("C", AddMode.DontShowIfPopupShown);
        run.Settle();
        foreach (var name in "ABC")
        {
            Assert.Equal(name.ToString(), run.Shown);
            Assert.NotSame(below, run.Host.Input.Find(middle)[0]);
            Stack.HidePopup();
            run.Settle();
        }
        Assert.Same(below, run.Host.Input.Find(middle)[0]);
    }

    [Fact]
    public void TheScreenStaysDarkBetweenAPopupAndTheOneThatFollowsIt()
    {
        run.Add("A");
        run.Settle();
        var darkness = Stack.m_dark_bg.Opacity;
        Stack.HidePopup();
        run.Add("B");
        while (run.Shown != "B")
        {
            run.Host.Run(.02);
            Assert.Equal(darkness, Stack.m_dark_bg.Opacity, .01);
        }
    }

    [Fact]
    public void APopupClosesOnceHoweverOftenItIsTold()
    {
        var first = run.Add("A");
        run.Host.Run(.1);
        Stack.HidePopup(first);
        run.Host.Run(.1);
        Stack.HidePopup(first);
        Stack.HidePopup();
        Assert.Equal("shown A, last, hiding, hiding", run.Take());
        Assert.Equal("A closed, 0 left", run.Settle());
        Assert.Equal("", run.Listed);
    }

    [Fact]
    public void TheButtonsOfAPopupDoNothingWhileItCloses()
    {
        var clicks = 0;
        var button = run.Host.Templates.Find("Button").Open<Button>(run.Add("A").Node);
        button.Clicked += () => clicks++;
        run.Settle();
        run.Add("B", AddMode.ShowAndKeep);
        run.Host.Click(button.Node);
        run.Settle();
        Assert.Equal(0, clicks);
        Stack.HidePopup();
        run.Settle();
        run.Host.Click(button.Node);
        Assert.Equal(1, clicks);
    }

    /// <summary>The action of a question opens the next popup, and then the question closes itself.</summary>
    [Theory]
    [InlineData(AddMode.ShowAndRemove)]
    [InlineData(AddMode.ShowAndKeep)]
    [InlineData(AddMode.DontShowIfPopupShown)]
    public void AClosedPopupDoesNotComeBackFromUnderTheOneThatItOpened(AddMode mode)
    {
        Stack.ShowQuestionPopup(AddMode.ShowAndRemove, "Leave?", "Really?", "Stay", "Leave", () => run.Add("B", mode), null);
        run.Settle();
        run.Host.Click(Stack.GetOpenPopup!.Node.Find("Yes")!);
        run.Settle();
        Assert.Equal(("B", 1), (run.Shown, Stack.ActivePopupCount));
        Stack.HidePopup();
        Assert.EndsWith("B closed, 0 left", run.Settle());
    }

    [Fact]
    public void CoveredAndWaitingPopupsCanBeClosedWhereTheyLie()
    {
        var covered = run.Add("A");
        run.Settle();
        run.Add("B", AddMode.ShowAndKeep);
        var waiting = run.Add("C", AddMode.DontShowIfPopupShown);
        run.Settle();
        Stack.HidePopup(covered);
        Stack.HidePopup(waiting);
        Assert.Equal("A closed, 2 left, C closed, 1 left", run.Settle());
        Assert.Equal("B", run.Shown);
    }

    [Fact]
    public void AnotherPopupOpenedByAClosedCallbackTakesOver()
    {
        var first = run.Add("A");
        first.Closed = () => run.Add("B", AddMode.ShowAndKeep);
        run.Settle();
        Stack.HidePopup();
        Assert.Equal("last, hiding, A closed, hiding, shown B, 1 left", run.Settle());
    }

    /// <summary>Even if popups are added in quick succession, a replaced one is destroyed and a kept one comes back.</summary>
    [Theory]
    [InlineData(AddMode.ShowAndRemove, AddMode.ShowAndKeep, "C B")]
    [InlineData(AddMode.ShowAndKeep, AddMode.ShowAndRemove, "C B")]
    [InlineData(AddMode.ShowAndKeep, AddMode.ShowAndKeep, "C B A")]
    public void PopupsThatComeAtOnceAreShownFromTheTop(AddMode second, AddMode third, string expected)
    {
        run.Add("A");
        run.Settle();
        run.Add("B", second);
        run.Add("C", third);
        var shown = new List<string>();
        for (run.Settle(); Stack.IsPopupShown; run.Settle())
        {
            shown.Add(run.Shown);
            Stack.HidePopup();
        }
        Assert.Equal(expected, string.Join(' ', shown));
    }

    [Fact]
    public void TheLastIsTheLastOneThatWouldComeBack()
    {
        var covered = run.Add("A");
        run.Settle();
        var top = run.Add("B", AddMode.ShowAndKeep);
        run.Settle();
        Stack.HidePopup(covered);
        Stack.HidePopup(top);
        Assert.StartsWith("last, hiding", run.Settle());
        run.Add("C");
        run.Settle();
        var next = run.Add("D");
        Stack.HidePopup(next);
        Assert.StartsWith("hiding, last", run.Settle());
    }

    [Fact]
    public void AllPopupsLeaveTogetherAndNoneIsShownAgainOnTheWay()
    {
        run.Add("A");
        run.Settle();
        run.Add("B", AddMode.ShowAndKeep);
        run.Add("C", AddMode.DontShowIfPopupShown);
        run.Settle();
        BackgroundController.Instance.ForceSessionTimeout();
        Assert.Equal("B closed, 2 left, A closed, 1 left, C closed, 0 left", run.Settle());
        Assert.False(Stack.IsPopupShown);
    }

    [Fact]
    public void RemovingTheShownPopupAtOnceShowsTheNext()
    {
        run.Add("A");
        run.Settle();
        run.Add("B", AddMode.ShowAndKeep);
        run.Settle();
        var question = run.Stack.ShowQuestionPopup2(AddMode.ShowAndKeep, null, "", "", "", null, null);
        run.Settle();
        Assert.True(Stack.IsPopupAlreadyExist(typeof(QuestionPopup)));
        Stack.RemovePopups(typeof(PlainPopup));
        Assert.Equal("shown B, 2 left", run.Settle());
        Assert.False(question.IsAlive());
        Stack.RemoveAllFuturePopups();
        Stack.RemovePopupsOfTypes(typeof(PlainPopup));
        Assert.Equal("1 left, 1 left, last, B closed, 0 left", run.Settle());
        Assert.Equal("", run.Listed);
    }

    [Fact]
    public void AWaitingMessageThatIsRemovedNeverRunsWhatFollowsIt()
    {
        var followed = 0;
        run.Add("A");
        Stack.ShowAutoMessagePopup("First", 1, AddMode.DontShowIfPopupShown, () => followed++);
        Stack.RemoveAllFuturePopups();
        Stack.ShowAutoMessagePopup("Second", 1, AddMode.DontShowIfPopupShown, () => followed++);
        Stack.RemovePopupsOfTypes(typeof(AutoMessagePopup));
        run.Settle();
        Assert.Equal((0, 1), (followed, Stack.ActivePopupCount));
    }

    [Fact]
    public void WhatWaitsForAPopupThatIsRemovedComesAtOnce()
    {
        run.Stack.ShowQuestionPopup(AddMode.ShowAndRemove, null, "", "", "", null, null);
        run.Settle();
        run.Add("B");
        Stack.RemovePopupsOfTypes(typeof(QuestionPopup));
        Assert.StartsWith("hiding, shown B", run.Settle());
        Stack.HidePopup();
        run.Settle();
        void AddNext()
        {
            Stack.OnLastPopupClosed -= AddNext;
            run.Add("C");
        }
        Stack.OnLastPopupClosed += AddNext;
        Stack.HidePopup();
        Assert.Equal("last, shown C", run.Settle());
    }

    [Fact]
    public void AHiddenPopupComesBackAndOneThatClosesCannotBeHeldUp()
    {
        var popup = run.Add("A");
        run.Settle();
        Stack.HidePopUpWithoutRemoving();
        Assert.Equal(("", false, 1), (run.Settle(), popup.Node.Active, Stack.ActivePopupCount));
        popup.PlayShowAnimationForHiddenPopup();
        run.Settle();
        Assert.True(popup.Node.Active);
        Stack.HidePopup();
        Stack.HidePopUpWithoutRemoving();
        popup.PlayShowAnimationForHiddenPopup();
        Assert.Equal("last, hiding, A closed, 0 left", run.Settle());
    }

    [Fact]
    public void RemovingTheLastPopupAtOnceFreesTheScreen()
    {
        run.Add("A");
        run.Settle();
        Stack.RemovePopups();
        Assert.Equal("0 left", run.Settle());
        Assert.Empty(run.Host.Input.Find(run.Host.Root.Size / 2));
    }

    [Fact]
    public void WhatIsNoPopupIsToldAndChangesNothing()
    {
        Stack.AddPopup(null, AddMode.ShowAndRemove);
        Stack.AddPopup(new Node(Stack.Node, "Empty"), AddMode.ShowAndRemove);
        Assert.Collection(run.Host.TakeErrors(), error => Assert.Equal("Popup is null", error.Text), error => Assert.Contains("Empty has no PopupBase", error.Text));
        Assert.Equal(("", 0), (run.Settle(), Stack.ActivePopupCount));
    }

    [Fact]
    public void AThousandQuestionsLeaveNothingBehind()
    {
        var questions = new List<WeakReference>();
        void AskAndAnswer()
        {
            var question = run.Stack.ShowQuestionPopup2(AddMode.ShowAndRemove, "Leave?", "Really?", "Stay", "Leave", null, null);
            questions.Add(new(question));
            run.Host.Run(.6);
            question.YesButtonClicked();
            run.Host.Run(.3);
        }
        AskAndAnswer();
        var before = Left();
        for (var i = 1; i < 1000; i++)
            AskAndAnswer();
        Assert.Equal(before, Left());
        // A leaked routine, subscription or picture would keep the popups reachable.
        GC.Collect();
        Assert.InRange(questions.Count(question => question.IsAlive), 0, 1);
    }

    private (int Nodes, int Handlers) Left() =>
        (Count(run.Host.Root), AndroidBackButtonListener.Instance.BackButtonClicked?.GetInvocationList().Length ?? 0);

    private static int Count(Node node) => 1 + node.Children.Sum(Count);
}
