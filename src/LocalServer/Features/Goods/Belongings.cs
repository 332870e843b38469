namespace LocalServer;

/// <param name="Until">Null if they last.</param>
public sealed record OwnedVouchers(int Count, long BuyIn, DateTimeOffset? Until);

/// <summary>What a player has been given beside coins and experience. <see cref="Visit.Give"/> adds to it; the features that use things up take them out.</summary>
public sealed class Belongings
{
    public long Gems;
    public int Tickets;
    public HashSet<int> Items = [];
    public HashSet<string> Decks = [];

    /// <summary>The numbers of unopened packs, by rarity.</summary>
    public Dictionary<int, int> Packs = [];

    public List<OwnedVouchers> Vouchers = [];
}
