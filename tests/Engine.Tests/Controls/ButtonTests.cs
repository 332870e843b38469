using System.Numerics;

namespace Engine.Tests;

public sealed class ButtonTests : ControlScene
{
    private Button Make(string attributes = "")
    {
        var button = Open<Button>($"<Node fill='parent'><Group/><Button rest='0' style='primary' text='Play' {attributes}/></Node>");
        button.Clicked += () => Tell("click");
        return button;
    }

    [Fact]
    public void ItIsClickedByPointerAndKeysWhileEverythingAboveLetsIt()
    {
        var button = Make();
        void UseAll()
        {
            host.Click(button.Node);
            host.Input.Select(button.Node);
            host.PressKey(KeyCode.Enter);
            host.PressKey(KeyCode.Space);
            button.Click();
        }
        UseAll();
        Assert.Equal("click click click click", Told);
        Assert.Equal(Cursor.Hand, host.Input.Cursor);
        button.Reacts = false;
        UseAll();
        Assert.Equal(Cursor.Arrow, host.Input.Cursor);
        button.Reacts = true;
        var group = button.Node.Parent!.Add<Group>(g => g.Reacts = false);
        UseAll();
        Assert.Equal("", Told);
        group.Reacts = true;
        button.Guard = .5;
        host.Run(1);
        UseAll();
        host.Run(.5);
        button.Click();
        Assert.Equal("click click", Told);
    }

    [Fact]
    public void PressedItSinksWithWhatLiesOnIt()
    {
        var button = Make();
        var middle = button.Node.ToCanvas(button.Node.Size / 2);
        var face = button.Face!;
        float Label() => MathF.Round(button.Label!.Node.ToCanvas(Vector2.Zero).Y, 2);
        var (art, top, rest) = (face.Art, face.Node.ToCanvas(Vector2.Zero).Y, Label());
        host.MoveTo(middle);
        host.Press(middle);
        Assert.NotEqual(art, face.Art);
        host.Run(.08);
        Assert.Equal((MathF.Round(rest + 6, 2), top), (Label(), face.Node.ToCanvas(Vector2.Zero).Y));
        // Whoever changes his mind moves away and sees that nothing will happen.
        host.MoveTo(middle + new Vector2(0, 300));
        host.Run(.1);
        Assert.Equal((rest, art), (Label(), face.Art));
        host.MoveTo(middle);
        host.Run(.1);
        Assert.Equal(rest + 6, Label(), .01f);
        host.Release(middle);
        host.Run(.1);
        Assert.Equal((rest, art), (Label(), face.Art));
    }

    [Fact]
    public void WhatIsSmallIsAsLargeForFingersAsTheyNeed()
    {
        var button = Make("size='40 40'");
        var middle = button.Node.ToCanvas(button.Node.Size / 2);
        host.Click(middle + new Vector2(42, -42));
        host.Click(middle + new Vector2(46, 0));
        Assert.Equal("click", Told);
    }

    [Fact]
    public void UnusableItIsPale()
    {
        var button = Make("reacts='false'");
        var at = button.Node.ToCanvas(new(30, 60));
        var pale = host.ColorAt(at.X, at.Y);
        button.Reacts = true;
        host.Run(.1);
        var usual = host.ColorAt(at.X, at.Y);
        Assert.True(usual.Red > 200 && pale.Red < 130, $"{usual} {pale}");
        Assert.True(Math.Abs(pale.Red - pale.Blue) < 50, $"{pale}");
    }

    [Theory]
    [InlineData("", "cues/button")]
    [InlineData("sound='PlayDoorButton'", "cues/door")]
    [InlineData("sound=''", null)]
    public void ItSoundsLikeAllButtonsUnlessTheTemplateSaysOtherwise(string attributes, string? sound)
    {
        host.Click(Make(attributes).Node);
        Assert.Equal(sound, host.Sound.Sounds.SingleOrDefault()?.Clip.Name);
    }

    [Fact]
    public void KeysShowWhereTheyAre()
    {
        var button = Make();
        int Frames() => button.Node.Children.Count(child => child.Get<Shape>() != null);
        host.PressKey(KeyCode.Tab);
        Assert.Equal(1, Frames());
        host.Click(button.Node);
        Assert.Equal(0, Frames());
    }
}
