using cardGames;
using cardGames.models;
using rummy.models;

namespace Client.Tests;

public sealed class EndGameAwardsTests
{
    [Theory]
    [InlineData(0, 1f)]
    [InlineData(9, 1f)]
    [InlineData(10, 2f)]
    [InlineData(25, 2f)]
    public void AThresholdEndsItsSegment(int gap, float multiplier)
    {
        var match = new RummySitAndGoMatch { KavrelsThresholds = [10, 20], KavrelsMultipliers = [1, 2] };
        var kavrels = new KavrelsDataContainer(match, table: null, playersPoints: 40 + gap, opponentsPoints: 40, is2ndPlace: false);

        var awards = new EndGameAwards(EndAs.Win, xpPayout: 0, new(match: null, payout: 0, isCapReached: false), kavrels, totalCoinsPayout: 900);

        Assert.Equal((multiplier, 900), (awards.Multiplier, awards.CoinsPayout));
    }

    [Theory]
    [InlineData(EndAs.Win, 120, 5_000_000_000)]
    [InlineData(EndAs.OpponentQuit, 120, 5_000_000_000)]
    [InlineData(EndAs.Lose, -120, 5_000_000_120)]
    public void OnlyASideBetThatWasWonIsTakenOutOfThePayout(EndAs endAs, long byPoints, long shown)
    {
        var match = new RummySitAndGoMatch { Coins4PointsFactor = 4 };
        var sideBet = new SideBetContainer(match, byPoints, isCapReached: true);

        var awards = new EndGameAwards(endAs, xpPayout: 0, sideBet, new(match, table: null, 0, 0, is2ndPlace: false), totalCoinsPayout: 5_000_000_120);

        Assert.Equal((shown, 120, 30), (awards.CoinsPayout, sideBet.Payout, sideBet.PointsDiff));
    }
}
