namespace cardGames.views.popups;

/// <summary>The pictures of coins, from a few stacks to a full chest.</summary>
public static class CoinHeap
{
    private static readonly long[] largerFrom = [100_000, 250_000, 500_000, 2_000_000];

    public static string ArtFor(long coins) => $"coins-{2 + largerFrom.Count(least => coins >= least)}";
}
