using common.models;

namespace rummy.models;

/// <summary>The tables to which a mission, contest, voucher or event applies. An empty set means any.</summary>
public class RummyTableFilterData : TableFilterData
{
    public HashSet<Variant> PlayingVariants { get; set; } = [];

    public HashSet<SubVariant> PlayingSubVariants { get; set; } = [];

    public GameType GameType { get; set; }

    public bool IsVariantContained(Variant playingVariant) => PlayingVariants.Count == 0 || PlayingVariants.Contains(playingVariant);

    public bool IsSubVariantContained(SubVariant playingSubVariant) =>
        PlayingSubVariants.Count == 0 || PlayingSubVariants.Contains(playingSubVariant);

    public bool IsGameTypeContained(GameType gameType) => gameType == GameType;

    /// <summary>Filters that differ only in their sub-variants are equal.</summary>
    public override bool Equals(object? obj) => base.Equals(obj) && obj is RummyTableFilterData other
        && GameType == other.GameType && PlayingVariants.SetEquals(other.PlayingVariants);

    public override int GetHashCode() => HashCode.Combine(base.GetHashCode(), GameType, PlayingVariants.Count);

    public static RummyTableFilterData ParseDefilterData(IDefilteredData topicalDefilteredData) => new()
    {
        MinBuyIn = topicalDefilteredData.Min,
        MaxBuyIn = topicalDefilteredData.Max,
        PlayingVariants = [.. topicalDefilteredData.Variants],
        PlayingSubVariants = [.. topicalDefilteredData.SubVariants],
        GameType = topicalDefilteredData.GameType,
    };
}

/// <summary>The tables on which a timed event counts, its letters already read.</summary>
public interface IDefilteredData
{
    int Min { get; }

    int Max { get; }

    IEnumerable<Variant> Variants { get; }

    IEnumerable<SubVariant> SubVariants { get; }

    GameType GameType { get; }
}
