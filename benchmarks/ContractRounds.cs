using System.Diagnostics;
using System.Numerics;
using Engine;
using Gallery;
using LocalServer;
using rummy.controllers;
using rummy.models;
using rummy.views;
using SkiaSharp;

namespace Benchmarks;

/// <summary>Contract with the pointer at the real table: a thousand rounds of a plain player against the computer, and a drag over a full table.</summary>
internal static class ContractRounds
{
    /// <summary>With the deal "contract-full-table" they leave 24 pieces on the table, and the KS and the AS in the hand.</summary>
    public const string FullTableMoves = "draw, meld KCKDKH, meld 6H7H8H, meld 2S3S4S, meld 9C9D9S, discard 0S, draw";

    private const int Rounds = 1000;
    private const int RoundsBetweenReports = 25;
    private const int RoundsForLeaks = 100;
    private const double SecondsIntoTheDeal = .5;
    private const int DragSweeps = 4;
    private const int FramesPerSweep = 60;

    /// <summary>A round that lasts longer, in seconds of game time, is stuck.</summary>
    private const int LongestRound = 900;

    private static RummyTable? Table => GameController.Instance.currentTable;

    /// <summary>The robot is held against the server before each of its moves. A refusal that needs a refresh is an error, and ends the run.</summary>
    public static void Print()
    {
        using var world = new TestWorld(seed: 7) { IsSeen = true };
        var (game, robot) = SitDown(world);
        var moves = 0;
        HoldAgainstServer(game, robot, onMove: () => moves++);
        var (won, lost) = (0, 0);
        var watch = Stopwatch.StartNew();
        for (var round = 1; round <= Rounds; round++)
        {
            world.RunUntil(() => Table is { State: RummyGameState.EndRound } table && table.GetRoundNumber() == round, LongestRound, $"the end of round {round}");
            var end = game.MatchOnServer()!;
            won += end.Hand == "" ? 1 : 0;
            lost += end.OpponentHand == "" ? 1 : 0;
            if (game.Host.TakeErrors() is [var error, ..])
                throw new InvalidOperationException($"Round {round}: {error.Text}");
            if (round % RoundsBetweenReports == 0)
                Console.WriteLine($"{round} rounds with {moves:#,0} moves in {watch.Elapsed.TotalSeconds:0} s, none stuck. The computer won {lost}, the robot {won}.");
        }
    }

    /// <summary>Each round is shown to its end: last card, count and bonus.</summary>
    public static void PrintLeaks()
    {
        using var world = new TestWorld(seed: 7) { IsSeen = true };
        var (game, _) = SitDown(world);
        world.Backend.Get<Tables>().SecondsBetweenRounds = null;
        var leaks = game.Host.FindLeaks(times: RoundsForLeaks, visit: () =>
        {
            var round = Table?.GetRoundNumber() ?? 1;
            world.RunUntil(() => Table?.GetRoundNumber() > round, LongestRound, $"the end of round {round}");
            world.Run(SecondsIntoTheDeal);
        });
        Console.WriteLine($"{RoundsForLeaks} rounds on screen leave behind: {(leaks.Count == 0 ? "nothing." : string.Join(' ', leaks))}");
    }

    public static void PrintDrag()
    {
        using var world = new TestWorld(seed: 7) { IsSeen = true };
        world.Backend.Get<Tables>().Prepare("contract-full-table");
        var (game, robot) = SitDown(world);
        PlayOnly(world, robot, FullTableMoves);
        var view = PrintDragOf(game, "KS", "eight melds of cards");
        if (!view.TableMelds.areHighlightsOn)
            throw new InvalidOperationException("The card was not dragged over lit slots, so the frames say nothing.");
    }

    /// <summary>Lets the robot play by itself, and throws if its table differs from the server's before a move.</summary>
    public static void HoldAgainstServer(TestGame game, ContractRobot robot, Action onMove)
    {
        var strategy = new ContractStrategy();
        robot.Strategy = view =>
        {
            onMove();
            return game.DifferenceFromServer() is { } difference ? throw new InvalidOperationException(difference) : strategy.Choose(view);
        };
    }

    public static void PlayOnly(TestWorld world, ContractRobot robot, string moves)
    {
        robot.Strategy = null;
        robot.Play(moves);
        world.RunUntil(() => robot.IsDone, LongestRound);
        world.Run(1);
    }

    /// <summary>Drags a piece of the hand to and fro over the melds, and keeps it in the air.</summary>
    public static TableAnimationsViewRummy51 PrintDragOf(TestGame game, string card, string over)
    {
        var view = TableAnimationsViewRummy51.Instance!;
        var area = view.pointingAreaView.meldAreaBox.CanvasBounds;
        using var surface = SKSurface.Create(new SKImageInfo(1280, 720));
        using var noPixels = new SKNoDrawCanvas(1280, 720);
        List<double> whole = [], withoutPixels = [];
        game.Host.SetSize(1280, 720);
        game.Host.Press(view.PointOf(new(card)));
        for (var frame = 0; frame < DragSweeps * FramesPerSweep; frame++)
        {
            var (sweep, step) = Math.DivRem(frame, FramesPerSweep);
            var point = new Vector2(area.Left + area.Width * step / FramesPerSweep, area.Top + area.Height * (sweep % 2 == 0 ? .75f : .25f));
            var moving = Frames.Milliseconds(() => game.Host.MoveTo(point));
            game.Host.Pictures.FinishLoading();
            whole.Add(moving + Frames.Milliseconds(() => game.Host.Draw(surface.Canvas)));
            withoutPixels.Add(moving + Frames.Milliseconds(() => game.Host.Draw(noPixels)));
        }
        if (!view.isDragging)
            throw new InvalidOperationException($"The {card} was not dragged, so the frames say nothing.");
        // The first sweep warms up the code and the pictures.
        foreach (var (what, times) in new[] { ("1280 x 720 on the CPU", whole[FramesPerSweep..]), ("without pixels", withoutPixels[FramesPerSweep..]) })
            Console.WriteLine($"A drag over {over}, {what}: median frame {Frames.Median(times):0.0} ms, longest {times.Max():0.0} ms.");
        return view;
    }

    internal static (TestGame Game, ContractRobot Robot) SitDown(TestWorld world)
    {
        world.Backend.Get<Settings>().Set("TransitionSceneActive", false);
        world.Backend.Get<Tables>().SecondsBetweenRounds = 1;
        var game = world.Join(SamplePlayer.Device);
        game.LogIn();
        return (game, ContractRobot.SitDown(game, game.FetchTable(TestTables.Rummy51Endless)));
    }
}
