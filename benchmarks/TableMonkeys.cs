using System.Diagnostics;
using System.Globalization;
using Gallery;
using LocalServer;
using rummy.controllers;
using static Benchmarks.PairedTables;

namespace Benchmarks;

/// <summary>
/// At a table of each kind a player uses his hand as people do: he presses anywhere on a piece, for as long as he likes, slips a little, and drops beside
/// the target. Each gesture must do what a quick and exact one does. What doesn't is listed by its number, with which it can be repeated.
/// </summary>
internal static class TableMonkeys
{
    /// <summary>So many gestures share a world, which is played from its start to repeat one of them.</summary>
    private const int GesturesInWorld = 40;

    private static readonly (string Brand, TableOffer Table)[] tables =
        [("kavrels", TestTables.Endless), ("brisko", TestTables.ClassicEndless), ("tessora", TestTables.TilesEndless)];

    /// <param name="args">How many gestures at each table, and a seed; or a brand and the number of a gesture, to see all that leads to it.</param>
    public static void Print(string[] args)
    {
        if (args is [var only, var number, ..] && tables.FirstOrDefault(table => table.Brand == only) is { Brand: not null } table)
        {
            var last = int.Parse(number, CultureInfo.InvariantCulture);
            Play(table.Brand, table.Table, (last - 1) / GesturesInWorld, SeedIn(args, 2), last, Console.WriteLine);
            return;
        }
        var gestures = args is [var count, ..] ? int.Parse(count, CultureInfo.InvariantCulture) : 2000;
        foreach (var (brand, offer) in tables)
        {
            var watch = Stopwatch.StartNew();
            var worlds = Enumerable.Range(0, (gestures + GesturesInWorld - 1) / GesturesInWorld);
            var findings = worlds.AsParallel().AsOrdered().SelectMany(world => Play(brand, offer, world, SeedIn(args, 1), gestures)).ToList();
            Console.WriteLine($"\n{brand}: {findings.Count} findings in {gestures:#,0} gestures, {watch.Elapsed.TotalSeconds:0} s.");
            foreach (var kind in findings.GroupBy(finding => finding.Kind).OrderByDescending(kind => kind.Count()))
            {
                Console.WriteLine($"  {kind.Count()} x {kind.Key}");
                foreach (var finding in kind.Take(5))
                    Console.WriteLine($"      {finding}");
            }
        }
    }

    private static int SeedIn(string[] args, int place) => args.Length > place ? int.Parse(args[place], CultureInfo.InvariantCulture) : 1;

    private static List<Finding> Play(string brand, TableOffer offer, int index, int seed, int last, Action<string>? tell = null)
    {
        var findings = new List<Finding>();
        var number = index * GesturesInWorld + 1;
        try
        {
            using var world = new TestWorld(seed * 1000 + index);
            var player = new ClumsyPlayer(SitDown(world, brand, offer), new(seed * 1000 + index), findings.Add, tell);
            for (; number <= Math.Min(last, (index + 1) * GesturesInWorld); number++)
                player.Gesture(number);
        }
        catch (Exception e) when (e is TimeoutException or AggregateException)
        {
            findings.Add(new(number, 0, "the match can't be played on", e.Message));
        }
        return findings;
    }

    private static TestGame SitDown(TestWorld world, string brand, TableOffer offer)
    {
        world.Backend.Get<Settings>().Set("TransitionSceneActive", false);
        world.Backend.Get<Tables>().OpponentChats = false;
        var game = world.Join(SamplePlayer.Device, brand);
        game.LogIn();
        SampleLesson.PutBehind(game);
        var match = game.FetchTable(offer);
        game.Do(() => GameController.Instance.StartConnectToTableFlow(match, searchingForPlayerPopup: null));
        world.RunUntil(() => IsAtTable(game), gameSeconds: 60);
        return game;
    }
}
