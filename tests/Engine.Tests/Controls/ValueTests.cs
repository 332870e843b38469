using System.Numerics;

namespace Engine.Tests;

/// <summary>Controls that hold a value.</summary>
public sealed class ValueTests : ControlScene
{
    [Fact]
    public void AToggleTurnsWithEachClick()
    {
        var toggle = Open<Toggle>("<Toggle/>");
        toggle.Changed += on => Tell($"{on}");
        host.Click(toggle.Node);
        host.Run(.2);
        Assert.Equal((1f, 100f), (toggle.OnLooks[0].Opacity, toggle.Knob!.ToCanvas(toggle.Knob.Size / 2).X - toggle.Node.ToCanvas(Vector2.Zero).X));
        host.Click(toggle.Node);
        toggle.On = true;
        toggle.On = true;
        Assert.Equal("True False True", Told);
    }

    [Fact]
    public void OneToggleOfAGroupIsOnAndItsPageIsSeen()
    {
        var group = Open<ToggleGroup>("""
            <Node fill="parent">
              <Row view="ToggleGroup" chosen="1" pages="One Two"><Toggle/><Toggle/><Toggle name="Last"/></Row>
              <Node name="One"/><Node name="Two"/>
            </Node>
            """);
        group.Changed += index => Tell($"{index}");
        var toggles = group.Node.AllBelow<Toggle>().ToArray();
        string State() => $"{string.Join("", toggles.Select(toggle => toggle.On ? 1 : 0))} {group.Pages.Count(page => page.Active)}";
        Assert.Equal("010 1", State());
        host.Click(toggles[0].Node);
        host.Click(toggles[0].Node);
        Assert.Equal("100 1", State());
        group.Chosen = 2;
        Assert.Equal("001 0", State());
        toggles[1].On = true;
        Assert.Equal("010 1", State());
        group.AllowsNone = true;
        host.Click(toggles[1].Node);
        Assert.Equal("000 0", State());
        Assert.Equal("0 2 1 -1", Told);
    }

    [Fact]
    public void ASliderFollowsPointerAndKeysInItsSteps()
    {
        var slider = Open<Slider>("<Slider min='10' max='20' step='2' width='500'/>");
        slider.Changed += value => Tell($"{value}");
        slider.Released += value => Tell($"released {value}");
        var start = slider.Node.ToCanvas(new(0, 44));
        Vector2 At(float part) => start + new Vector2(500 * part, 0);
        host.Click(At(.41f));
        Assert.Equal("14 released 14", Told);
        host.Drag(At(.4f), At(1.5f), 4);
        Assert.Equal("16 20 released 20", Told);
        host.PressKey(KeyCode.Left);
        Assert.Equal("18 released 18", Told);
        Assert.Equal(.8f, slider.Bar!.Amount, .001f);
        Assert.Equal(At(.8f).X, slider.Knob!.ToCanvas(slider.Knob.Size / 2).X, .01f);
        host.RightToLeft = true;
        host.Click(At(.2f));
        Assert.Equal("released 18", Told);
        host.Press(At(.6f));
        slider.Node.Active = false;
        host.Release(At(.6f));
        Assert.Equal("14 released 14", Told);
    }

    [Fact]
    public void ASliderFollowsAHandThatFirstSlipsDownAndKeepsItsValueWhenItsListIsScrolled()
    {
        var slider = Open<Slider>("<ScrollView size='600 300'><Slider min='0' max='10' width='500'/><Node height='600'/></ScrollView>");
        var free = Open<Slider>("<Slider min='0' max='10' width='500' y='400'/>");
        static Vector2 At(Slider of, float part) => of.Node.ToCanvas(new(500 * part, 44));
        host.Press(At(free, .2f));
        host.MoveTo(At(free, .2f) + new Vector2(5, 12));
        Assert.Equal(2, free.Value, .01f);
        host.MoveTo(At(free, .6f) + new Vector2(0, 12));
        host.Release(At(free, .6f));
        Assert.Equal(6, free.Value, .01f);

        host.Drag(At(slider, .5f), At(slider, .5f) - new Vector2(0, 100), 4);
        Assert.Equal(0, slider.Value);
    }

    [Fact]
    public void TheFilledPartLiesWithinItsBar()
    {
        var bar = Open<ProgressBar>("<ProgressBar width='300' amount='0.5'/>");
        float Filled() => bar.Filled!.Active ? bar.Filled.Width : 0;
        Assert.Equal(142, Filled());
        bar.Node.Width = 400;
        Assert.Equal(192, Filled());
        bar.Amount = .01f;
        Assert.Equal(20, Filled());
        bar.Amount = 0;
        Assert.Equal(0, Filled());
        bar.Grow(1, .5);
        host.Run(.25);
        Assert.InRange(bar.Amount, .5f, .99f);
        host.Run(.3);
        Assert.Equal(392, Filled());
    }
}
