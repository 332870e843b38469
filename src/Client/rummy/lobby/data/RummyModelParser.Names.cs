/*
 * Puts variants and sub-variants into English words. The two enum methods name one value each, and
 * the two Handle methods sort or thin out a filter's set and join the names through InWords.
 */
using common;
using rummy.models;

namespace rummy.comm;

public sealed partial class RummyModelParser
{
    /// <summary>
    /// Values without an arm of their own, among them MISSING and the Kalooki ones, come out as
    /// "Regular".
    /// </summary>
    public static string VariantEnumToString(Variant variant) => variant switch
    {
        Variant.Oklahoma => "Oklahoma",
        Variant.GinOnly => "Gin Only",
        Variant.Faceless => "Faceless",
        Variant.Go7 => "7 Go",
        Variant.Jokers => "Jokers",
        Variant.JokersGinOnly => "Jokers Gin Only",
        Variant.X_Rounds => "X_Rounds",
        Variant.GoBig => "Go Big",
        _ => "Regular",
    };

    public static string SubVariantEnumToString(SubVariant subVariant) => subVariant switch
    {
        SubVariant.C4P or SubVariant.C4PQ => "Go Wild",
        SubVariant.C4P_2 => "Go Wilder",
        SubVariant.C4P_3 => "Go Wildest",
        _ => "Regular",
    };

    /// <summary>"Regular, Oklahoma and Jokers".</summary>
    public static string HandleVariants(RummyTableFilterData filter) =>
        InWords(filter.PlayingVariants.OrderBy(variant => variant != Variant.Regular).Select(VariantEnumToString));

    /// <summary>The regular one needs no word.</summary>
    public static string HandleSubVariants(RummyTableFilterData filter) =>
        InWords(filter.PlayingSubVariants.Where(subVariant => subVariant != SubVariant.Regular).Select(SubVariantEnumToString));

    /// <summary>
    /// A single name stands alone and none gives an empty text. With three, several[..^1] takes the
    /// first two for the commas.
    /// </summary>
    private static string InWords(IEnumerable<string> names) =>
        names.ToList() is { Count: > 1 } several ? $"{several[..^1].Join(", ")} and {several[^1]}" : names.Join("");
}
