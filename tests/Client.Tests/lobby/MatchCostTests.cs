/*
 * Checks the words that tell a player what a defeat costs, paid with coins or by voucher, for a
 * plain match, one with a highest loss and one that charges for points.
 */
using Gallery.rewards;
using rummy.models;
using rummy.views;

namespace Client.Tests;

public sealed class MatchCostTests
{
    /// <summary>
    /// A voucher saves the entry alone: 12.5K less 2500 leaves 10K, and the price of a point stays.
    /// </summary>
    public static TheoryData<RummySitAndGoMatch, string, string> Matches => new()
    {
        { SampleEnd.PlainMatch(), "2500 entry", "Free entry" },
        { SampleEnd.KavrelsMatch(), "2500 entry, up to 12.5K if you lose", "Free entry, up to 10K if you lose" },
        { SampleEnd.PointsMatch(), "2500 entry, and 50 for each point if you lose", "Free entry, and 50 for each point if you lose" },
    };

    [Theory]
    [MemberData(nameof(Matches))]
    public void APlayerReadsWhatADefeatCostsAlsoWithAVoucher(RummySitAndGoMatch match, string text, string withVoucher) =>
        Assert.Equal((text, withVoucher), (MatchCost.Write(match, paysByVoucher: false), MatchCost.Write(match, paysByVoucher: true)));
}
