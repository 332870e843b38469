using System.Diagnostics;
using System.Numerics;
using common;
using Gallery;
using Gallery.missions;
using Gallery.quests;
using Gallery.topicals;
using LocalServer;
using rummy.controllers;
using sideGames;

namespace Benchmarks;

/// <summary>
/// From the lobby, the features' screens, a table of each kind and the end screen, every button is pressed once and twice, and then those of what it has opened. There it also
/// presses beside, where the screen below has a button. The second press comes sooner or later, and up to 40 units beside the first. It reports where that
/// has changed anything.
/// </summary>
internal static class DoubleClicks
{
    private const int Workers = 3;
    private const int PlacesBeside = 4;

    /// <summary>In seconds, between the two presses. They take turns.</summary>
    private static readonly double[] gaps = [.12, .2, .4];

    /// <summary>In canvas units, from one press to the other. They take turns too.</summary>
    private static readonly float[] distances = [0, 12, 25, 39];

    private sealed record Way(string Name, Vector2[] Points);

    private sealed record Press(Way Way, DoubleClickCheck.Screen Once, DoubleClickCheck.Screen Twice)
    {
        public bool IsFault => Once.Description != Twice.Description;
    }

    /// <summary>They bring a new game to a screen.</summary>
    public static readonly Dictionary<string, Func<TestWorld, TestGame>> Starts = new()
    {
        ["lobby"] = world => AtLobby(world, "kavrels"),
        ["gin"] = world => AtTable(world, "kavrels", TestTables.Kavrels),
        ["contract"] = world => AtTable(world, "brisko", TestTables.Rummy51),
        ["tiles"] = world => AtTable(world, "tessora", TestTables.Tiles),
        ["end"] = AtEndScreen,
        ["machine"] = world => AfterOpening(world, game => game.StartMachine(SideGames.Slot3)),
        ["supper"] = world => AfterOpening(world, game => game.OpenMiniGame()),
        ["dishes"] = world => AfterOpening(world, game => Serve(game, DishKind.Prize)),
        ["bomb"] = world => AfterOpening(world, game => Serve(game, DishKind.Bomb)),
        ["album"] = world => AfterOpening(world, game => game.Press("Album")),
        ["contests"] = world => AfterOpening(world, game => game.Press("Contests")),
        ["piggy"] = world => AfterOpening(world, game => game.Press("Piggy")),
        ["missions"] = AtMissions,
        ["quest"] = AtQuest,
        ["event"] = AtEvent,
    };

    public static bool IsTable(string start) => start is "gin" or "contract" or "tiles";

    /// <param name="places">The names of the starts; all if there are none.</param>
    public static void Print(string[] places)
    {
        foreach (var (name, start) in Starts.Where(start => places.Length == 0 || places.Contains(start.Key)))
        {
            var watch = Stopwatch.StartNew();
            var check = new DoubleClickCheck(start);
            var first = check.Follow([]);
            var presses = PressAll([.. first.Buttons.Select(button => new Way(button.Key, [button.Value]))]);
            var opened = presses.DistinctBy(press => press.Once.Description).Where(press => press.Once.Description != first.Description);
            presses.AddRange(PressAll([.. opened.SelectMany(press => WaysOn(press, first))]));
            Console.WriteLine($"{name}: {presses.Count} places, {presses.Count(press => press.IsFault)} findings, {watch.Elapsed.TotalSeconds:0} s.");

            List<Press> PressAll(List<Way> ways) =>
                [.. ways.Index().AsParallel().WithDegreeOfParallelism(Workers)
                    .Select(way => PressOnceAndTwice(check, way.Item, gaps[way.Index % gaps.Length], distances[way.Index % distances.Length]))];
        }
    }

    private static Press PressOnceAndTwice(DoubleClickCheck check, Way way, double gap, float beside)
    {
        var press = new Press(way, check.Follow(way.Points), check.Follow(way.Points, gap, beside));
        if (press.IsFault)
            Console.WriteLine($"{way.Name}, pressed again after {gap} s and {beside} units beside:{Describe(press.Once, press.Twice)}{Describe(press.Twice, press.Once)}");
        return press;
    }

    private static string Describe(DoubleClickCheck.Screen screen, DoubleClickCheck.Screen other) =>
        $"\n  {screen.Open}; {screen.Owned}; only here {string.Join(' ', screen.Buttons.Keys.Except(other.Buttons.Keys))}";

    /// <summary>The buttons of what a press has opened, and some places beside it where the screen below has others.</summary>
    private static IEnumerable<Way> WaysOn(Press press, DoubleClickCheck.Screen below)
    {
        foreach (var (button, point) in press.Once.Buttons)
            yield return new($"{press.Way.Name}, {button}", [.. press.Way.Points, point]);
        var covered = below.Buttons.Where(button => !press.Once.Buttons.ContainsKey(button.Key)).ToList();
        foreach (var (button, point) in covered.Where((_, index) => index % Math.Max(1, covered.Count / PlacesBeside) == 0))
            yield return new($"{press.Way.Name}, above {button}", [.. press.Way.Points, point]);
    }

    private static TestGame AtLobby(TestWorld world, string brand)
    {
        var game = world.Launch(SamplePlayer.Device, brand).RunToLobby();
        PopupManager.Instance.RemoveAllPopups();
        world.Run(3);
        return game;
    }

    /// <summary>The last dish lies under the dome that the player has lifted.</summary>
    private static void Serve(TestGame game, DishKind last)
    {
        game.OpenMiniGame();
        game.Press("Start");
        game.Lift();
        game.GoToStage(3, last);
        game.Lift();
    }

    private static TestGame AfterOpening(TestWorld world, Action<TestGame> open)
    {
        var game = AtLobby(world, "kavrels");
        open(game);
        world.Run(DoubleClickCheck.Pause);
        return game;
    }

    /// <summary>Two challenges have a prize to collect.</summary>
    private static TestGame AtMissions(TestWorld world) => AfterOpening(world, game =>
    {
        game.SetProgress(MissionKind.Daily, order: 2);
        game.Press("Missions");
    });

    /// <summary>Two stages have a prize to collect.</summary>
    private static TestGame AtQuest(TestWorld world) => AfterOpening(world, game =>
    {
        game.BeginQuest(QuestKind.Boost);
        game.FinishStages(2);
        game.Press("Quests");
    });

    /// <summary>The first chests can be opened.</summary>
    private static TestGame AtEvent(TestWorld world) => AfterOpening(world, game =>
    {
        game.BeginEvent(points: 200);
        // The first event is announced, and the announcement leads there.
        game.Press("OK");
    });

    private static TestGame AtTable(TestWorld world, string brand, TableOffer table)
    {
        var game = AtLobby(world, brand);
        var match = game.FetchTable(table);
        game.Do(() => LobbyController.Instance.ConnectToTable(match));
        world.RunUntil(() => GameController.Instance.currentTable is { IsPlayerTurn: true }, gameSeconds: 60);
        world.Run(2);
        return game;
    }

    private static TestGame AtEndScreen(TestWorld world)
    {
        var game = AtLobby(world, "kavrels");
        game.PlayToEndScreen(TestTables.Regular, SampleQuests.Win);
        world.Run(2);
        return game;
    }
}
