namespace Engine.Tests;

/// <summary>Controls that are written in or chosen from.</summary>
public sealed class FieldTests : ControlScene
{
    [Fact]
    public void AFieldIsWrittenInWhereverItIsPressed()
    {
        var field = Open<TextField>("<TextField placeholder='Name' maxLength='6'/>");
        field.Changed += text => Tell(text);
        field.Ended += text => Tell($"end {text}");
        host.Click(field.Node.ToCanvas(new(8, 44)));
        host.Type("Anouk");
        host.Type("a-Marie");
        Assert.True(field.WritingLook!.Active);
        host.PressKey(KeyCode.Enter);
        Assert.Equal("Anouk Anouka", Told);
        // A drag can begin in the margin.
        host.Drag(field.Node.ToCanvas(new(8, 44)), field.Node.ToCanvas(new(200, 44)));
        Assert.Equal(..6, field.Entry.Selection);
        field.Reacts = false;
        host.Type("x");
        host.Click(field.Node);
        host.Type("x");
        Assert.Equal(("end Anouka", false), (Told, field.WritingLook.Active));
    }

    [Fact]
    public void ADropDownShowsItsListAboveAllAndTellsTheChoice()
    {
        var down = Open<DropDown>("""
            <Node fill="parent">
              <Node Mask.corner="0" size="400 88"><DropDown name="Down" chosen="1"><options>Easy</options><options>Hard</options><options>Wild</options></DropDown></Node>
              <Button name="Other" x="500" text="Other"/>
            </Node>
            """);
        down.Changed += index => Tell($"{index}");
        root.Find("Other")!.Get<Button>()!.Clicked += () => Tell("other");
        Toggle Option(string text) => down.Node.AllBelow<Toggle>().Single(option => option.Caption == text);
        Assert.Equal("Hard", down.Caption);
        host.Click(down.Node);
        Assert.True(Option("Hard").On);
        host.Click(Option("Wild").Node);
        Assert.Equal(("Wild", false, "2"), (down.Caption, down.IsOpen, Told));
        // A press elsewhere only closes the list.
        host.Click(down.Node);
        host.Click(root.Find("Other")!.Middle);
        Assert.Equal((false, ""), (down.IsOpen, Told));
        host.Click(down.Node);
        host.PressKey(KeyCode.Escape);
        Assert.False(down.IsOpen);
        host.PressKey(KeyCode.Up);
        Assert.Equal("1", Told);
    }

    [Fact]
    public void ATooltipComesToARestingPointerAndStaysOnTheScreen()
    {
        var node = Open("<Button style='round' icon='menu' anchor='top-right' Tooltip.text='What else can be done here'/>");
        var tooltip = node.Get<Tooltip>()!;
        host.MoveTo(node.Middle);
        host.Run(.3);
        Assert.False(tooltip.IsShown);
        host.Run(.5);
        var bounds = node.Find("Tooltip")!.Children[0].CanvasBounds;
        Assert.True(bounds.Top >= 94 && bounds.Right < 1920, $"{bounds}");
        host.Press(node.Middle);
        host.Step(.01);
        Assert.False(tooltip.IsShown);
    }

    [Theory]
    [InlineData(0, "")]
    [InlineData(7, "7")]
    [InlineData(120, "99+")]
    public void ABadgeShowsACountIfThereIsOne(int count, string shown)
    {
        var badge = Open<Badge>("<Badge/>");
        badge.Count = count;
        Assert.Equal((shown, shown != ""), (badge.Label!.Content, badge.Label.Node.Active));
        Assert.True(badge.Node.Width >= badge.Node.Height);
    }
}
