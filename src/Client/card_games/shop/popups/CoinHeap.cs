namespace cardGames.views.popups;

/// <summary>The pictures of coins, from a small stack to a full chest.</summary>
public static class CoinHeap
{
    private static readonly long[] largerFrom = [30_000, 100_000, 250_000, 500_000, 2_000_000];

    public static string ArtFor(long coins) => $"coins-{1 + largerFrom.Count(least => coins >= least)}";
}
