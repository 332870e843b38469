/*
 * Defines a fixed set of table offers, built from two roots: Regular for Gin, and Classic for
 * Contract and tiles. The others are copies made by "with", directly or through another copy, so a
 * value changed in a root reaches each descendant that doesn't set its own. Static initializers
 * run from top to bottom, so a table must stand below the one it copies, and the lists below their
 * tables; otherwise they would read a default value. Clients choose by id, so a new table needs an
 * id of its own.
 */
namespace LocalServer;

/// <summary>Tables that stand in no room, one for each kind of match. Clients fetch them with "getTable" and sit down by their ids.</summary>
public static class TestTables
{
    /// <summary>Regular Gin to 100 points.</summary>
    public static TableOffer Regular { get; } = new() { Id = 9001, BuyIn = 100, Target = 100 };

    /// <summary>
    /// Just the id and variant differ here; the buy-in of 100 and the target of 100 come from
    /// Regular.
    /// </summary>
    public static TableOffer Oklahoma { get; } = Regular with { Id = 9002, Variant = "O" };
    public static TableOffer GinOnly { get; } = Regular with { Id = 9003, Variant = "G" };
    public static TableOffer Faceless { get; } = Regular with { Id = 9004, Variant = "F" };
    public static TableOffer Go7 { get; } = Regular with { Id = 9005, Variant = "S" };
    public static TableOffer Jokers { get; } = Regular with { Id = 9006, Variant = "J" };
    public static TableOffer JokersGinOnly { get; } = Regular with { Id = 9007, Variant = "Y" };

    /// <summary>Oklahoma with the sub-variant that allows no knock but a gin.</summary>
    public static TableOffer OklahomaGinOnly { get; } = Oklahoma with { Id = 9008, SubVariant = "G" };

    /// <summary>Its target is out of reach, for runs of many rounds.</summary>
    public static TableOffer Endless { get; } = Regular with { Id = 9010, Target = 1_000_000 };

    /// <summary>
    /// Target is set to 0 because the copy would otherwise keep Regular's 100 beside the three
    /// rounds.
    /// </summary>
    public static TableOffer ThreeRounds { get; } = Regular with { Id = 9011, Rounds = 3, Target = 0 };
    public static TableOffer SingleRound { get; } = Regular with { Id = 9012, Rounds = 1, Target = 1 };
    /// <summary>
    /// Copies SingleRound rather than Regular, and so has one round and a target of 1.
    /// </summary>
    public static TableOffer Turbo { get; } = SingleRound with { Id = 9013, SubVariant = "T" };
    public static TableOffer Kavrels { get; } = Regular with { Id = 9014, Target = 40, Kavrels = [new(10, 1), new(30, 2), new(50, 3)] };
    public static TableOffer CoinsForPoints { get; } = Regular with { Id = 9015, Target = 40, SubVariant = "W", CoinsPerPoint = 2, Cap = 500, QuitPenalty = 25 };
    public static TableOffer TimeBank { get; } = Regular with { Id = 9016, TimeBank = 60 };

    /// <summary>Contract with four jokers and no contract, over three rounds.</summary>
    public static TableOffer Classic { get; } = new() { Id = 9101, Game = "C", Variant = "Z", BuyIn = 100, Rounds = 3 };

    /// <summary>
    /// Replaces the variant Z of Classic, but keeps its game C, buy-in of 100 and three rounds.
    /// </summary>
    public static TableOffer Rummy51 { get; } = Classic with { Id = 9102, Variant = "K" };
    public static TableOffer Rummy30 { get; } = Classic with { Id = 9103, Variant = "M" };
    public static TableOffer SixJokers { get; } = Classic with { Id = 9104, Variant = "D" };
    public static TableOffer EightJokers { get; } = Classic with { Id = 9105, Variant = "A" };
    public static TableOffer ClassicSingleRound { get; } = Classic with { Id = 9111, Rounds = 1 };
    /// <summary>
    /// Rounds goes back to 0 because Classic brings 3, which would otherwise stay beside the
    /// target.
    /// </summary>
    public static TableOffer ClassicTo100 { get; } = Classic with { Id = 9112, Rounds = 0, Target = 100 };
    /// <summary>
    /// Has 0 rounds from ClassicTo100 and the 1,000,000 points of Endless, so both endless tables
    /// change together.
    /// </summary>
    public static TableOffer ClassicEndless { get; } = ClassicTo100 with { Id = 9113, Target = Endless.Target };
    /// <summary>
    /// Starts from ClassicEndless, not Rummy51, to get its rounds and target; the variant K
    /// therefore has to be repeated.
    /// </summary>
    public static TableOffer Rummy51Endless { get; } = ClassicEndless with { Id = 9114, Variant = "K" };
    public static TableOffer Rummy30SingleRound { get; } = Rummy30 with { Id = 9116, Rounds = 1 };
    /// <summary>
    /// The first Kavrels is the Gin table above, the second its list of three entries, so both
    /// tables share one definition.
    /// </summary>
    public static TableOffer ClassicKavrels { get; } = ClassicSingleRound with { Id = 9115, Kavrels = Kavrels.Kavrels };

    /// <summary>Classic tiles over three rounds.</summary>
    public static TableOffer Tiles { get; } = Classic with { Id = 9201, Game = "T" };

    public static TableOffer TilesEightJokers { get; } = Tiles with { Id = 9202, Variant = "A" };
    public static TableOffer TilesSingleRound { get; } = Tiles with { Id = 9211, Rounds = 1 };
    /// <summary>
    /// Copies ClassicEndless, not Tiles, whose three rounds would have to be undone; the game T is
    /// all that makes it a tiles table.
    /// </summary>
    public static TableOffer TilesEndless { get; } = ClassicEndless with { Id = 9213, Game = "T" };
    public static TableOffer TilesTimeBank { get; } = Tiles with { Id = 9216, TimeBank = 60 };

    /// <summary>Two rounds at a stake that counts for the short contest.</summary>
    public static TableOffer ClassicForContest { get; } = Classic with { Id = 9130, BuyIn = 2_500, Rounds = 2 };

    /// <inheritdoc cref="ClassicForContest"/>
    public static TableOffer TilesForContest { get; } = ClassicForContest with { Id = 9230, Game = "T" };

    /// <summary>The variants of Gin.</summary>
    public static IReadOnlyList<TableOffer> Variants { get; } = [Regular, Oklahoma, GinOnly, Faceless, Go7, Jokers, JokersGinOnly, OklahomaGinOnly];

    /// <summary>
    /// Holds each table above once, the Gin variants by way of Variants. A new table has to be
    /// added here or there by hand.
    /// </summary>
    public static IReadOnlyList<TableOffer> All { get; } =
    [
        .. Variants, Endless, ThreeRounds, SingleRound, Turbo, Kavrels, CoinsForPoints, TimeBank,
        Classic, Rummy51, Rummy30, SixJokers, EightJokers, ClassicSingleRound, ClassicTo100, ClassicEndless, Rummy51Endless, Rummy30SingleRound, ClassicKavrels,
        Tiles, TilesEightJokers, TilesSingleRound, TilesEndless, TilesTimeBank,
        ClassicForContest, TilesForContest,
    ];
}
