namespace common.collectibles;

/// <summary>The looks of the three wild cards, by their index.</summary>
public static class WildHeaderDisplayData
{
    public const int Count = 3;

    /// <summary>The rarity of the first wild card.</summary>
    public const int LowestRarity = 4;

    public static string ArtOf(int index) => $"album-wild-{index + LowestRarity}";

    public static string GlowOf(int index) => $"album-wild-glow-{index + LowestRarity}";

    /// <summary>Which cards the wild card can replace.</summary>
    public static string LimitOf(int index) => $"1–{index + LowestRarity} Kavrels";
}
