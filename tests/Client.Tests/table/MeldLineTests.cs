/*
 * Checks how MeldLine fits a row of melds into a given width: it narrows gaps, then card
 * distances, then contracts melds, and remembers which ones it contracted.
 */
using rummy.views;

namespace Client.Tests;

public sealed class MeldLineTests
{
    /// <summary>
    /// The test framework creates the class anew for each case, so contracted melds don't carry
    /// over from one row to the next.
    /// </summary>
    private readonly MeldLine line = new(areaWidth: 1060, cardSizeFactor: .5f, meldGap: 45, cardDistance: 50);

    /// <param name="melds">The number of cards in each meld, with J for one that holds a joker.</param>
    /// <param name="contracted">The places of the contracted melds.</param>
    [Theory]
    [InlineData("3 3 3", 45, 50, "", true)]
    [InlineData("4 4 3 3", 32, 50, "", true)]
    [InlineData("5 5 5 5", 30, 31.6, "", true)]
    [InlineData("3 13 13 3", 30, 20, "1", true)]
    [InlineData("13J 3 12 13", 30, 20, "2 3", true)]
    [InlineData("13J 13J 13J", 30, 20, "", false)]
    public void GapsShrinkFirstThenDistancesAndAtLastTheLongestMeldsWithoutAJoker(string melds, double gap, double distance, string contracted, bool fits)
    {
        var outlines = Outlines(melds);
        line.Arrange(outlines);

        // For 4 4 3 3 the cards take 10 distances of 50 and the gaps 3 times 32, which leaves
        // about 116 for the last card of each meld.
        Assert.Equal(gap, line.MeldGap, tolerance: .25);
        Assert.Equal(distance, line.CardDistance, tolerance: .25);
        Assert.Equal(contracted, string.Join(' ', outlines.Select(meld => meld.Id).Where(line.IsContracted)));
        Assert.Equal(fits, line.GetTotalMeldsWidth(outlines) <= 1060);
    }

    [Fact]
    public void AContractedMeldShowsItsFirstCardWholeAndStaysContracted()
    {
        // The first call contracts meld 1; the second row would have room for it, yet it stays
        // contracted.
        line.Arrange(Outlines("3 13 13 3"));
        var pieces = line.Arrange(Outlines("3 13"))[1].Pieces;

        Assert.Equal([0, 40, 45, 50], pieces.Take(4).Select(x => MathF.Round(x - pieces[0])));
    }

    private static List<MeldOutline> Outlines(string melds) =>
        [.. melds.Split(' ').Select((meld, place) => new MeldOutline($"{place}", int.Parse(meld.TrimEnd('J')), meld.EndsWith('J')))];
}
