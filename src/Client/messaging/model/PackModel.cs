namespace common.ims.model;

/// <summary>A number of card packs of one kind.</summary>
/// <param name="maxRarity">The highest rarity that is guaranteed.</param>
/// <param name="maxRarityNumCards">How many cards have it.</param>
public sealed record PackModel(
    int packId = 0, int albumId = 0, int quantity = 0, int numCardInPack = 0, int maxRarity = 0, int maxRarityNumCards = 0,
    int numberOfBonusCards = 0, bool isJoker = false, int rarityManiaBonus = 0)
{
    private const int JokerRank = 100;

    public int Rank() => isJoker ? maxRarity + JokerRank : maxRarity;

    /// <summary>True if both promise the same cards, whatever their ids and quantities are.</summary>
    public bool HasSameCards(PackModel other) => Promise == other.Promise;

    private (int, int, int, int, int, int, bool) Promise =>
        (numCardInPack, maxRarity, maxRarityNumCards, albumId, numberOfBonusCards, rarityManiaBonus, isJoker);
}
