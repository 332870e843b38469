using rummy.rules;
using rummy.views;

namespace Client.Tests;

public sealed class FanLayoutTests
{
    [Theory]
    [InlineData(true, 10, 0, -489.5, 32.1, -7.5)]
    [InlineData(true, 11, 10, 489.5, 32.1, 7.5)]
    [InlineData(true, 11, 5, 0, 0, 0)]
    [InlineData(false, 13, 0, -518.2, 16.8, -3.714)]
    [InlineData(false, 2, 0, -75.5, .4, -.541)]
    [InlineData(false, 2, 1, 71.6, .3, .513)]
    [InlineData(false, 1, 0, 0, 0, 0)]
    public void SlotsLieOnTheCircleOfTheirGame(bool isGin, int handSize, int index, double x, double y, double angle)
    {
        var layouts = new FanLayouts();
        layouts.Build(handSize, isGin ? new GinRulesController() : new Rummy51RulesController());
        var slot = layouts[handSize][index];
        Assert.Equal(x, slot.Position.X, tolerance: .06);
        Assert.Equal(y, slot.Position.Y, tolerance: .06);
        Assert.Equal(angle, slot.Angle, tolerance: .001);
    }

    [Theory]
    [InlineData(7, 11, 2)]
    [InlineData(8, 10, 1)]
    public void ASmallHandTakesTheMiddleOfTheDefaultFan(int handSize, int whole, int first)
    {
        var layouts = new FanLayouts();
        layouts.Build(whole, new GinRulesController());
        layouts.BuildSmaller(handSize, defaultHandSize: 10);
        Assert.Equal(layouts[whole].Skip(first).Take(handSize), layouts[handSize]);
    }
}
