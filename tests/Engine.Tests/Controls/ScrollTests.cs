using System.Numerics;

namespace Engine.Tests;

public sealed class ScrollTests : ControlScene
{
    // Ten buttons of 96 with gaps of 4 below each other: 996, of which 396 are seen.
    private const string List = """
        <ScrollView name="List" size="400 396" gap="4" padding="0">
          <Button/><Button/><Button/><Button/><Button/><Button/><Button/><Button/><Button/><Button/>
        </ScrollView>
        """;

    private static readonly Vector2 Middle = new(960, 540);

    private ScrollView Make(string template = List)
    {
        var view = Open<ScrollView>(template);
        foreach (var button in view.Node.AllBelow<Button>())
            button.Clicked += () => Tell($"click {button.Node.Index}");
        return view;
    }

    private static float OffsetOf(ScrollView view) => -view.Content.Y;

    [Fact]
    public void ADragThatBeginsOnAButtonScrollsAndAClickStillClicks()
    {
        var view = Make();
        var button = view.Content.Children[2].Middle;
        host.Click(view.Content.Children[1]);
        host.Drag(button, button - new Vector2(0, 100), 10);
        Assert.Equal("click 1", Told);
        // What the pointer went before the drag began is not made up for; then it rolls on.
        Assert.InRange(OffsetOf(view), 90, 110);
    }

    [Fact]
    public void ADragThatBeginsAcrossTheListScrollsItOnceItTurnsAndIsNoClick()
    {
        var view = Make();
        var button = view.Content.Children[1].Middle;
        host.Drag(button, button + new Vector2(15, 3), 3);
        Assert.Equal(("click 1", 0), (Told, OffsetOf(view)));
        // After a click the button rests for a while.
        host.Run(2);
        host.Drag(button, button + new Vector2(25, 3), 3);
        Assert.Equal(("", 0), (Told, OffsetOf(view)));

        host.Press(button);
        host.MoveTo(button + new Vector2(15, 3));
        host.MoveTo(button + new Vector2(15, -20));
        host.MoveTo(button + new Vector2(15, -120));
        Assert.Equal(100, OffsetOf(view));
        host.Release(button + new Vector2(15, -120));
        Assert.Equal("", Told);
    }

    [Fact]
    public void FlickedItGoesOnComesToRestAndAPressStopsIt()
    {
        var view = Make();
        host.Drag(Middle, Middle - new Vector2(0, 60), 4);
        var left = OffsetOf(view);
        host.Run(.1);
        Assert.True(OffsetOf(view) > left + 20);
        host.Press(Middle);
        host.Release(Middle);
        left = OffsetOf(view);
        host.Run(.3);
        Assert.Equal((left, ""), (OffsetOf(view), Told));
        host.Drag(Middle, Middle - new Vector2(0, 300), 3);
        host.Run(3);
        Assert.Equal(1, view.Position.Y);
    }

    [Fact]
    public void TheWheelDoesNotPullItOnAfterADrag()
    {
        var view = Make();
        host.MoveTo(Middle);
        host.Press(Middle);
        host.MoveTo(Middle - new Vector2(0, 20));
        host.MoveTo(Middle - new Vector2(0, 100));
        host.Input.WheelTurned(new(0, 3));
        host.Run(.5);
        var dragged = OffsetOf(view);
        host.Release(Middle - new Vector2(0, 100));
        host.Run(1);
        Assert.Equal(dragged, OffsetOf(view));
    }

    [Fact]
    public void BeyondItsEndsItGivesWayAndComesBack()
    {
        var view = Make();
        host.MoveTo(Middle);
        host.Press(Middle);
        host.MoveTo(Middle + new Vector2(0, 20));
        host.MoveTo(Middle + new Vector2(0, 220));
        Assert.InRange(OffsetOf(view), -100, -40);
        host.Release(Middle + new Vector2(0, 220));
        host.Run(1);
        Assert.Equal(0, OffsetOf(view));
    }

    [Fact]
    public void WheelKeysBarAndCodeMoveItAndEachChangeIsTold()
    {
        var view = Make();
        var bar = view.Node.GetBelow<ScrollBar>()!;
        view.Scrolled += position => Tell("scrolled");
        void Check(float offset)
        {
            host.Run(1);
            Assert.Equal((offset, offset / 600), (OffsetOf(view), bar.Position));
            Assert.NotEqual("", Told);
        }
        host.MoveTo(Middle);
        host.Input.WheelTurned(new(0, 1));
        Check(120);
        host.Input.Select(view.Content.Children[2]);
        host.PressKey(KeyCode.End);
        Check(600);
        view.Position = new(0, .5f);
        Assert.Equal(300, OffsetOf(view));
        bar.Position = .25f;
        Check(150);
        view.Show(view.Content.Children[9], atOnce: true, margin: 0);
        Check(600);
        // As in a popup that is just coming in.
        view.Node.Scale = default;
        view.Show(view.Content.Children[1]);
        view.Node.Scale = Vector2.One;
        Check(76);
    }

    [Fact]
    public void TheBarTakesNoPressesOfWhatTheListShows()
    {
        var view = Make();
        var last = view.Content.Children[3];
        host.Click(last.ToCanvas(new(last.Width - 4, last.Height / 2)));
        Assert.Equal(("click 3", 0), (Told, OffsetOf(view)));
        var bar = view.Node.GetBelow<ScrollBar>()!.Node;
        host.Click(bar.ToCanvas(new(4, bar.Height - 4)));
        Assert.Equal(600, OffsetOf(view));
    }

    [Fact]
    public void WhatCannotMoveLeavesTheGestureToTheListAround()
    {
        var outer = Make("""
            <ScrollView size="400 396">
              <ScrollRow height="300"><Button width="300"/><Button width="300"/></ScrollRow>
              <Node height="600"/>
            </ScrollView>
            """);
        var inner = outer.Content.GetBelow<ScrollView>()!;
        host.Drag(inner.Node, Middle - new Vector2(0, 200));
        Assert.Equal(0, inner.Position.X);
        Assert.True(outer.Position.Y > 0);
        outer.Position = default;
        host.Drag(inner.Node, Middle - new Vector2(200, 100));
        Assert.Equal(0, outer.Position.Y);
        Assert.True(inner.Position.X > 0);
    }

    [Fact]
    public void OnlyWhatIsSeenIsDrawn()
    {
        var view = Make();
        var drawn = new int[10];
        for (var i = 0; i < drawn.Length; i++)
            view.Content.Children[i].Add<Counter>(counter => (counter.Drawn, counter.Index) = (drawn, i));
        host.Picture().Dispose();
        Assert.Equal([1, 1, 1, 1], drawn[..4]);
        Assert.Equal([0, 0, 0, 0], drawn[6..]);
    }

    private sealed class Counter : Component
    {
        public int[] Drawn = [];
        public int Index;

        protected internal override void OnCreated() => _ = new Node(Node, "Mark", node =>
        {
            node.Fill();
            node.Add<Mark>(mark => mark.Drawing = () => Drawn[Index] = 1);
        });
    }

    private sealed class Mark : Visual
    {
        public Action? Drawing;

        protected internal override void Draw(Painter painter) => Drawing?.Invoke();
    }
}
