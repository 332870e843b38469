using common;
using rummy.models;

namespace cardGames.topicals.models;

/// <summary>One of a timed event's filters: the tables that count, and how often.</summary>
public sealed class TopicalDefilteredData
{
    /// <summary>The multiplier of the points at these tables.</summary>
    public float Amount { get; set; }

    public int Min { get; set; }

    public int Max { get; set; }

    /// <summary>Only the value 1 limits the filter to special tables.</summary>
    public int IsSpecialOnly { get; set; }

    public bool IsVariantContained(Variant variant) => NotBuilt.YetReturns(true);

    public bool IsSubVariantContained(SubVariant subVariant) => NotBuilt.YetReturns(true);
}
