/*
 * Lets many countdowns run out while a player looks at one place of the game, and collects what
 * goes wrong. Print pairs each brand with a quest or an event, and FindPlaces opens a world for
 * each pair to list the lobby, the end screen and the reachable buttons. Each place then gets its
 * own Countdowns, whose constructor prepares the world and whose LookOn plays through the deadline
 * once. Run drives the time and passes the visible texts to Check, and both add to the shared
 * findings. An instance serves for one LookOn, which disposes its world.
 */
using System.Numerics;
using System.Text.RegularExpressions;
using cardGames.models;
using common;
using Engine;
using Gallery;
using Gallery.quests;
using Gallery.topicals;
using LocalServer;
using rummy.controllers;
using rummy.utils;
using rummy.views;

namespace Benchmarks;

/// <summary>
/// A morning at which all ends at once: quest or event, missions, album, wild cards, contest, piggy bank, mini-game and a voucher. The player looks on in the
/// lobby, in each thing that it opens, at a table and on the end screen. Prints errors, figures that fall below zero or stay there, and what a new start
/// of the program would show him otherwise.
/// </summary>
internal sealed partial class Countdowns
{
    private const int Workers = 3;
    private const double Step = .05;
    private const string Lobby = "lobby";
    private const string EndScreen = "end screen";

    /// <summary>A countdown shows its zero for a moment, and asks for what follows in the next ones.</summary>
    private const int LongestZero = 10;

    /// <summary>
    /// The constructor skips 30 seconds less than this, 19:58:30, so that the player is back in the
    /// lobby before the moment comes.
    /// </summary>
    private static readonly TimeSpan untilNewMissions = new(19, 59, 0);

    private readonly TestWorld world = new(seed: 7);
    private readonly List<string> findings = [];
    /// <summary>
    /// For each text, the number of checks in a row at which it stood at zero.
    /// </summary>
    private readonly Dictionary<Text, int> zeros = [];
    private readonly string brand;
    private TestGame game;

    /// <summary>
    /// Launches the game twice. The first start begins the quest or event and yields the player's
    /// id, which the albums need; the deadlines are then set on the server while no game runs, and
    /// the second start loads them.
    /// </summary>
    private Countdowns(string brand, bool hasEvent)
    {
        this.brand = brand;
        var backend = world.Backend;
        backend.Get<Settings>().Set("FtueKillSwitch9A", true);
        world.Skip(untilNewMissions - TimeSpan.FromSeconds(30));
        game = world.Launch(SamplePlayer.Device, brand).RunToLobby();
        if (hasEvent)
            game.BeginEvent();
        else
            game.BeginQuest(QuestKind.Boost);
        var player = ModelManager.Instance.GetUser()!.GetID();
        game.Dispose();
        backend.Get<Albums>().EndInAMinute(player);
        backend.Get<Albums>().WildCardsEndInAMinute(player);
        // Just one of quest and topical gets the short end, matching what was begun above.
        backend.Get<Quests>().EndsInAMinute = !hasEvent;
        backend.Get<Topicals>().EndsInAMinute = hasEvent;
        backend.Get<PiggyBank>().EndsInAMinute = true;
        backend.Get<MiniGame>().EndsInAMinute = true;
        backend.Get<LocalServer.Goods>().ShortVoucher = true;
        backend.Get<Contests>().EndIn(60);
        game = world.Launch(SamplePlayer.Device, brand).RunToLobby();
        // The explanation of a new event comes a moment later, and would cover all buttons.
        Run(seconds: 3);
        Clear();
    }

    private static ModularEndGameOverlay? EndGame => OverlaysManager.Instance.GetActiveOverlay<ModularEndGameOverlay>();

    /// <param name="brands">All if there are none.</param>
    public static void Print(string[] brands)
    {
        // The query is lazy: FindPlaces runs while the parallel loop below pulls from it, so
        // places are found and visited in one go.
        var runs = from brand in brands.Length > 0 ? brands : ["kavrels", "brisko", "tessora"]
                   from hasEvent in new[] { false, true }
                   from place in FindPlaces(brand, hasEvent)
                   select (Name: $"{brand}, {(hasEvent ? "event" : "quest")}, {place.Name}", brand, hasEvent, place);
        var count = 0;
        runs.AsParallel().WithDegreeOfParallelism(Workers).ForAll(run =>
        {
            var findings = new Countdowns(run.brand, run.hasEvent).LookOn(run.place.Name, run.place.Point);
            // Each run writes its findings as a single string, so that lines of parallel runs
            // don't mix. A finding that repeats is printed once.
            Console.Write(string.Concat(findings.Distinct().Select(finding => $"{run.Name}: {finding}\n")));
            Interlocked.Increment(ref count);
        });
        Console.WriteLine($"{count} places.");
    }

    [GeneratedRegex(@"-\d+:|-\d+ Day")]
    private static partial Regex BelowZero();

    /// <summary>
    /// Matches "00:00" and "00:00:00" standing alone. "10:00:00" and "00:00:05" don't match,
    /// because a digit or colon next to the zeros rules them out.
    /// </summary>
    [GeneratedRegex(@"(^|[^\d:])(00:)?00:00($|[^\d:])")]
    private static partial Regex AtZero();

    private static List<(string Name, Vector2 Point)> FindPlaces(string brand, bool hasEvent)
    {
        var run = new Countdowns(brand, hasEvent);
        using (run.world)
        {
            run.Run(seconds: 1);
            // Of buttons with the same name only the first is kept. The point is clicked later in
            // another world, which works because the seed and the preparation are the same.
            var buttons = run.game.Host.ReachableButtons().DistinctBy(button => button.Node.Name).Select(button => (button.Node.Name, button.Node.Middle));
            return [(Lobby, default), (EndScreen, default), .. buttons];
        }
    }

    private List<string> LookOn(string place, Vector2 point)
    {
        using (world)
        {
            if (place == EndScreen)
                game.PlayToEndScreen(TestTables.Regular, SampleQuests.Win);
            else if (place != Lobby)
                game.Host.Click(point);
            Run(seconds: 90);
            // Neither loading, nor in the lobby, nor on an end screen: the click led to a table,
            // so the game is won to reach its end.
            if (!AsyncSceneLoader.Instance.IsLoading && !LobbyController.Instance.IsLobbyScene && EndGame == null)
            {
                SampleQuests.Win(game);
                Run(seconds: 30);
            }
            PopupManager.Instance.RemoveAllPopups();
            EndGame?.EndGameUserControls.ReturnToLobby();
            // Long enough for the login that a new day brings.
            Run(seconds: 40);
            game.RunToLobby();
            Clear();
            Run(seconds: 5);
            if (game.DifferenceInBalances() is { } difference)
                findings.Add(difference);
            // Taken before the restart and compared after it: a button that should have come or
            // gone when a countdown ended shows up as a difference.
            var before = FooterButtons();
            game.Dispose();
            game = world.Launch(SamplePlayer.Device, brand).RunToLobby();
            Run(seconds: 5);
            if (FooterButtons() is var now && now != before)
                findings.Add($"The footer has {before}, and after a new start {now}.");
            game.Host.TakeErrors();
            return findings;
        }
    }

    /// <summary>
    /// Sorted by name, so a different order of the same active buttons is no difference.
    /// </summary>
    private static string FooterButtons() => string.Join(' ', LobbyFooterView.Instance!.MissionsHolder.Parent!.Children.Where(holder => holder.Active).Select(holder => holder.Name).Order());

    private void Clear()
    {
        PopupManager.Instance.RemoveAllPopups();
        OverlaysManager.Instance.HideAllOverlays();
        OverlaysManager.Instance.EndScene();
    }

    private void Run(int seconds)
    {
        for (; seconds > 0; seconds--)
        {
            // Makes 20 steps of 0.05 s. The margin of half a step keeps rounding errors from
            // adding a 21st.
            for (var left = 1.0; left > Step / 2; left -= Step)
                world.Step(Step);
            findings.AddRange(game.Host.TakeErrors().Select(error => $"{error}").Concat(world.Backend.Errors.Take()));
            game.Host.Root.AllBelow<Text>(onlyActive: true).Each(Check);
        }
    }

    private void Check(Text text)
    {
        var name = $"{text.Node.Parent?.Name}/{text.Node.Name}";
        if (BelowZero().IsMatch(text.Content))
            findings.Add($"{name} shows '{text.Content}'.");
        // Run checks once per second of game time, so the count is in seconds. A text that is
        // inactive isn't checked and keeps its count.
        zeros[text] = AtZero().IsMatch(text.Content) ? zeros.GetValueOrDefault(text) + 1 : 0;
        // Equality, not "at least", reports a stuck text once, at the tenth check, until it leaves
        // zero and sticks again.
        if (zeros[text] == LongestZero)
            findings.Add($"{name} stays at '{text.Content}'.");
    }
}
