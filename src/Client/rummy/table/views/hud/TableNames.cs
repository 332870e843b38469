using common;
using rummy.comm;
using rummy.models;
using static rummy.models.SubVariant;

namespace rummy.views;

/// <summary>The names of the kinds of tables, as the header shows them.</summary>
public static class TableNames
{
    private const string UnknownSubVariant = "unimplemented sub variant passed to table header";

    public static string Of(Variant variant, SubVariant sub) => variant switch
    {
        Variant.Regular => GinName(sub, "Gin Rummy", "Wild", "Wilder", "Wildest"),
        Variant.Oklahoma => "Oklahoma",
        Variant.GinOnly or Variant.JokersGinOnly => "Gin Only",
        Variant.Faceless => "Faceless",
        Variant.Go7 => "7 Go",
        Variant.Jokers => GinName(sub, "Jokers", "Wild Jokers", "Wilder JKR", "Wildest JKR"),
        Variant.X_Rounds or Variant.GoBig => throw new ArgumentException("unimplemented variant"),
        Variant.Kalooki51 => ContractName(sub, "Rummy 51"),
        Variant.KalookiClassic => ContractName(sub, "Classic"),
        Variant.Kalooki30 => ContractName(sub, "Rummy 30"),
        Variant.KalookiClassicJokers4 or Variant.KalookiClassicJokers6 or Variant.KalookiClassicJokers8 =>
            ByWildness(sub, "8 Jokers", "Wild JKR", "Wilder JKR", "Wildest JKR"),
        _ => throw new ArgumentException("unknown variant"),
    };

    private static string GinName(SubVariant sub, string regular, string wild, string wilder, string wildest) =>
        sub == GinOnly ? "Gin Only" : ByWildness(sub, regular, wild, wilder, wildest);

    private static string ContractName(SubVariant sub, string regular)
    {
        if (sub is not (C4P_3 or C4PQ))
            return GinName(sub, regular, "Go Wild", "Go Wilder", wildest: "");
        // The lobby offers such tables, and the buy-in is paid by now: a missing name must not stop the deal.
        LoggerController.Error(UnknownSubVariant);
        return RummyModelParser.SubVariantEnumToString(sub);
    }

    private static string ByWildness(SubVariant sub, string regular, string wild, string wilder, string wildest) => sub switch
    {
        Regular or Turbo => regular,
        C4P or C4PQ => wild,
        C4P_2 => wilder,
        C4P_3 => wildest,
        _ => throw new ArgumentException(UnknownSubVariant),
    };
}
