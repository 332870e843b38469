/*
 * Holds a table filter that is compared by its values, so equal settings in two objects count as
 * one filter.
 */
namespace common.models;

/// <summary>A range of tables by buy-in, both ends included.</summary>
public abstract class TableFilterData
{
    public int MinBuyIn { get; set; }

    public int MaxBuyIn { get; set; }

    public bool SpecialOnly { get; set; }

    public override bool Equals(object? obj) => obj is TableFilterData other
        && MinBuyIn == other.MinBuyIn && MaxBuyIn == other.MaxBuyIn && SpecialOnly == other.SpecialOnly;

    /// <summary>
    /// Changes with the settable values, so leave them alone while the filter is a key.
    /// </summary>
    public override int GetHashCode() => HashCode.Combine(MinBuyIn, MaxBuyIn, SpecialOnly);

    /// <summary>
    /// Goes through object.Equals, so two nulls are equal.
    /// </summary>
    public static bool operator ==(TableFilterData? left, TableFilterData? right) => Equals(left, right);

    public static bool operator !=(TableFilterData? left, TableFilterData? right) => !Equals(left, right);
}
