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

    private static readonly TimeSpan longestWayToSeat = TimeSpan.FromSeconds(30);

    public long Gems;
    public int Tickets;
    public HashSet<int> Items = [];
    public HashSet<string> Decks = [];

    /// <summary>The numbers of unopened packs, by the ids of their <see cref="PackKind"/>. They outlast the album for which they were won.</summary>
    public Dictionary<int, int> Packs = [];

    public List<OwnedWildCard> WildCards = [];

    public List<OwnedVouchers> Vouchers = [];

    /// <summary>Returns the vouchers for this buy-in that expire first, or null if the player has had no valid one lately.</summary>
    public OwnedVouchers? FindVouchers(long buyIn, DateTimeOffset asked)
    {
        // He has chosen the table some seconds before his game asks for the seat, and its tile has promised him the voucher.
        return FindValid(asked) ?? FindValid(asked - longestWayToSeat);

        OwnedVouchers? FindValid(DateTimeOffset time) =>
            Vouchers.Where(kept => kept.BuyIn == buyIn && !(kept.Until <= time)).MinBy(kept => kept.Until ?? DateTimeOffset.MaxValue);
    }
}
