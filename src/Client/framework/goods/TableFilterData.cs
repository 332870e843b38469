/*
 * Holds the limits of a voucher's tables and compares them by value, with both sets matched by
 * content whatever their order.
 */
namespace Velmora.Bits.Goods.Models;

/// <summary>The tables at which a voucher is valid, in the server's letters.</summary>
public class TableFilterData
{
    public int MinBuyIn { get; set; }
    public int MaxBuyIn { get; set; }
    public bool IsSpecialOnly { get; set; }
    public HashSet<string> Variants { get; set; } = [];
    public HashSet<string> SubVariants { get; set; } = [];
    public string? GameModeType { get; set; }

    public override bool Equals(object? obj) => obj is TableFilterData other
        && MinBuyIn == other.MinBuyIn && MaxBuyIn == other.MaxBuyIn && IsSpecialOnly == other.IsSpecialOnly && GameModeType == other.GameModeType
        && Variants.SetEquals(other.Variants) && SubVariants.SetEquals(other.SubVariants);

    /// <summary>
    /// The sets are left out because HashSet hashes by reference, which would give equal filters
    /// different hashes.
    /// </summary>
    public override int GetHashCode() => HashCode.Combine(MinBuyIn, MaxBuyIn, IsSpecialOnly, GameModeType);
}
