using rummy.comm;
using rummy.models;

namespace rummy.views;

/// <summary>What a table's world and rules make of its tile.</summary>
/// <param name="Rank">From 1, beginners, to 7, legend.</param>
/// <param name="IsWild">The dark ground with rays, for wild tables that also count kavrels.</param>
/// <param name="Title">The name on the wooden plate.</param>
public sealed record MatchLook(int Rank, bool IsWild, string Title)
{
    private const int Beginners = 1;

    private static readonly string[] ranks = ["beginners", "advanced", "expert", "champion", "master", "grandmaster", "legend"];

    public static int HighestRank => ranks.Length;

    /// <summary>Jokers are what the table is about. All tables of Contract and tiles have some.</summary>
    public bool HasJokers { get; private init; }

    /// <summary>The art of the tile's ground.</summary>
    public string Ground => $"match-{ranks[Rank - 1]}{(IsWild ? "-wild" : "")}";

    /// <summary>The variant of the theme's colours.</summary>
    public string Colors => $"room-{Rank}";

    /// <exception cref="NotSupportedException">There is no tile for the table's game, variant or world.</exception>
    public static MatchLook Of(RummySitAndGoMatch match)
    {
        if (match.GameType is not (GameType.Gin or GameType.Contract or GameType.Tessora))
            throw new NotSupportedException($"the game type {match.GameType} has no tile");
        var isWild = match is { SubVariant: SubVariant.C4P, IsKavrelsMatch: true, Variant: not Variant.JokersGinOnly };
        return new(RankOf(match), isWild, TitleOf(match))
        {
            HasJokers = match.Variant is Variant.Jokers or Variant.JokersGinOnly
                or Variant.KalookiClassicJokers4 or Variant.KalookiClassicJokers6 or Variant.KalookiClassicJokers8,
        };
    }

    /// <summary>Tables with special rules look like those of the first world, wherever they stand.</summary>
    private static int RankOf(RummySitAndGoMatch match) => (match.SubVariant, match.Variant) switch
    {
        (SubVariant.Regular, Variant.X_Rounds or Variant.GoBig) => throw new NotSupportedException("unimplemented variant parsed to set up match view"),
        (SubVariant.Regular, > Variant.KalookiClassicJokers8) => throw new NotSupportedException("illegal variant parsed to set up match view"),
        (SubVariant.Regular, >= Variant.Oklahoma and <= Variant.JokersGinOnly) => Beginners,
        (SubVariant.GinOnly or SubVariant.Turbo, _) => Beginners,
        (SubVariant.C4P, Variant.JokersGinOnly) when match.IsKavrelsMatch => Beginners,
        (SubVariant.Regular, _) => RequireWorldRank(match),
        (SubVariant.C4P, _) when match.IsKavrelsMatch => RequireWorldRank(match),
        _ => WorldRank(match) ?? Beginners,
    };

    private static int? WorldRank(RummySitAndGoMatch match) => match.World_id is [>= '1' and <= '7' and var digit] ? digit - '0' : null;

    private static int RequireWorldRank(RummySitAndGoMatch match) =>
        WorldRank(match) ?? throw new NotSupportedException("unsupported/unknown room id parsed");

    public static string TitleOf(RummySitAndGoMatch match)
    {
        var variant = match.Variant switch
        {
            Variant.Kalooki51 => "Rummy 51",
            Variant.Kalooki30 => "Rummy 30",
            Variant.KalookiClassicJokers4 or Variant.KalookiClassicJokers6 or Variant.KalookiClassicJokers8 => "8 Jokers",
            Variant.JokersGinOnly => "Jokers Gin",
            >= Variant.Oklahoma and <= Variant.Jokers => RummyModelParser.VariantEnumToString(match.Variant),
            _ => "",
        };
        var kind = match.SubVariant switch
        {
            SubVariant.C4P or SubVariant.C4PQ => "Wild",
            SubVariant.C4P_2 => "Wilder",
            SubVariant.C4P_3 => "Wildest",
            SubVariant.Turbo => "Turbo",
            SubVariant.GinOnly => "Gin Only",
            _ => "",
        };
        // The table's header calls them so, too.
        if (kind.StartsWith("Wild") && match.Variant is Variant.Kalooki51 or Variant.KalookiClassic or Variant.Kalooki30)
            return $"Go {kind}";
        if (kind.StartsWith("Wild") && variant.EndsWith("Jokers"))
            return $"{kind} Jokers";
        if (variant != "" || kind != "")
            return $"{variant} {kind}".Trim();
        return match.GameType == GameType.Gin ? "Gin" : "Classic";
    }
}
