using System.Text.Json.Nodes;

namespace LocalServer;

/// <summary>The lobby: seven rooms, each with a page for every game.</summary>
public static class Rooms
{
    private static readonly (string Name, int Level, int BuyIn)[] rooms =
    [
        ("Beginners", 1, 250), ("Advanced", 5, 1_000), ("Expert", 10, 5_000), ("Champion", 15, 20_000),
        ("Master", 25, 100_000), ("Grandmaster", 40, 500_000), ("Legend", 60, 2_000_000),
    ];

    // Gaps in points, and how often the coins count from there on.
    private static readonly Dictionary<string, (int Gap, double Factor)[]> wild = new()
    {
        ["W"] = [(10, 1), (30, 1.5), (50, 2)],
        ["S"] = [(10, 1), (25, 2), (50, 3)],
        ["P"] = [(10, 1), (20, 2), (40, 3), (60, 5)],
    };

    public static JsonObject Describe(Visit visit) => new()
    {
        ["iLRm"] = (Array.FindLastIndex(rooms, room => room.Level <= visit.Player.Level) + 1).ToString(),
        ["rms"] = new JsonArray([.. rooms.Select((room, index) => Room(index + 1, room.Name, room.Level, room.BuyIn))]),
    };

    private static JsonObject Room(int number, string name, int level, int buyIn)
    {
        var next = 100 * number;
        JsonObject Table(string game, string variant, string kind, string win, int target, int rounds, int stake = 1)
        {
            var table = new JsonObject
            {
                ["tId"] = (++next).ToString(),
                ["gId"] = game,
                ["mLl"] = level,
                ["bICns"] = buyIn * stake,
                ["gVt"] = variant,
                ["sGVt"] = kind,
                ["wTe"] = win,
                ["tPts"] = target,
                ["nRds"] = rounds,
            };
            if (wild.TryGetValue(kind, out var steps))
                AddWildRules(table, steps, buyIn * stake);
            return table;
        }

        string[] gin = ["K", "O", "G", "F", "S", "J", "Y"];
        string[] contract = ["Z", "K", "M", "N", "D", "A"];
        return new()
        {
            ["wId"] = number.ToString(),
            ["nme"] = name,
            ["tbs"] = new JsonArray(
                Page(10 * number + 1, "Gin", "First to 50 or 100", gin.SelectMany(variant => new[] { 50, 100 }.Select(points => Table("G", variant, "R", "P", points, 0, points / 50)))),
                Page(10 * number + 2, "Wild Gin", "Every point counts", new[] { "K", "J" }.SelectMany(variant => new[] { "W", "S", "P", "T" }.Select(kind => Table("G", variant, kind, "P", 50, 0)))),
                Page(10 * number + 3, "Rummy", "3 or 5 rounds", contract.SelectMany(variant => new[] { 3, 5 }.Select(rounds => Table("C", variant, "R", "R", 0, rounds, rounds == 3 ? 1 : 2)))),
                Page(10 * number + 4, "Tiles", "1, 3 or 5 rounds", new[] { 1, 3, 5 }.SelectMany(rounds => new[] { 1, 2, 4 }.Select(stake => Table("T", "Z", "R", "R", 0, rounds, stake))))),
        };
    }

    private static JsonObject Page(int id, string title, string subtitle, IEnumerable<JsonObject> tables) =>
        new() { ["id"] = id, ["nme"] = title, ["sNe"] = subtitle, ["tes"] = new JsonArray([.. tables]) };

    private static void AddWildRules(JsonObject table, (int Gap, double Factor)[] steps, int buyIn)
    {
        table["sSTs"] = new JsonArray([.. steps.Select(step => new JsonObject { ["td"] = step.Gap, ["mr"] = step.Factor })]);
        table["c4Ps"] = Math.Max(1, buyIn / 50);
        table["cap"] = buyIn * 5;
        table["pPs"] = 25;
    }
}
