namespace Engine.Tests;

public sealed class ControlCopyTests : ControlScene
{
    /// <summary>Lists are made by copying one row, so controls must work in copies as they did before.</summary>
    [Fact]
    public void CopiesOfControlsWorkByThemselves()
    {
        var first = Open("""
            <Column>
              <Button text="Play" reacts="false"/><Button style="round" icon="menu"/><Toggle on="true"/><Slider value="0.3"/><ProgressBar amount="0.4"/>
              <TextField text="Anouk"/><DropDown chosen="1"><options>Easy</options><options>Hard</options></DropDown><Badge count="3"/>
              <ScrollView height="100"><Button text="A"/><Button text="B"/></ScrollView>
            </Column>
            """);
        var copy = first.Copy(root);
        first.DestroyNow();
        host.Step(0);
        var button = copy.GetBelow<Button>()!;
        Assert.Equal(("Play", false), (button.Caption, button.Reacts));
        var field = copy.GetBelow<TextField>()!;
        field.Changed += Tell;
        host.Click(field.Node);
        host.Type("!");
        Assert.Equal("Anouk!", Told);
        Assert.Equal("Hard", copy.GetBelow<DropDown>()!.Caption);
        Assert.Equal(.3f, copy.GetBelow<Slider>()!.Bar!.Amount);
        Assert.Equal("3", copy.GetBelow<Badge>()!.Label!.Content);
        copy.GetBelow<ScrollView>()!.Position = new(0, 1);
        Assert.True(copy.GetBelow<ScrollView>()!.Content.Y < 0);
    }
}
