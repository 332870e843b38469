/*
 * Tests whether a sit-and-go table passes a filter: the buy-in lies within both bounds, inclusive,
 * variant and sub-variant are contained, and a filter for special tables only turns ordinary ones
 * away.
 */
using cardGames.topicals.models;
using rummy.models;

namespace rummy;

public static class LevelsUtils
{
    /// <summary>The filter's game type is not asked. No table fits a missing filter.</summary>
    public static bool IsMatchInFilter(RummySitAndGoMatch match, RummyTableFilterData? filter) => filter != null
        && match.Buy_in >= filter.MinBuyIn && match.Buy_in <= filter.MaxBuyIn
        && filter.IsSubVariantContained(match.SubVariant) && filter.IsVariantContained(match.Variant)
        && (match.Is_special || !filter.SpecialOnly);

    /// <summary>
    /// The filter must not be null here, and only an IsSpecialOnly of exactly 1 shuts out ordinary
    /// tables.
    /// </summary>
    public static bool IsMatchInFilter(RummySitAndGoMatch match, TopicalDefilteredData filter) =>
        match.Buy_in >= filter.Min && match.Buy_in <= filter.Max
        && filter.IsSubVariantContained(match.SubVariant) && filter.IsVariantContained(match.Variant)
        && (match.Is_special || filter.IsSpecialOnly != 1);
}
