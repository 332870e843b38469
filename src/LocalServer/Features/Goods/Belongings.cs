namespace LocalServer;

/// <param name="Until">Null if they last.</param>
public sealed record OwnedVouchers(int Count, long BuyIn, DateTimeOffset? Until);

/// <summary>A card that can take the place of any missing one up to its rarity.</summary>
public sealed record OwnedWildCard(int Rarity, DateTimeOffset Until);

/// <summary>What a player has been given beside coins and experience. <see cref="Visit.Give"/> adds to it; the features that use things up take them out.</summary>
public sealed class Belongings
{
    /// <summary>Nobody can hold more tickets; what is beyond is lost.</summary>
    public const int MostTickets = 5;

    public long Gems;
    public int Tickets;
    public HashSet<int> Items = [];
    public HashSet<string> Decks = [];

    /// <summary>The numbers of unopened packs, by the ids of their <see cref="PackKind"/>. They outlast the album for which they were won.</summary>
    public Dictionary<int, int> Packs = [];

    public List<OwnedWildCard> WildCards = [];

    public List<OwnedVouchers> Vouchers = [];

    /// <summary>Returns the vouchers for this buy-in that expire first, or null if none is valid.</summary>
    public OwnedVouchers? FindVouchers(long buyIn, DateTimeOffset now) =>
        Vouchers.Where(kept => kept.BuyIn == buyIn && !(kept.Until <= now)).MinBy(kept => kept.Until ?? DateTimeOffset.MaxValue);
}
