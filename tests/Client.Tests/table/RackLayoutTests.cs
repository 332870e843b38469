using cardGames.models;
using rummy.views;

namespace Client.Tests;

/// <summary>A drawing shows the upper row first, with the rank of each tile.</summary>
public sealed class RackLayoutTests
{
    [Theory]
    [InlineData("234 56789 0JQK", "A2", "56789.0JQK|.234....A2")]
    [InlineData("A234567890JQ", "K", "A23456789.|0JQ......K")]
    [InlineData("234 567 890 JQK", "A2", "234.567...|890.JQK.A2")]
    [InlineData("234", "A234567890J", "234......A|234567890J")]
    [InlineData("234 567 890 JQK A23", "", "234A56723.|890.JQK...")]
    public void SortingPutsMeldsAboveAndTheRestBelow(string melds, string leftovers, string expected) =>
        Assert.Equal(expected, Draw(RackLayout.Sorted(melds.Split(' ').Select(Hearts), Hearts(leftovers))));

    [Theory]
    [InlineData("*752", "..2.*.....|5.......7.")]
    [InlineData("*72", "..2.*.....|........7.")]
    [InlineData("*72K", "K.2.*.....|........7.")]
    [InlineData("75234", "432.......|5.......7.")]
    [InlineData("*7552", "5.2.*.....|5.......7.")]
    public void ARememberedRackLosesExactlyTheTilesThatAreGone(string hand, string expected)
    {
        var remembered = "5.......7...2.*.....".Select(rank => rank == '.' ? null : Hearts($"{rank}")[0]).ToList();
        Assert.Equal(expected, Draw(RackLayout.Remembered(remembered, Hearts(hand))));
    }

    private static CardsList Hearts(string ranks) => new(string.Concat(ranks.Select(rank => rank == '*' ? "*J" : $"{rank}H")));

    private static string Draw(Card?[] layout) =>
        string.Join('|', layout.Chunk(RackHolderView.COLUMNS).Reverse().Select(row => string.Concat(row.Select(tile => tile?.ToString()[0] ?? '.'))));
}
