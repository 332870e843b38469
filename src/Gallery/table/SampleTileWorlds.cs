/*
 * Builds new match records on each read of Matches: six classic ones for the worlds 2 to 7, as
 * Range(2, 6) counts six numbers from 2, then three with jokers that differ in their sub-variant
 * and share world 2.
 */
using rummy.models;

namespace Gallery.table;

/// <summary>A tile match for each world that has a bundle.</summary>
public static class SampleTileWorlds
{
    public static RummySitAndGoMatch[] Matches =>
    [
        .. Enumerable.Range(2, 6).Select(world => Classic($"{world}")),
        .. new[] { SubVariant.Regular, SubVariant.C4P, SubVariant.C4P_2 }.Select(Jokers),
    ];

    public static RummySitAndGoMatch Classic(string world) => new() { GameType = GameType.Tessora, Variant = Variant.KalookiClassic, World_id = world };

    private static RummySitAndGoMatch Jokers(SubVariant sub) => new() { GameType = GameType.Tessora, Variant = Variant.KalookiClassicJokers8, SubVariant = sub, World_id = "2" };
}
