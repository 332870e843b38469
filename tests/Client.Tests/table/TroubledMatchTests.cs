/*
 * Plays a few matches of each kind of game between a pair of players and expects each to end
 * without a complaint from TroubledPair.
 */
namespace Client.Tests;

/// <summary>A short run of "troubled-matches" in benchmarks.</summary>
public sealed class TroubledMatchTests
{
    private const int Matches = 3;

    public static TheoryData<string> Games => [nameof(TroubledGame.Gin), nameof(TroubledGame.Contract), nameof(TroubledGame.Tiles)];

    [Theory]
    [MemberData(nameof(Games))]
    public void NoMatchGetsStuckAndBothSidesSeeTheSameEnd(string name)
    {
        var game = name switch
        {
            nameof(TroubledGame.Gin) => TroubledGame.Gin,
            nameof(TroubledGame.Contract) => TroubledGame.Contract,
            _ => TroubledGame.Tiles,
        };
        using var world = new TestWorld(seed: 3);
        var pair = new TroubledPair(world, game, seed: 3);
        // The matches follow each other in one world, so what one leaves behind can disturb the
        // next.
        for (var match = 1; match <= Matches; match++)
            Assert.Null(pair.PlayMatch());
        Assert.NotEmpty(pair.Counts);
    }
}
