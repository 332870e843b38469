namespace Engine.Tests;

public sealed class CurveTests
{
    public static TheoryData<string> Eases => [.. from family in new[] { "", "sine", "quad", "cubic", "quart", "quint", "expo", "circ", "back", "elastic", "bounce" }
                                                  from end in new[] { "in", "out", "in-out" }
                                                  select family + (family == "" ? end : "-" + end)];

    [Theory, MemberData(nameof(Eases))]
    public void EveryEaseLeadsFromStartToGoalWithoutAJump(string name)
    {
        var ease = Ease.Parse(name);
        Assert.Equal((0f, 1f), (ease.At(0), ease.At(1)));
        for (var i = 1; i <= 1000; i++)
            Assert.InRange(Math.Abs(ease.At(i / 1000f) - ease.At((i - 1) / 1000f)), 0, .05f);
        var slowsDown = name.EndsWith("out") && !name.EndsWith("in-out");
        Assert.InRange(ease.At(.25f), slowsDown ? .25f : -.2f, slowsDown ? 1.4f : .25f);
    }

    [Fact]
    public void ACurveRunsThroughItsKeysByEaseOrSlope()
    {
        var curve = Curve.Parse("0.5 0, 1 10 linear, 2 20 hold, 3 0");
        Assert.Equal([0, 0, 5, 10, 10, 20, 5, 0], new[] { 0, .5f, .75f, 1, 1.99f, 2, 2.5f, 9 }.Select(curve.At));
        Assert.Equal(10, curve.Held(1.5f));
        var smooth = Curve.Smooth((0, 0), (1, 1), (2, 2));
        Assert.Equal(.3f, smooth.At(.3f), 5);
        var hill = new Curve(new Key(0, 0, SlopeAfter: 4), new Key(1, 0, SlopeBefore: -4));
        Assert.Equal(1, hill.At(.5f), 5);
    }

    [Theory]
    [InlineData("0 0, 1")]
    [InlineData("0 0 fast")]
    [InlineData("a b")]
    [InlineData("")]
    [InlineData("0 NaN")]
    public void ABadTextIsNoCurve(string text) => Assert.Contains($"'{text}'", Assert.Throws<FormatException>(() => Ease.Parse(text)).Message);

    [Fact]
    public void ConditionsReadTriggersSwitchesAndNumbers()
    {
        var conditions = new Change("Show", When: "open rich=false stage!=2 left<3").Conditions;
        Assert.Equal([ParameterKind.Trigger, ParameterKind.Switch, ParameterKind.Number, ParameterKind.Number], conditions.Select(c => c.Kind));
        Assert.Equal([true, true, false, true], conditions.Select(c => c.Holds(c.Kind == ParameterKind.Trigger ? 1 : c.Kind == ParameterKind.Switch ? 0 : 2)));
        Assert.Throws<FormatException>(() => new Change("Show", When: "!open"));
    }
}
