using common;

namespace Client.Tests;

public sealed class BalanceRollerTests : IDisposable
{
    private readonly BarRun run = new();

    public void Dispose() => run.Dispose();

    [Theory]
    [InlineData(true, 600, 1, 62, "9", "549", "done 2.4")]
    [InlineData(true, 601, 1, 61, "10", "600", "done 2.4")]
    [InlineData(true, 600, 0, 1, "600", "-", "done 1.4")]
    [InlineData(false, 605, 1, 11, "60", "600", "done 2.4")]
    [InlineData(false, 605, .04f, 1, "605", "-", "done 1.5")]
    public void ItCountsUpAndPulsesBackToItsOwnScale(bool everyFrame, long amount, float seconds, int values, string first, string lastButOne, string trace)
    {
        var roller = Open();
        roller.everyFrame = everyFrame;
        roller.RollUpBalance(amount, seconds);
        var shown = new List<string> { "-" };
        var scales = new List<float>();
        for (var frame = 0; frame < 180; frame++)
        {
            run.Host.Step(1.0 / 60);
            if (roller.balanceText!.Content != shown[^1])
                shown.Add(roller.balanceText.Content);
            scales.Add(roller.balanceText.Node.Scale.X);
        }
        Assert.Equal((values, first, lastButOne, $"{amount}"), (shown.Count - 1, shown[1], shown[^2], shown[^1]));
        Assert.Equal(trace, run.TraceAfter(0));
        Assert.Equal(2.2, scales.Max(), .01);
        Assert.Equal(2, scales[^1]);
    }

    [Fact]
    public void SkippingStopsAllRollsWithoutAPulse()
    {
        var roller = Open();
        roller.RollUpBalance(5, 1);
        roller.RollUpBalance(12_480_000, 1, delay: .5f);
        run.Host.Run(.2);
        roller.Skip(doOnDone: false);
        Assert.Equal(("", "12,480,000"), (run.TraceAfter(3), roller.balanceText!.Content));
        roller.useFormattingWithCoin = true;
        roller.Skip(doOnDone: true);
        Assert.Equal(("done 3.2", "<sprite=1> 12,480,000"), (run.TraceAfter(3), roller.balanceText.Content));
    }

    private BalanceRoller Open()
    {
        var roller = run.Open<BalanceRoller>("""<BalanceRoller><Text scale="2">-</Text></BalanceRoller>""");
        roller.OnDone = run.Note("done");
        return roller;
    }
}
