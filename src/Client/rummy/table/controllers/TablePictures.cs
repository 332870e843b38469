/*
 * Turns a match into the key of its table picture. KeyOf takes the match's own graphics path if it
 * has one; otherwise the variant, and for some variants the sub variant, choose the key through
 * small helpers. Two of these helpers return null for a sub variant they don't know, and KeyOf
 * turns that into an exception. HasSign decides by its own table and doesn't look at the key.
 */
using System.Text.RegularExpressions;
using rummy.models;
using Match = cardGames.models.Match;
using static rummy.models.SubVariant;

namespace rummy.controllers;

/// <summary>Which picture lies on which kind of table.</summary>
public static partial class TablePictures
{
    public static string KeyOf(IRummyMatch match)
    {
        // An own path is returned as it is, before the variant is looked at, so such a match can't
        // fail on an unknown variant.
        if (match is Match { Graphics_path: { Length: > 0 } own })
            return own;
        var room = "room" + (match as Match)?.World_id;
        var sub = match.SubVariant;
        var key = match.Variant switch
        {
            Variant.Regular => GinKey(sub, room),
            Variant.Oklahoma => "oklahoma",
            Variant.GinOnly => "ginOnly",
            Variant.Faceless => "faceless",
            Variant.Go7 => "7go",
            Variant.Jokers => JokersKey(sub),
            Variant.JokersGinOnly => "jokers_ginOnly",
            Variant.X_Rounds or Variant.GoBig => throw new ArgumentException($"unimplemented/unhandled variant {(int)match.Variant} passed"),
            Variant.Kalooki51 => ContractKey(sub, "rummy51", wildPrefix: "go"),
            Variant.KalookiClassic => ContractKey(sub, room, wildPrefix: "go"),
            Variant.Kalooki30 => ContractKey(sub, "rummy30", wildPrefix: "go"),
            Variant.KalookiClassicJokers4 or Variant.KalookiClassicJokers6 or Variant.KalookiClassicJokers8 => ContractKey(sub, "8jokers", wildPrefix: "8jokers"),
            _ => throw new ArgumentException("wrong/unimplemented variant passed"),
        };
        return key ?? throw new ArgumentException($"unimplemented/unhandled sub variant {(int)sub} passed");
    }

    /// <summary>A key as the themes and the art spell it: "8jokersWild" is "8-jokers-wild".</summary>
    public static string ArtNameOf(string key) => WordBreak().Replace(key, "-").ToLowerInvariant();

    /// <summary>
    /// The order of the arms matters: the throwing one must precede the general one for Regular.
    /// Other sub variants never throw; C4P on Variant.Regular gives true, or false in a
    /// kavrelsMatch.
    /// </summary>
    public static bool HasSign(SubVariant subVariant, Variant variant, bool kavrelsMatch) => subVariant switch
    {
        Regular when variant is Variant.X_Rounds or Variant.GoBig or > Variant.KalookiClassicJokers8 =>
            throw new ArgumentException("unimplemented variant tries to query if it has panel on its table"),
        Regular => variant != Variant.Regular,
        C4P or C4P_2 or C4P_3 or C4PQ => !(kavrelsMatch && variant == Variant.Regular),
        GinOnly => true,
        _ => false,
    };

    private static string? GinKey(SubVariant sub, string room) => sub switch
    {
        Regular or C4P or C4PQ => room,
        C4P_2 => "goWilder",
        C4P_3 => "goWildest",
        GinOnly => "ginOnly",
        Turbo => "turbo",
        _ => null,
    };

    /// <summary>
    /// Never null: an unknown sub variant adds nothing and gives plain "jokers", while C4P_2 gives
    /// "jokersWilder".
    /// </summary>
    private static string JokersKey(SubVariant sub) => sub switch
    {
        GinOnly => "jokers_ginOnly",
        Turbo => "jokers_turbo",
        _ => "jokers" + Wildness(sub),
    };

    /// <summary>
    /// With the prefix "go", C4P_3 becomes "goWildest"; Turbo has no wildness, so the null makes
    /// KeyOf throw.
    /// </summary>
    private static string? ContractKey(SubVariant sub, string regular, string wildPrefix)
    {
        if (sub == Regular)
            return regular;
        return Wildness(sub) is { } wildness ? wildPrefix + wildness : null;
    }

    private static string? Wildness(SubVariant sub) => sub switch
    {
        C4P or C4PQ => "Wild",
        C4P_2 => "Wilder",
        C4P_3 => "Wildest",
        _ => null,
    };

    /// <summary>
    /// An underscore is replaced; the other two alternatives match between characters, so the
    /// hyphen is inserted and nothing is lost: "jokers_ginOnly" becomes "jokers-gin-only", "7go"
    /// becomes "7-go".
    /// </summary>
    [GeneratedRegex(@"_|(?<=[a-z])(?=[A-Z0-9])|(?<=[0-9])(?=[a-z])")]
    private static partial Regex WordBreak();
}
