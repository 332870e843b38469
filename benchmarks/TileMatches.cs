/*
 * Holds two separate checks of the tile table, each in a world of its own with a fixed seed.
 * PrintFrames steps through three rounds and times the frames of two phases in each, the deal and
 * the last tile's flight. PrintWorlds hands Visit to FindLeaks, which counts what is left over
 * after going to a table and back again and again. Both work through the controllers' static
 * instances, so the order of their steps matters: each wait must end before the next command is
 * given.
 */
using System.Diagnostics;
using common;
using Gallery;
using Gallery.table;
using LocalServer;
using rummy.controllers;
using rummy.models;
using rummy.utils;
using rummy.views;

namespace Benchmarks;

/// <summary>What the deal and the last tile's flight cost, and whether visits to changing worlds leave anything behind.</summary>
internal static class TileMatches
{
    /// <summary>
    /// Also the period after which the choice of world starts again: visits 0 and 50 both take
    /// worlds[0], however many worlds there are.
    /// </summary>
    private const int Visits = 50;

    /// <summary>The first round draws every picture for the first time.</summary>
    public static void PrintFrames()
    {
        using var world = new TestWorld(seed: 7) { IsSeen = true };
        var tables = world.Backend.Get<Tables>();
        tables.Prepare("contract-hunt");
        var (game, robot) = TileRounds.SitDown(world);
        robot.Strategy = null;
        // The last two rounds differ only in the drawing, so their difference shows what the
        // pictures cost.
        foreach (var (round, draws) in new[] { ("first round, drawn", true), ("later round, drawn", true), ("later round, not drawn", false) })
        {
            Measure("Deal", () => GameController.Instance.currentTable?.State == RummyGameState.Deal && TableView.Instance != null);
            // The first deal was prepared before sitting down. This one is for the round to come,
            // and must be set before the moves below end the current one.
            tables.Prepare("contract-hunt");
            robot.Play("draw, go-out");
            Measure("Last tile", () => TableView.Instance!.Node.GetBelow<LastTileParticles>() != null);

            // Runs up to the phase without timing it, then times each step until the phase is
            // over. The condition holds when the loop begins, so there is at least one frame to
            // take the median of.
            void Measure(string what, Func<bool> lasts)
            {
                world.RunUntil(lasts, gameSeconds: 60);
                var frames = new List<double>();
                while (lasts())
                {
                    var start = Stopwatch.GetTimestamp();
                    world.Step();
                    if (draws)
                        game.Host.Picture().Dispose();
                    frames.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
                }
                frames.Sort();
                // With an even number of frames this is the upper of the two middle ones: of 4
                // frames, the one at index 2.
                Console.WriteLine($"{what}, {round}: median {frames[frames.Count / 2]:0.0} ms, longest {frames[^1]:0.0} ms of {frames.Count} frames.");
            }
        }
    }

    /// <summary>Each visit goes from the lobby to a table, quits there, and comes back.</summary>
    public static void PrintWorlds()
    {
        using var world = new TestWorld(seed: 7) { IsSeen = true };
        world.Backend.Get<Settings>().Set("TransitionSceneActive", false);
        var game = world.Launch(SamplePlayer.Device, "tessora").RunToLobby();
        var table = game.FetchTable(TestTables.TilesSingleRound);
        var worlds = SampleTileWorlds.Matches;
        // A background counts once however often it is seen, so the number printed is that of the
        // different worlds that really came up.
        var felts = new HashSet<string>();
        var visit = 0;
        var leaks = game.Host.FindLeaks(Visit, Visits);
        Console.WriteLine($"{Visits} visits to {felts.Count} worlds leave behind: {(leaks.Count == 0 ? "nothing." : string.Join(' ', leaks))} {game.Host.TakeCensus()}");

        void Visit()
        {
            // The two counts are taken after the same world, whose bundle is still held then.
            TableGraphicsLoader.Instance.LoadTableSprites(worlds[visit++ % Visits % worlds.Length]);
            world.RunUntil(() => !TableGraphicsLoader.Instance.IsLoading);
            GameController.Instance.StartConnectToTableFlow(table, searchingForPlayerPopup: null);
            world.RunUntil(() => TessoraHandView.Instance is { NumOfCardsInHand: > 0, HandArrangementAllowed: true }, gameSeconds: 60);
            // Pictures are loaded only when they are drawn, so without this a visit would not show
            // whether they are let go.
            game.Host.Picture().Dispose();
            felts.Add(TableViewBase.Instance!.GetTableBG()!);
            GameController.Instance.SendQuitGameCommand();
            world.RunUntil(() => GameController.Instance.IsSettled, gameSeconds: 60);
            // The way back to the lobby, the pause and the removal of popups let the next visit
            // begin where this one did.
            GameController.Instance.RemtachDeclined();
            AsyncSceneLoader.Instance.LoadLobbyScene(null, isReconnectFromGame: false);
            world.Run(8);
            PopupManager.Instance.RemoveAllPopups();
        }
    }
}
