using common.comm;
using Gallery;
using LocalServer;
using rummy.controllers;
using rummy.views;

namespace Benchmarks;

/// <summary>
/// A robot plays at each kind of table, and the machine stalls now and then, so that whole turns come at once. Prints where the table
/// differs from the server's afterwards, and what was logged as an error.
/// </summary>
internal static class TableStalls
{
    private const int StallsPerWorld = 8;
    private const int LongestStall = 300;
    private const double LongestPause = .6;
    private const double LongestPlay = 20;
    private const double SecondsAfterStall = 3;

    /// <summary>Seconds of game time for which nothing must move before client and server are compared, and after which that counts as a fault.</summary>
    private const double Stillness = 1.5;
    private const double LongestWait = 60;

    private static bool IsStill => GameController.Instance is { IsInReconnect: false, currentTable.IsPlayerTurn: true }
        && BaseTableAnimationView.Instance is { IsAtRest: true } && !GameServerManager.Instance.Commands_manager.IsHeld(CommandsManager.QueueTypes.Game);

    public static void Print(int worlds, int firstSeed)
    {
        var faults = 0;
        for (var seed = firstSeed; seed < firstSeed + worlds; seed++)
            faults += Play("kavrels", TestTables.Endless, seed) + Play("brisko", TestTables.Rummy51Endless, seed) + Play("tessora", TestTables.TilesEndless, seed);
        Console.WriteLine($"{faults} faults after {worlds * 3 * StallsPerWorld} stalls.");
    }

    private static int Play(string brand, TableOffer table, int seed)
    {
        using var world = new TestWorld(seed);
        world.Backend.Get<Settings>().Set("TransitionSceneActive", false);
        var random = new Random(seed);
        var game = world.Join(SamplePlayer.Device, brand);
        game.LogIn();
        GameController.Instance.StartConnectToTableFlow(game.FetchTable(table), searchingForPlayerPopup: null);
        world.RunUntil(() => IsStill, gameSeconds: 90);
        var robot = TableRobot.AddForGame();
        var thinkingTime = robot.ThinkingTime;
        for (var stall = 1; stall <= StallsPerWorld; stall++)
        {
            robot.ThinkingTime = thinkingTime;
            world.Run(random.NextDouble() * LongestPlay);
            for (var left = random.Next(1, 6); left > 0; left--)
            {
                world.Skip(TimeSpan.FromSeconds(random.Next(1, LongestStall)));
                world.Run(random.NextDouble() * LongestPause);
            }
            // The first moves after a stall are those that meet what still flies.
            world.Run(SecondsAfterStall);
            robot.ThinkingTime = double.PositiveInfinity;
            var difference = FindDifference(game, robot);
            var faults = game.Host.TakeErrors().Select(error => $"{error}").Append(difference).OfType<string>().ToList();
            if (faults.Count == 0)
                continue;
            Console.WriteLine($"{brand}, seed {seed}, stall {stall}: {string.Join(" ", faults)}");
            return 1;
        }
        return 0;
    }

    private static string? FindDifference(TestGame game, TableRobot robot)
    {
        var stillSince = game.Host.Time.Game;
        for (var end = stillSince + LongestWait; game.Host.Time.Game < end; game.World.Step())
        {
            if (!IsStill || robot.IsMoving)
                stillSince = game.Host.Time.Game;
            else if (game.Host.Time.Game - stillSince > Stillness)
                return game.DifferenceFromServer();
        }
        return $"The table never came to rest: it is in {GameController.Instance.currentTable?.State}.";
    }
}
