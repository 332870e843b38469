using System.Diagnostics;
using Gallery;
using LocalServer;
using rummy.controllers;

namespace Benchmarks;

/// <summary>Tiles with the pointer at the real table: whether a hundred rounds leave anything behind, and a drag over a full board.</summary>
internal static class TileRounds
{
    private const int Rounds = 100;

    /// <summary>In the first rounds the screen still meets things for the first time, and keeps their pictures.</summary>
    private const int WarmUpRounds = 19;
    private const int RoundsBetweenReports = 10;

    /// <summary>Pictures are loaded only when they are drawn.</summary>
    private const int FramesBetweenPictures = 3000;

    /// <summary>A round that lasts longer, in seconds of game time, is stuck.</summary>
    private const int LongestRound = 900;

    /// <summary>The robot is held against the server before each of its moves.</summary>
    public static void Print()
    {
        using var world = new TestWorld(seed: 7) { IsSeen = true };
        var (game, robot) = SitDown(world);
        var moves = 0;
        ContractRounds.HoldAgainstServer(game, robot, onMove: () => moves++);
        var watch = Stopwatch.StartNew();
        var round = 0;
        var frame = 0;
        while (round < WarmUpRounds)
            PlayToNextDeal();
        var leaks = game.Host.FindLeaks(PlayToNextDeal, Rounds);
        Console.WriteLine($"{Rounds} rounds leave behind: {(leaks.Count == 0 ? "nothing." : string.Join(' ', leaks))} {game.Host.TakeCensus()}");

        // The rounds are compared when a deal lies on the table. It is always the same one there, so that the same pictures are held.
        void PlayToNextDeal()
        {
            if (++round is WarmUpRounds + 1 or WarmUpRounds + 1 + Rounds)
            {
                world.RunUntil(() => game.MatchOnServer()?.Round == round, LongestRound);
                world.Backend.Get<Tables>().Prepare("contract-twins");
            }
            world.RunUntil(() =>
            {
                if (++frame % FramesBetweenPictures == 0)
                    game.Host.Picture().Dispose();
                return GameController.Instance.currentTable?.GetRoundNumber() > round;
            }, LongestRound, $"the end of round {round}");
            world.Run(1);
            if (game.Host.TakeErrors() is [var error, ..])
                throw new InvalidOperationException($"Round {round}: {error.Text}");
            if (round % RoundsBetweenReports == 0)
                Console.WriteLine($"{round} rounds with {moves:#,0} moves in {watch.Elapsed.TotalSeconds:0} s, none stuck.");
        }
    }

    /// <summary>With 25 tiles on the board the player has only his last tile, which lights no slot. So the drag before that one is measured too.</summary>
    public static void PrintDrag()
    {
        ContractRounds.PrintDrag();
        foreach (var (moves, tile, over) in new[] { ("", "KS", "24 tiles and a lit slot"), (", add KS 5", "AS", "25 tiles") })
        {
            using var world = new TestWorld(seed: 7) { IsSeen = true };
            world.Backend.Get<Tables>().Prepare("contract-full-table");
            var (game, robot) = SitDown(world);
            ContractRounds.PlayOnly(world, robot, ContractRounds.FullTableMoves + moves);
            ContractRounds.PrintDragOf(game, tile, over);
        }
    }

    internal static (TestGame Game, TileRobot Robot) SitDown(TestWorld world)
    {
        world.Backend.Get<Settings>().Set("TransitionSceneActive", false);
        world.Backend.Get<Tables>().SecondsBetweenRounds = 3;
        var game = world.Join(SamplePlayer.Device, "tessora");
        game.LogIn();
        return (game, TileRobot.SitDown(game, game.FetchTable(TestTables.TilesEndless)));
    }
}
