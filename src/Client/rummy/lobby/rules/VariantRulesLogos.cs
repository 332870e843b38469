using rummy.models;

namespace rummy.views;

/// <summary>The logos above a variant's rules.</summary>
public static class VariantRulesLogos
{
    /// <summary>Art by a variant's name followed by that of the sub-variant; that of a Contract variant also by its name alone.</summary>
    public static IReadOnlyDictionary<string, string> variantRulesDictLogos { get; } = Collect();

    private static Dictionary<string, string> Collect()
    {
        (Variant Variant, string Art)[] gin =
        [
            (Variant.Oklahoma, "oklahoma"), (Variant.GinOnly, "gin-only"), (Variant.Faceless, "faceless"),
            (Variant.Go7, "7-go"), (Variant.Jokers, "jokers"), (Variant.JokersGinOnly, "jokers-gin-only"),
        ];
        (Variant Variant, string Art)[] contract =
        [
            (Variant.Kalooki51, "rummy-51"), (Variant.Kalooki40, "rummy-40"), (Variant.Kalooki30, "rummy-30"), (Variant.KalookiClassic, "classic"),
            (Variant.KalookiClassicJokers4, "classic"), (Variant.KalookiClassicJokers6, "jokers"), (Variant.KalookiClassicJokers8, "8-jokers"),
        ];
        var logos = contract.ToDictionary(logo => $"{logo.Variant}", logo => "rules-" + logo.Art);
        foreach (var (variant, art) in gin.Concat(contract))
        {
            foreach (var subVariant in Enum.GetValues<SubVariant>())
                logos[$"{variant}{subVariant}"] = "rules-" + art;
        }
        return logos;
    }
}
