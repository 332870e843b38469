using System.Numerics;
using System.Runtime.CompilerServices;

namespace Engine.Tests;

public sealed class PointerTests : InputScene
{
    /// <summary>The middle of the canvas, where panes lie if not moved aside.</summary>
    private static readonly Vector2 Middle = new(960, 540);

    private abstract class Teller(List<string> told) : Component
    {
        public Action<PointerEvent>? Then;

        protected void Tell(string what, PointerEvent e)
        {
            told.Add($"{Node.Name}.{what}");
            Then?.Invoke(e);
        }
    }

    private sealed class Pressed(List<string> told) : Teller(told), IPress
    {
        public void OnPointerDown(PointerEvent e) => Tell("down", e);
        public void OnPointerUp(PointerEvent e) => Tell("up" + e.ClickCount, e);
    }

    private sealed class Clicked(List<string> told) : Teller(told), IClick
    {
        public void OnPointerClick(PointerEvent e) => Tell("click", e);
    }

    private sealed class Dragged(List<string> told) : Teller(told), IDrag
    {
        public void OnBeginDrag(PointerEvent e) => Tell("begin", e);
        public void OnDrag(PointerEvent e) => Tell("drag", e);
        public void OnEndDrag(PointerEvent e) => Tell("end", e);
    }

    private sealed class Hovered(List<string> told) : Teller(told), IHover
    {
        public void OnPointerEnter(PointerEvent e) => Tell("enter", e);
        public void OnPointerExit(PointerEvent e) => Tell("exit", e);
    }

    private sealed class Wheeled(List<string> told) : Teller(told), IWheel
    {
        public void OnWheel(PointerEvent e) => Tell("wheel" + e.Wheel.Y, e);
    }

    private sealed class Shaped(Func<Cursor> cursor) : Component, IHasCursor
    {
        public Cursor Cursor => cursor();
    }

    private Component[] All => [new Pressed(told), new Clicked(told), new Dragged(told)];

    [Fact]
    public void OnlyWhatIsInTheWindowAndUncoveredCanBeClicked()
    {
        var seen = Pane(root, "Seen");
        var covered = Pane(root, "Covered", 200);
        Pane(root, "Cover", 200);
        var outside = Pane(root, "Outside", 5000);
        host.Step(.01);
        Assert.Equal((true, false, false), (host.CanClick(seen), host.CanClick(covered), host.CanClick(outside)));
    }

    [Fact]
    public void APressAndReleaseWithinOneStepClickAndADragGivesNoClick()
    {
        Pane(root, "Card", 0, All);
        host.Input.PointerPressed(Middle);
        host.Input.PointerMoved(Middle + new Vector2(7, 0));
        host.Input.PointerReleased(Middle + new Vector2(7, 0));
        Assert.Equal("", Told);
        host.Step(.01);
        Assert.Equal("Card.down Card.up1 Card.click", Told);
        host.Run(.5);
        host.Drag(Middle, Middle + new Vector2(30, 30), 2);
        Assert.Equal("Card.down Card.begin Card.drag Card.drag Card.up1 Card.end", Told);
    }

    [Fact]
    public void ANodeThatWasClickedIsNotKeptOnceItIsDestroyed()
    {
        var card = ClickAndDestroy();
        host.Run(.1);
        host.Picture().Dispose();

        GC.Collect();

        Assert.False(card.IsAlive);

        [MethodImpl(MethodImplOptions.NoInlining)]
        WeakReference ClickAndDestroy()
        {
            var node = Pane(root, "Card", 0, All);
            host.Input.PointerPressed(Middle);
            host.Input.PointerReleased(Middle);
            host.Step(.01);
            node.DestroyNow();
            return new(node);
        }
    }

    [Fact]
    public void EachKindGoesToTheNearestAboveThatTakesIt()
    {
        var table = Pane(root, "Table", 0, new Dragged(told), new Pressed(told), new Wheeled(told));
        table.Size = new(800, 800);
        Pane(table, "Card", 0, new Clicked(told));
        host.Click(Middle);
        Assert.Equal("Table.down Table.up1 Card.click", Told);
        host.Input.WheelTurned(new(0, 1));
        host.Drag(Middle, Middle + new Vector2(20, 0), 1);
        Assert.StartsWith("Table.wheel1 Table.down Table.begin Table.drag", Told);
    }

    [Fact]
    public void AButtonComesUpWhenTheListAroundItIsDragged()
    {
        var list = Pane(root, "List", 0, new Dragged(told));
        Pane(list, "Button", 0, new Pressed(told), new Clicked(told));
        host.Drag(Middle, Middle + new Vector2(30, 0), 1);
        Assert.Equal("Button.down List.begin Button.up1 List.drag List.end", Told);
    }

    [Fact]
    public void QuickPressesOfOneNodeAreCounted()
    {
        Pane(root, "A", 0, new Pressed(told));
        Pane(root, "B", 200, new Pressed(told));
        host.Time.Scale = 0;
        host.Click(Middle);
        host.Click(Middle);
        host.Click(Middle + new Vector2(200, 0));
        host.Click(Middle);
        host.Run(.4);
        host.Click(Middle);
        Assert.Equal("A.down A.up1 A.down A.up2 B.down B.up1 A.down A.up1 A.down A.up1", Told);
    }

    [Theory]
    [InlineData(.2, "A.down A.up1 A.down A.up2")]
    [InlineData(.4, "A.down A.up1 A.down A.up1")]
    public void PressesAreAsQuickAsTheHandWasThoughOneSlowFrameTellsOfAll(double apart, string counted)
    {
        Pane(root, "A", 0, new Pressed(told));
        for (var press = 0; press < 2; press++)
        {
            host.Input.PointerPressed(Middle, time: press * apart);
            host.Input.PointerReleased(Middle, time: press * apart + .05);
        }
        host.Step(.6);
        Assert.Equal(counted, Told);
    }

    [Fact]
    public void AQuickSecondPressIsOnlyForWhatLayThereAtTheFirst()
    {
        Pane(root, "Uncovered", 0, All);
        Pane(root, "Aside", 200, new Clicked(told));
        var panel = Pane(root, "Panel", 0, new Clicked(told) { Then = e => e.Target!.Active = false });
        host.Click(Middle);
        host.Run(.2);
        host.Click(Middle + new Vector2(38, -30));
        host.Run(.2);
        host.Drag(Middle, Middle + new Vector2(50, 0), 1);
        Assert.Equal("Panel.click", Told);

        // Whoever keeps clicking gets what is there now.
        host.Run(.2);
        host.Click(Middle);
        host.Run(.4);
        host.Click(Middle);
        host.Click(Middle + new Vector2(200, 0));
        Assert.Equal("Uncovered.down Uncovered.up1 Uncovered.click Uncovered.down Uncovered.up1 Uncovered.click Aside.click", Told);

        panel.Active = true;
        host.Click(Middle);
        host.Run(.6);
        host.Click(Middle);
        Assert.Equal("Panel.click Uncovered.down Uncovered.up1 Uncovered.click", Told);

        // A slow frame after the first press gives nobody the time to see what has come.
        host.Run(.6);
        panel.Active = true;
        host.Click(Middle);
        host.Input.PointerPressed(Middle, time: host.Time.Real + .2);
        host.Input.PointerReleased(Middle, time: host.Time.Real + .25);
        host.Step(.7);
        Assert.Equal("Panel.click", Told);
    }

    [Fact]
    public void WhatLayBesideAClickTakesTheNextAtOnce()
    {
        Pane(root, "Left", 0, new Clicked(told));
        Pane(root, "Right", 101, new Clicked(told));
        var border = Middle + new Vector2(50, 0);
        host.Click(border - new Vector2(5, 0));
        host.Click(border + new Vector2(5, 0));
        host.Click(border + new Vector2(30, 0));
        Assert.Equal("Left.click Right.click Right.click", Told);
    }

    [Fact]
    public void AfterAPressOnNothingOrOnADisabledButtonWhateverComesCanBePressedAtOnce()
    {
        var veil = Pane(root, "Veil");
        void CheckNext(string expected)
        {
            host.Click(Middle);
            veil = Pane(root, expected, 0, new Clicked(told));
            host.Click(Middle);
            Assert.Equal($"{expected}.click", Told);
            host.Run(1);
            veil.DestroyNow();
        }
        CheckNext("First");
        Pane(root, "Disabled", 0, new Toggle { Reacts = false });
        CheckNext("Second");
    }

    private sealed class Hand : Component, IMovesUp;

    [Fact]
    public void TheNextCardOfAHandCanBeClickedAtOnceWhereTheLastOneLay()
    {
        var hand = Pane(root, "Hand", 0, new Hand());
        var cards = Enumerable.Range(0, 3).Select(i => Pane(hand, "Card" + i, 200 * i, new Clicked(told) { Then = e => e.Target!.Active = false })).ToList();
        host.Click(Middle);
        cards[1].X = 0;
        host.Click(Middle);
        Assert.Equal("Card0.click Card1.click", Told);
    }

    [Fact]
    public void ADragIsOfferedUntilSomebodyTakesItAndLeavesAClickTillThen()
    {
        var page = Pane(root, "Page", 0, new Dragged(told) { Then = WaitForFlick });
        Pane(page, "Button", 0, new Pressed(told), new Clicked(told));
        static void WaitForFlick(PointerEvent e)
        {
            if (!e.IsDragging && e.Position.X - e.PressPosition.X < 40)
                e.Pass();
        }
        host.Drag(Middle, Middle + new Vector2(30, 0), 3);
        Assert.Equal("Button.down Page.begin Page.begin Page.begin Button.up1 Button.click", Told);
        host.Run(1);
        host.Drag(Middle, Middle + new Vector2(45, 0), 3);
        Assert.Equal("Button.down Page.begin Page.begin Page.begin Button.up1 Page.drag Page.end", Told);
    }

    [Fact]
    public void AHandThatSlipsALittleOverTheEdgeOfAButtonStillClicksIt()
    {
        Pane(root, "Left", 0, new Clicked(told));
        Pane(root, "Right", 101, new Clicked(told));
        host.Drag(Middle + new Vector2(45, 0), Middle + new Vector2(60, 0), 2);
        Assert.Equal("Left.click", Told);
        host.Drag(Middle + new Vector2(45, 0), Middle + new Vector2(70, 0), 2);
        Assert.Equal("", Told);
    }

    [Fact]
    public void AListCanBeFlickedAgainAtOnceWhereAnotherRowLiesNow()
    {
        var list = Pane(root, "List", 0, new Dragged(told));
        var rows = Enumerable.Range(0, 2).Select(i => Pane(list, "Row" + i, 0, new Clicked(told))).ToList();
        host.Drag(Middle, Middle + new Vector2(30, 0), 1);
        rows[1].Active = false;
        host.Drag(Middle, Middle + new Vector2(30, 0), 1);
        Assert.Equal("List.begin List.drag List.end List.begin List.drag List.end", Told);
    }

    [Fact]
    public void ARowThatWasScrolledUnderThePointerCanBeClickedAtOnce()
    {
        var list = Pane(root, "List", 0, new Wheeled(told));
        var rows = Enumerable.Range(0, 2).Select(i => Pane(list, "Row" + i, 0, new Clicked(told))).ToList();
        host.Click(Middle);
        host.Input.WheelTurned(new(0, 1));
        rows[1].Active = false;
        host.Click(Middle);
        Assert.Equal("Row1.click List.wheel1 Row0.click", Told);
    }

    [Fact]
    public void WhoWasSwitchedOffOrDestroyedHearsNoMore()
    {
        var card = Pane(root, "Card", 0, All);
        host.Press(Middle);
        card.Active = false;
        host.Release(Middle);
        card.Active = true;
        host.Press(Middle);
        card.DestroyNow();
        host.Release(Middle);
        Assert.Equal("Card.down Card.down", Told);
        host.Run(1);
        var press = new Pressed(told) { Enabled = false };
        Pane(Pane(root, "Table", 0, new Pressed(told)), "Off", 0, press);
        host.Click(Middle);
        Assert.Equal("Table.down Table.up1", Told);
    }

    [Fact]
    public void APressEndsAlsoWhenTheWindowLosesTheKeyboardButWithoutAClick()
    {
        Pane(root, "Card", 0, All);
        host.Press(Middle);
        host.Input.FocusLost();
        host.Release(Middle);
        Assert.Equal("Card.down Card.up1", Told);
    }

    [Fact]
    public void OnlyTheMainButtonAndTheFirstFingerCount()
    {
        Pane(root, "Card", 0, new Pressed(told), new Dragged(told), new Hovered(told));
        host.Input.PointerPressed(Middle, PointerButton.Second);
        host.Input.PointerReleased(Middle, PointerButton.Second);
        host.Input.PointerPressed(Middle, finger: 7);
        host.Input.PointerPressed(Middle, finger: 8);
        host.Input.PointerMoved(Middle + new Vector2(500, 0), 8);
        host.Input.PointerReleased(Middle, finger: 8);
        host.Step(.01);
        Assert.Equal("Card.enter Card.down", Told);
        host.Input.PointerReleased(Middle, finger: 7);
        host.Step(.01);
        Assert.Equal("Card.up1 Card.exit", Told);
    }

    [Fact]
    public void HoveringFollowsWhatMovesUnderAStillPointer()
    {
        var panel = Pane(root, "Panel", 0, new Hovered(told));
        var button = Pane(panel, "Button", 300, new Hovered(told));
        host.MoveTo(Middle);
        Assert.Equal("Panel.enter", Told);
        button.X = 0;
        host.Step(.01);
        Assert.Equal("Button.enter", Told);
        button.Visual!.Touchable = false;
        host.Step(.01);
        Assert.Equal("Button.exit", Told);
        button.Visual.Touchable = true;
        host.Step(.01);
        button.Active = false;
        button.Active = true;
        host.Step(.01);
        Assert.Equal("Button.enter Button.enter", Told);
        host.Input.PointerLeft();
        host.Step(.01);
        Assert.Equal("Button.exit Panel.exit", Told);
        Assert.Null(host.Input.Pointer.Target);
    }

    [Fact]
    public void ThePointerLooksAsTheNearestNodeAsksAndKeepsThatInADrag()
    {
        var card = Pane(root, "Card", 0, new Shaped(() => Cursor.Hand), new Dragged(told));
        Pane(card, "Rank");
        Pane(root, "Bad", 300, new Shaped(() => throw new InvalidOperationException("no cursor")));
        host.MoveTo(Middle);
        Assert.Equal(Cursor.Hand, host.Input.Cursor);
        host.Press(Middle);
        host.MoveTo(Middle + new Vector2(300, 0));
        Assert.Equal(Cursor.Hand, host.Input.Cursor);
        host.Release(Middle + new Vector2(300, 0));
        Assert.Equal(Cursor.Arrow, host.Input.Cursor);
        Assert.Contains("no cursor", host.TakeErrors()[0].Text);
    }

    [Fact]
    public void AHandlerCanPassAnEventOnOrHandItToANodeBelow()
    {
        var table = Pane(root, "Table", 0, All);
        var inner = new Pressed(told) { Then = e => e.Pass() };
        Pane(table, "Card", 0, inner);
        host.Click(Middle);
        Assert.Equal("Card.down Table.down Table.up1 Table.click", Told);

        host.Run(1);
        var button = Pane(root, "Button", 0, new Pressed(told), new Clicked(told));
        Pane(root, "Veil", 0, new Pressed(told) { Then = e => e.HandTo(button) }).Size = new(1920, 1080);
        host.Click(Middle);
        Assert.Equal("Veil.down Button.down Button.up1 Button.click", Told);
        host.Press(Middle);
        host.Release(Middle + new Vector2(0, 60));
        Assert.Equal("Veil.down Button.down Button.up2", Told);
    }

    [Fact]
    public void AHandlerCanSendEventsItselfAndGiveTheRestOfADragAway()
    {
        var tile = Pane(root, "Tile", 300, All);
        var press = new Pressed(told);
        var table = Pane(root, "Table", 0, press, new Dragged(told));
        press.Then = e =>
        {
            if (e.IsDragging)
                e.Dragged = tile;
            else
                host.Input.Send<IClick>(tile, e, (handler, click) => handler.OnPointerClick(click));
        };
        host.Drag(table, Middle + new Vector2(50, 0), 1);
        Assert.Equal("Table.down Tile.click Table.begin Table.drag Table.up1 Tile.end", Told);
    }

    [Fact]
    public void AFailingHandlerIsNamedAndTheGestureGoesOn()
    {
        Pane(root, "Card", 0, new Pressed(told) { Then = _ => throw new InvalidOperationException("no card") }, new Clicked(told));
        host.Click(Middle);
        Assert.Equal("Card.down Card.up1 Card.click", Told);
        Assert.Contains("Pressed on Test/Card", host.TakeErrors()[0].Text);
    }

    [Fact]
    public void AMovingPointerAllocatesNothing()
    {
        Pane(root, "Card", 0, All);
        host.MoveTo(Middle);
        void Tremble()
        {
            for (var i = 0; i < 100; i++)
            {
                host.Input.PointerMoved(Middle + new Vector2(i % 2, 0));
                host.Step(.01);
                _ = host.Input.Cursor;
            }
        }
        Allocations.None(Tremble);
    }
}
