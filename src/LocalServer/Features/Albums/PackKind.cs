namespace LocalServer;

/// <summary>What a pack has beside its rarity.</summary>
public enum PackExtra
{
    None,

    /// <summary>More cards than usual.</summary>
    BonusCards,

    /// <summary>It was won as a pack of the rarity below, and improved.</summary>
    Upgrade,

    /// <summary>No pack, but a card that takes the place of a missing one.</summary>
    Wild,
}

/// <summary>A kind of pack. A plain pack has its rarity as its id, which is the same in goods, in the promises of a match and in the album.</summary>
/// <param name="Rarity">That of the first card, and the highest of all; from 1 to 6. Wild cards begin at 4.</param>
public readonly record struct PackKind(int Rarity, PackExtra Extra = PackExtra.None)
{
    public const int HighestRarity = 6;
    public const int LowestWildCard = 4;
    private const int UsualCards = 4;

    /// <summary>Ids of two digits: the extra, then the rarity.</summary>
    private const int IdsOfExtra = 10;

    /// <summary>Outside the album, wild cards of the rarities 4 to 6 count as 101 to 103.</summary>
    private const int WildCardOffset = 97;

    public static readonly TimeSpan WildCardLifetime = TimeSpan.FromDays(5);

    public int Id => Rarity + IdsOfExtra * (int)Extra;

    public bool IsWild => Extra == PackExtra.Wild;

    public int BonusCards => Extra == PackExtra.BonusCards ? 2 : 0;

    /// <summary>By how many rarities the pack was improved.</summary>
    public int Upgrade => Extra == PackExtra.Upgrade ? 1 : 0;

    public int Cards => IsWild ? 1 : UsualCards + BonusCards;

    /// <summary>The rarity as tables and matches name it: that of a pack before it is improved, and above 100 for a wild card.</summary>
    public int RarityAtTable => IsWild ? Rarity + WildCardOffset : Rarity - Upgrade;

    public static PackKind ById(int id) => new(id % IdsOfExtra, (PackExtra)(id / IdsOfExtra));
}
