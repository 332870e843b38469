namespace common.models;

/// <summary>What the tables of a filter give for the player's album.</summary>
public sealed class CollectiblesConfigModelDefliterEdition
{
    public TableFilterData? TableFilterData { get; set; }

    /// <summary>The rarities of the cards.</summary>
    public List<int> Rarity { get; set; } = [];

    public int NumberOfGuaranteedPacks { get; set; }

    public bool HasCardsBonus { get; set; }

    public bool HasKavrelsBoost { get; set; }

    public bool HasWildBoost { get; set; }

    public int RarityBoostType { get; set; }

    public int RarityMania { get; set; }
}
