namespace LocalServer;

/// <summary>A way to play that no room has.</summary>
/// <param name="Number">Is a part of its tables' ids, so it must not change.</param>
/// <param name="Name">Names its zones and the bundle of its row in the variant room.</param>
public sealed record TableKind(int Number, string Name, Func<TableOffer, TableOffer> Rules);

/// <summary>The tables that messages offer. Each kind exists at the three lowest stakes of every room, so that it suits every player.</summary>
public static class SpecialTables
{
    private const int Stakes = 3;

    private static readonly KavrelsStep[] scale = [new(10, 1), new(30, 2), new(50, 3)];
    private static readonly TableKind ginJokers = Variant(5, "jokers", "J");
    private static readonly TableKind eightJokers = Variant(3, "8-jokers", "A");

    /// <summary>A long match whose stake grows with the winner's lead.</summary>
    public static TableKind Challenge { get; } = new(20, "challenge", table => table with { Target = 100, Rounds = 0, Kavrels = scale });

    /// <summary>Eight jokers, with coins for points. Gin has no such table.</summary>
    public static TableKind WildJokers { get; } = new(21, "wild-jokers", table => Rooms.ForPoints(eightJokers.Rules(table)));

    /// <summary>The tables of all brands.</summary>
    public static IReadOnlyList<TableOffer> All { get; } =
        [.. from brand in Enum.GetValues<Brand>() from kind in KindsOf(brand) from room in Rooms.All from table in Of(brand, kind, room) select table];

    /// <summary>The rows of the variant room.</summary>
    public static TableKind[] VariantsOf(Brand brand) => brand switch
    {
        Brand.Kavrels => [Variant(1, "oklahoma", "O"), Variant(2, "gin-only", "G"), Variant(3, "faceless", "F"), Variant(4, "7-go", "S"), ginJokers],
        Brand.Brisko => [Variant(1, "rummy-51", "K"), Variant(2, "rummy-30", "M"), eightJokers],
        _ => [eightJokers, new(1, "classic", table => table with { Rounds = 1, Kavrels = scale })],
    };

    public static TableKind JokersOf(Brand brand) => brand == Brand.Kavrels ? ginJokers : eightJokers;

    /// <summary>The digits of a table's id are its brand, kind (two digits), room and place.</summary>
    public static TableOffer[] Of(Brand brand, TableKind kind, Room room) =>
    [
        .. room.BuyIns.Take(Stakes).Select((buyIn, place) => kind.Rules(PlainTable(brand) with
        {
            Id = 10_000 * (1 + (int)brand) + 100 * kind.Number + 10 * room.Number + place,
            World = room.Number,
            BuyIn = buyIn,
            MinLevel = room.Levels[place],
            Skill = room.Skill,
        })),
    ];

    private static TableKind[] KindsOf(Brand brand) => brand == Brand.Kavrels ? [.. VariantsOf(brand), Challenge] : [.. VariantsOf(brand), Challenge, WildJokers];

    private static TableOffer PlainTable(Brand brand) => brand == Brand.Kavrels ? new() { Target = 40 } : new() { Game = brand.Game(), Variant = "Z", Rounds = 3 };

    private static TableKind Variant(int number, string name, string letter) => new(number, name, table => table with { Variant = letter });
}
