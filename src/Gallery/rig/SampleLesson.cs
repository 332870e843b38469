using Engine;
using LocalServer;
using rummy.controllers;
using rummy.models;
using rummy.views;

namespace Gallery;

/// <summary>One of the lessons, and how a game of the rig comes to it.</summary>
/// <param name="Number">Of the match that it is.</param>
public sealed record SampleLesson(string Name, string Brand, int Number, TableOffer Table, int LastStep = 0, bool IsLong = false)
{
    /// <summary>The number of the last match that has a lesson.</summary>
    public const int Last = 5;

    /// <summary>All that have a script.</summary>
    public static IReadOnlyList<SampleLesson> All { get; } =
    [
        new("gin", "kavrels", 1, TestTables.Regular, LastStep: 6),
        new("contract hunt", "brisko", 1, TestTables.Classic, LastStep: 4),
        new("contract meld", "brisko", 2, TestTables.Classic, LastStep: 6),
        new("contract lay-off", "brisko", 3, TestTables.Classic, LastStep: 6),
        new("contract jokers", "brisko", 5, TestTables.Classic, LastStep: 6),
        new("tile hunt", "tessora", 1, TestTables.Tiles, LastStep: 5),
        new("tile meld", "tessora", 2, TestTables.Tiles, LastStep: 6),
        new("tile lay-off", "tessora", 3, TestTables.Tiles, LastStep: 6),
        new("tile long lay-off", "tessora", 3, TestTables.Tiles, LastStep: 9, IsLong: true),
        new("tile jokers", "tessora", 5, TestTables.Tiles, LastStep: 7),
    ];

    public static SampleLesson Pass { get; } = new("pass", "kavrels", 2, TestTables.Regular);

    /// <summary>From the third match on the opponent starts, and his turn uses step 0 up.</summary>
    public int FirstStep => Number >= 3 ? 1 : 0;

    public static SampleLesson Named(string name) => All.Append(Pass).Single(lesson => lesson.Name == name);

    /// <summary>Counts so many games of every kind for the player that no lesson is left. A client learns of that at its next login.</summary>
    /// <returns>The counts by the games' letters.</returns>
    public static Dictionary<string, int> PutBehind(TestWorld world, int playerId) => world.Backend.Visit(playerId, visit =>
    {
        var games = visit.Player.Of<Profiles.State>().Games;
        foreach (var game in Enum.GetValues<Brand>().Select(brand => brand.Game()))
            games[game] = Math.Max(Last, games.GetValueOrDefault(game));
        return new Dictionary<string, int>(games);
    });

    /// <summary>Makes a logged-in newcomer somebody whose matches are ordinary ones, for the server and for his running game.</summary>
    public static TestGame PutBehind(TestGame game)
    {
        var user = game.Do(() => (RummyUser)RummyModelManager.Instance.GetUser()!);
        var games = PutBehind(game.World, user.GetID());
        user.SetGamesPlayed(new(games["G"], games["C"], games["T"]));
        return game;
    }

    /// <summary>Shows that a table is open after its lesson: an ordinary robot gets to the end of the player's next turn, or this throws.</summary>
    public static void PlayOn(TestGame game)
    {
        var controller = GameController.Instance;
        var robot = TableRobot.AddForGame();
        game.World.RunUntil(() => controller is { currentTable.IsPlayerTurn: true, IsInReconnect: false });
        game.World.RunUntil(() => controller.currentTable is { IsOpponentTurn: true } or { State: >= RummyGameState.EndRound });
        robot.Node.DestroyNow();
    }

    /// <summary>Sets a logged-in player's count of games so that his next match is this lesson, and logs him in again.</summary>
    public void MakeDue(TestGame game)
    {
        var backend = game.World.Backend;
        backend.Get<Lessons>().LongTileLayOff = IsLong;
        backend.Visit(game.Do(() => RummyModelManager.Instance.GetUser()!.GetID()), visit => visit.Player.Of<Profiles.State>().Games[Table.Game] = Number - 1);
        game.LogIn();
    }

    /// <summary>Starts a game, and steps until the deal of this lesson is being shown.</summary>
    public TestGame Begin(TestWorld world, string device = "newcomer", HeadlessHost? host = null)
    {
        world.Backend.Get<Settings>().Set("TransitionSceneActive", false);
        var game = world.Join(device, Brand, host);
        game.LogIn();
        MakeDue(game);
        var match = game.FetchTable(Table);
        game.Do(() => GameController.Instance.StartConnectToTableFlow(match, searchingForPlayerPopup: null));
        world.RunUntil(() => game.Do(() => TableView.Instance != null));
        return game;
    }

    public override string ToString() => Name;
}
