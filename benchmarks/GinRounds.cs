using System.Diagnostics;
using Gallery;
using LocalServer;
using rummy.controllers;

namespace Benchmarks;

/// <summary>A robot plays a thousand Gin rounds against the server, and is held against it before each of its moves.</summary>
internal static class GinRounds
{
    private const int Rounds = 1000;
    private const int RoundsPerReport = 100;

    /// <summary>A round that lasts longer, in seconds of game time, is stuck.</summary>
    private const int LongestRound = 600;

    public static void Print()
    {
        using var world = new TestWorld(seed: 7);
        world.Backend.Get<Settings>().Set("TransitionSceneActive", false);
        world.Backend.Get<Tables>().SecondsBetweenRounds = 1;
        var game = world.Join(SamplePlayer.Device);
        game.LogIn();
        var moves = 0;
        GinRobot.SitDown(game, game.FetchTable(TestTables.Endless)).Strategy = table =>
        {
            moves++;
            return game.DifferenceFromServer() is { } difference ? throw new InvalidOperationException(difference) : GinStrategy.Choose(table);
        };
        var watch = Stopwatch.StartNew();
        for (var round = 1; round <= Rounds; round++)
        {
            world.RunUntil(() => GameController.Instance.currentTable?.GetRoundNumber() > round, LongestRound, $"the end of round {round}");
            if (round % RoundsPerReport != 0)
                continue;
            var match = game.MatchOnServer()!;
            Console.WriteLine($"{round} rounds with {moves:#,0} moves of the robot, none stuck: {round / watch.Elapsed.TotalSeconds:0.0} rounds a second, "
                + $"{game.Host.Time.Game / 3600:0.0} hours of game time. Robot {match.Score:#,0} points, opponent {match.OpponentScore:#,0}.");
        }
    }
}
