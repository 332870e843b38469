namespace Client.Tests;

public sealed class WandererTests
{
    /// <summary>What it finds can be repeated with the same seed, and a month of it is a run of the benchmarks.</summary>
    [Theory]
    [InlineData("kavrels", false)]
    [InlineData("brisko", true)]
    public void AnEveningOfPressingEverythingEndsWellInTheLobby(string brand, bool hasPoorConnection)
    {
        using var world = new TestWorld(seed: 5);
        var random = new Random(5);
        var player = new Wanderer(world, "newcomer", brand, random) { Mishaps = hasPoorConnection ? new(random) : null };
        while (player.Matches == 0 || !player.IsInLobby)
        {
            player.Go();
            Assert.Empty(player.TakeFindings());
        }
        Assert.InRange(player.Agreements, 1, int.MaxValue);
    }
}
