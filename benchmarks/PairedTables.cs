using System.Diagnostics;
using common;
using Engine;
using Gallery;
using LocalServer;
using rummy.comm;
using rummy.controllers;
using rummy.views;

namespace Benchmarks;

/// <summary>Two robots play each other at a table of each kind, with cuts, absences and refreshes. After every few moves both screens must agree with the server.</summary>
internal static class PairedTables
{
    private const double LongestPlay = 6;

    /// <summary>In seconds of game time: long enough for a lost connection and the end of a round.</summary>
    private const int LongestWait = 60;

    private static readonly (string Brand, TableOffer Table)[] tables =
        [("kavrels", TestTables.Regular), ("brisko", TestTables.Rummy51), ("tessora", TestTables.Tiles)];

    /// <param name="checks">At each table.</param>
    public static void Print(int checks, int seed)
    {
        foreach (var (brand, table) in tables)
        {
            var watch = Stopwatch.StartNew();
            var random = new Random(seed);
            var matches = 0;
            for (var check = 0; check < checks; matches++)
            {
                using var world = new TestWorld(seed + matches);
                TestGame[] players = [SitDown(world, "ann", brand, table), SitDown(world, "bob", brand, table)];
                world.RunUntil(() => players.All(IsAtTable), gameSeconds: 60);
                var robots = players.Select(player => player.Do(TableRobot.AddForGame)).ToArray();
                Array.ForEach(robots, robot => robot.IsClumsy = true);
                for (; check < checks && IsAtTable(players[0]); check++)
                {
                    Array.ForEach(robots, robot => robot.Enabled = true);
                    world.Run(random.NextDouble() * LongestPlay);
                    var trouble = MakeTrouble(players[random.Next(players.Length)], random);
                    Array.ForEach(robots, robot => robot.Enabled = false);
                    if (FindDifference(players) is { } difference)
                        Console.WriteLine($"{brand}, match {matches}, check {check}, after {trouble}: {difference}");
                }
                foreach (var error in players.SelectMany(player => player.Host.TakeErrors()))
                    Console.WriteLine($"{brand}, match {matches}: {error}");
            }
            Console.WriteLine($"{brand}: {checks} checks in {matches} matches, {watch.Elapsed.TotalSeconds:0} s.");
        }
    }

    private static TestGame SitDown(TestWorld world, string device, string brand, TableOffer table)
    {
        world.Backend.Get<Matchmaking>().OpponentAfterSeconds = -1;
        world.Backend.Get<Settings>().Set("TransitionSceneActive", false);
        var game = world.Join(device, brand);
        game.LogIn();
        SampleLesson.PutBehind(game);
        var match = game.FetchTable(table);
        game.Do(() => GameController.Instance.StartConnectToTableFlow(match, searchingForPlayerPopup: null));
        return game;
    }

    /// <summary>True until the match ends.</summary>
    public static bool IsAtTable(TestGame game) =>
        game.Do(() => BaseTableAnimationView.Instance != null && GameController.Instance.currentTable != null) && game.MatchOnServer() is { State: not MatchState.GameOver };

    private static string MakeTrouble(TestGame game, Random random)
    {
        switch (random.Next(12))
        {
            case 0:
                game.Do(() => RummyGameServerManager.Instance.SimulateDisconnectEditor());
                return "a cut";
            case 1:
                game.Host.SetMinimised(true);
                game.World.Run(random.Next(1, 40));
                game.Host.SetMinimised(false);
                return "an absence";
            case 2:
                game.Do(() => GameController.Instance.ReconnectForRefresh(fullRefresh: random.Next(2) == 0));
                return "a refresh";
            default:
                return "some moves";
        }
    }

    /// <summary>Gives the table time to come to rest, and closes what has opened over it.</summary>
    /// <returns>Null as soon as all screens agree with the server, and if the match ends meanwhile.</returns>
    public static string? FindDifference(params TestGame[] players)
    {
        string? difference = null;
        for (var left = LongestWait; left > 0 && players.All(IsAtTable); left--)
        {
            players[0].World.Run(1);
            foreach (var player in players.Where(player => player.Do(() => PopupManager.Instance.IsPopupShown)))
                player.Host.PressKey(KeyCode.Escape);
            if (!players.All(IsAtTable) || players[0].MatchOnServer() is not { State: MatchState.Play or MatchState.Pass })
                continue;
            difference = players.Select(player => player.DifferenceFromServer() is { } found ? $"{player.Device}: {found}" : null).FirstOrDefault(found => found != null);
            if (difference == null)
                return null;
        }
        return players.All(IsAtTable) ? difference : null;
    }
}
