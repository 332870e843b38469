/*
 * Translates the server's letters for games, variants, sub-variants and win types into enums. The
 * game has to be known first, because GetVariant chooses the table of letters by it. Filters pass
 * whole arrays and get sets, while a table of the lobby passes single letters. Unknown letters of
 * variants, sub-variants and win types are logged and replaced by a fallback; only a variant for a
 * game without a table of letters throws.
 */
using System.Text.Json.Nodes;
using common;
using common.utils;
using rummy.controllers;
using rummy.models;

namespace rummy.comm;

public sealed partial class RummyModelParser
{
    /// <summary>The game of a filter. Without a letter it is the game of the running brand.</summary>
    public static GameType GetGameType(string? letter) => letter switch
    {
        "G" => GameType.Gin,
        "5" => GameType.Contract,
        _ => GameController.GetGameByApp(),
    };

    /// <summary>The game of a table in the lobby; a letter that isn't known gives none.</summary>
    private static GameType GetGameOfTable(string letter) => letter switch
    {
        "G" => GameType.Gin,
        "C" => GameType.Contract,
        "T" => GameType.Tessora,
        _ => GameType.None,
    };

    /// <summary>None given means any.</summary>
    public static HashSet<Variant> GetPlayingVariants(JsonArray letters, GameType gameType) => ParseVariantsFromString(letters.Select(JsonExtensions.AsText), gameType);

    /// <inheritdoc cref="GetPlayingVariants"/>
    public static HashSet<SubVariant> GetPlayingSubVariants(JsonArray letters) => ParseSubVariantsFromString(letters.Select(JsonExtensions.AsText));

    /// <summary>
    /// Letters with the same meaning merge in the set: for Gin, "K" and "R" give a single Regular.
    /// No letters give an empty set for any game, even one that GetVariant would refuse.
    /// </summary>
    public static HashSet<Variant> ParseVariantsFromString(IEnumerable<string?> letters, GameType gameType) => [.. letters.Select(letter => GetVariant(letter, gameType))];

    public static HashSet<SubVariant> ParseSubVariantsFromString(IEnumerable<string?> letters) => [.. letters.Select(GetSubVariant)];

    /// <summary>The same letter means different variants in different games.</summary>
    public static Variant GetVariant(string? letter, GameType gameType) => gameType switch
    {
        GameType.Gin => GetVariantGin(letter),
        GameType.Contract or GameType.Tessora => GetVariantContract(letter),
        _ => throw new FormatException("tried to parse variant to an unknown game type"),
    };

    /// <summary>
    /// A missing letter is a normal case and gives Regular without a log entry, while an unknown
    /// one gives MISSING with a warning.
    /// </summary>
    public static Variant GetVariantGin(string? letter) => letter switch
    {
        null or "" or "K" or "R" => Variant.Regular,
        "O" => Variant.Oklahoma,
        "G" => Variant.GinOnly,
        "F" => Variant.Faceless,
        "S" => Variant.Go7,
        "J" => Variant.Jokers,
        "Y" => Variant.JokersGinOnly,
        _ => UnknownVariant(letter),
    };

    /// <summary>
    /// "K" is Kalooki51 here but Regular in Gin, so calling this with the wrong game's letters can
    /// give a wrong variant without any warning.
    /// </summary>
    public static Variant GetVariantContract(string? letter) => letter switch
    {
        null or "" or "Z" => Variant.KalookiClassic,
        "K" => Variant.Kalooki51,
        "M" => Variant.Kalooki30,
        "N" => Variant.KalookiClassicJokers4,
        "D" => Variant.KalookiClassicJokers6,
        "A" => Variant.KalookiClassicJokers8,
        _ => UnknownVariant(letter),
    };

    /// <summary>
    /// Takes no game, since these letters mean the same in all of them. Unlike with variants, a
    /// missing letter is logged here.
    /// </summary>
    public static SubVariant GetSubVariant(string? letter) => letter switch
    {
        "R" => SubVariant.Regular,
        "W" => SubVariant.C4P,
        "S" => SubVariant.C4P_2,
        "P" => SubVariant.C4P_3,
        "G" => SubVariant.GinOnly,
        "T" => SubVariant.Turbo,
        "Q" => SubVariant.C4PQ,
        _ => UnknownSubVariant(letter),
    };

    private static WinType GetWinType(string letter)
    {
        // An unknown letter doesn't stop the table: "X" is logged and then ends as Points, just
        // like "P".
        if (letter is not ("P" or "R" or "B"))
            LoggerController.Error("wrong win type for table parsed. using points instead");
        return letter switch { "R" => WinType.Rounds, "B" => WinType.Both, _ => WinType.Points };
    }

    /// <summary>
    /// Returns a marker instead of throwing, so ReadMatch keeps the table; a FormatException would
    /// have it left out of the lobby.
    /// </summary>
    private static Variant UnknownVariant(string letter)
    {
        Warn("unknown table variant: " + letter);
        return Variant.MISSING;
    }

    private static SubVariant UnknownSubVariant(string? letter)
    {
        // Only an empty text counts as missing data; null takes the other branch, with the unknown
        // letters.
        if (letter == "")
            LoggerController.Error("no sub variant found during parsing, missing data");
        else
            Warn("no sub variant implemented for variant letter " + letter);
        Warn("using regular sub variant instead, watch out for variant as well as it may be wrong as well");
        return SubVariant.Regular;
    }

    private static void Warn(string text) => LoggerController.Warning(text);
}
