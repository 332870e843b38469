using System.Text.Json.Nodes;

namespace LocalServer;

/// <summary>A tab of a room. With an empty subtitle the client makes one from the title.</summary>
public sealed record RoomPage(int Id, string Title, string Subtitle, IReadOnlyList<TableOffer> Tables);

/// <summary>A world of the lobby. Its level and stakes are the same in all brands.</summary>
/// <param name="BuyIns">The stakes of a page's five tables, from left to right.</param>
/// <param name="Levels">The levels at which these tables open.</param>
public sealed record Room(int Number, string Name, int[] BuyIns, int[] Levels, bool HasOnePage = false)
{
    public int Level => Levels[0];

    public int CheapestBuyIn => BuyIns[0];

    /// <summary>Of the computer at this world's tables.</summary>
    public Skill Skill => Number switch
    {
        <= 2 => Skill.Beginner,
        <= 5 => Skill.Careful,
        _ => Skill.Patient,
    };
}

/// <summary>Lays out the lobby: seven rooms, in which each brand offers its own game.</summary>
public static class Rooms
{
    /// <summary>A room suits a player who can pay its cheapest table this many times.</summary>
    private const int BuyInsToSuit = 10;

    internal const string Wild = "W";
    internal const string Wilder = "S";
    private const string Turbo = "T";

    // The variants of Contract and tiles.
    private const string Classic = "Z";
    private const string Rummy51 = "K";
    private const string Rummy30 = "M";
    private const string EightJokers = "A";

    /// <summary>The first page of the first room. In Contract and tiles a newcomer is led to its first table.</summary>
    private const int NewcomersPage = 11;

    // The scales of a page's five tables: the dearer the table, the higher its top multiplier.
    private static readonly KavrelsStep[] toTwo = [new(10, 1), new(30, 1.5), new(50, 2)];
    private static readonly KavrelsStep[] toThree = [new(10, 1), new(30, 2), new(50, 3)];
    private static readonly KavrelsStep[] toFive = [new(10, 1), new(20, 2), new(40, 3), new(60, 5)];
    private static readonly KavrelsStep[][] scales = [toTwo, toTwo, toThree, toThree, toFive];

    /// <summary>No table opens at a level that announces a feature (3, 6, 8, 10, 13, 16, 17): its overlay would compete with the feature's.</summary>
    public static IReadOnlyList<Room> All { get; } =
    [
        new(1, "Beginners", BuyIns: [100, 250, 500, 750, 1_000], Levels: [1, 1, 1, 2, 4]),
        new(2, "Advanced", BuyIns: [1_000, 1_500, 2_500, 3_500, 5_000], Levels: [5, 5, 5, 7, 9]),
        new(3, "Expert", BuyIns: [5_000, 7_500, 10_000, 15_000, 20_000], Levels: [11, 11, 11, 12, 14]),
        new(4, "Champion", BuyIns: [20_000, 30_000, 50_000, 75_000, 100_000], Levels: [15, 15, 15, 18, 22]),
        new(5, "Master", BuyIns: [100_000, 150_000, 250_000, 350_000, 500_000], Levels: [25, 25, 25, 30, 35]),
        new(6, "Grandmaster", BuyIns: [500_000, 750_000, 1_000_000, 1_500_000, 2_000_000], Levels: [40, 40, 40, 45, 50], HasOnePage: true),
        new(7, "Legend", BuyIns: [2_000_000, 3_000_000, 5_000_000, 7_500_000, 10_000_000], Levels: [60, 60, 60, 70, 80], HasOnePage: true),
    ];

    /// <summary>The tables of all brands. Their ids are unique.</summary>
    public static IReadOnlyList<TableOffer> Tables { get; } =
        [.. from brand in Enum.GetValues<Brand>() from room in All from page in PagesOf(room, brand) from table in page.Tables select table];

    /// <summary>The dearest open room whose cheapest table the player can pay ten times, or else the first. Levels come faster than coins.</summary>
    public static Room Of(Player player) =>
        All.LastOrDefault(room => room.Level <= player.Level && (long)room.CheapestBuyIn * BuyInsToSuit <= player.Coins) ?? All[0];

    public static JsonObject Describe(Brand brand)
    {
        var lobby = new JsonObject
        {
            ["rms"] = new JsonArray([.. All.Select(room => new JsonObject
            {
                ["wId"] = room.Number.ToString(),
                ["nme"] = room.Name,
                ["tbs"] = new JsonArray([.. PagesOf(room, brand).Select(Describe)]),
            })]),
        };
        if (brand != Brand.Kavrels)
            lobby["iTb"] = new JsonObject { ["id"] = NewcomersPage };
        return lobby;
    }

    private static JsonObject Describe(RoomPage page) => new()
    {
        ["id"] = page.Id,
        ["nme"] = page.Title,
        ["sNe"] = page.Subtitle,
        ["tes"] = new JsonArray([.. page.Tables.Select(table => table.Describe())]),
    };

    private static RoomPage[] PagesOf(Room room, Brand brand)
    {
        var isGin = brand == Brand.Kavrels;
        if (room.HasOnePage)
            return [Page(0, "Regular", "", isGin ? HighGin : (table, place) => table with { Rounds = place < 3 ? 3 : 5 })];
        if (isGin)
            return [Page(0, "Fast", "1 round", FastGin), Page(1, "Regular", "20 pts", RegularGin), Page(2, "Long", "40 pts", LongGin)];
        return [Page(0, "Fast", "1 round", Over(1)), Page(1, "Regular", "3 rounds", Over(3)), Page(2, "Long", "5 rds / 100 pts", Long)];

        RoomPage Page(int page, string title, string subtitle, Func<TableOffer, int, TableOffer> rules) =>
            new(10 * room.Number + page + 1, title, subtitle, [.. room.BuyIns.Select((_, place) => rules(PlainTable(room, brand, page, place), place))]);
    }

    /// <summary>The digits of a table's id are its game (none for Gin), room, page and place: 213 is the third table on the second page of room 2.</summary>
    private static TableOffer PlainTable(Room room, Brand brand, int page, int place)
    {
        var table = new TableOffer
        {
            Id = 100 * room.Number + 10 * page + place + 1,
            World = room.Number,
            Game = brand.Game(),
            BuyIn = room.BuyIns[place],
            MinLevel = room.Levels[place],
            Skill = room.Skill,
        };
        return brand switch
        {
            Brand.Kavrels => table with { Kavrels = scales[place] },
            Brand.Brisko => ContractTable(table with { Id = table.Id + 1_000, Variant = Classic }, page, place),
            _ => TileTable(table with { Id = table.Id + 2_000, Variant = Classic }, page, place),
        };
    }

    private static TableOffer ContractTable(TableOffer table, int page, int place) => place switch
    {
        1 => table with { Variant = page == 0 ? Rummy30 : Rummy51 },
        2 => table with { Kavrels = scales[place] },
        3 => table with { Variant = page == 0 ? Rummy51 : EightJokers },
        4 => ForPoints(table with { Variant = page == 0 && table.World > 1 ? EightJokers : Classic }, page == 0 ? Wild : Wilder),
        _ => table,
    };

    private static TableOffer TileTable(TableOffer table, int page, int place) => place switch
    {
        1 => table with { TimeBank = table.World == 1 ? 60 : 40 },
        2 => table with { Kavrels = scales[place] },
        3 when table.World > 1 => table with { Variant = EightJokers },
        4 => ForPoints(table with { Variant = EightJokers }, page == 0 ? Wild : Wilder),
        _ => table,
    };

    private static Func<TableOffer, int, TableOffer> Over(int rounds) => (table, _) => table with { Rounds = rounds };

    private static TableOffer Long(TableOffer table, int place) => place == 2 ? table with { Target = 100 } : table with { Rounds = 5 };

    // The client draws every turbo tile in the colours of the first room, so the other rooms have plain tables of one round.
    private static TableOffer FastGin(TableOffer table, int place) =>
        table with { Rounds = 1, Target = 1, SubVariant = table.World == 1 && place >= 2 ? Turbo : table.SubVariant };

    // Only without thresholds does a wild table pay for points; with them it is a kavrels table, as on the long page.
    private static TableOffer RegularGin(TableOffer table, int place) =>
        place == 1 ? ForPoints(table with { Target = 20, Kavrels = [] }) : table with { Target = 20 };

    private static TableOffer LongGin(TableOffer table, int place) => place switch
    {
        1 when table.World > 1 => ForPoints(table with { Target = 40, Kavrels = [] }, Wilder),
        3 when table.World > 1 => ForPoints(table with { Target = 40 }),
        _ => table with { Target = 40 },
    };

    private static TableOffer HighGin(TableOffer table, int place) => place switch
    {
        0 => table with { Rounds = 3 },
        1 => table with { Rounds = 5 },
        2 => table with { Target = 40 },
        _ => ForPoints(table with { Target = 40 }),
    };

    /// <param name="kind">The contests count both kinds higher than other tables, and tell their players so. Each contest needs tables of both.</param>
    internal static TableOffer ForPoints(TableOffer table, string kind = Wild) =>
        table with { SubVariant = kind, CoinsPerPoint = table.BuyIn / 50, Cap = 5 * table.BuyIn, QuitPenalty = 25 };
}
