/*
 * Plays the mini-game through the buttons a player could reach, in one world that serves all three
 * parts of Print. Play repeats runs: it sets the stock on the server, then alternates between Act,
 * which presses one button at most, and a few steps of time until the run is over. After each run
 * OnClient and OnServer are compared, and a mismatch is printed and counted, while a run that
 * takes too long throws. The leak check comes last, on a screen that has been cleared.
 */
using System.Diagnostics;
using cardGames.models;
using common;
using Engine;
using Gallery;
using LocalServer;
using rummy.controllers;
using rummy.views;
using Velmora.Bits.Minigame;

namespace Benchmarks;

/// <summary>
/// A robot plays a thousand suppers while answers are slow and the screen is closed at random moments, and holds the player's balances
/// against the server's after each. Then answers get lost too, and no run may get stuck. At last it looks for what openings leave behind.
/// </summary>
internal static class MiniGameRuns
{
    private const int Runs = 1_000;
    private const int RunsWithLosses = 300;
    private const int Openings = 100;
    private const double FastStep = .1;
    private const double LongestRun = 3_600;

    private static MiniGameModel Model => MiniGameModel.Instance;

    private static MiniGamesController Controller => MiniGamesController.Instance;

    /// <summary>
    /// Has the same order and types as OnServer, since the two tuples are compared element by
    /// element.
    /// </summary>
    private static (long Coins, long Gems, long Tickets) OnClient =>
        (ModelManager.Instance.GetUser()!.GetCoins(), Model.SecondaryItemCurrency.balance, Model.MainCurrency.balance);

    public static void Print()
    {
        var clock = Stopwatch.StartNew();
        using var world = new TestWorld(seed: 7);
        var game = world.Join(SamplePlayer.Device);
        game.LogInWithMiniGame();
        world.Faults.Add(Fault.Delay(Target.Command("minigame/*"), seconds: .7));
        var differences = Play(game, Runs, mayLose: false, out var closings);
        Console.WriteLine($"{Runs} runs with {closings} closings: {differences} differences of coins, gems or tickets. {clock.Elapsed.TotalSeconds:0} s");

        clock.Restart();
        differences = Play(game, RunsWithLosses, mayLose: true, out closings);
        game.Host.TakeErrors();
        Console.WriteLine($"{RunsWithLosses} runs with lost answers and {closings} closings: none is stuck, {differences} differences. {clock.Elapsed.TotalSeconds:0} s");

        // The leak check needs a quiet start, so what the last run left open is removed and gets
        // time to end.
        PopupManager.Instance.RemovePopups();
        world.Run(6);
        var leaks = game.Host.FindLeaks(() =>
        {
            game.OpenMiniGame();
            game.Do(Controller.CloseMiniGame);
            // The longest of the screen's short waits ends by itself.
            world.Run(6);
        }, Openings);
        Console.WriteLine($"{Openings} openings: {(leaks.Count == 0 ? "nothing is left" : string.Join(' ', leaks))}");
    }

    /// <summary>
    /// Returns the number of runs that ended with different balances. The closings are only those
    /// in the middle of a run, not the one that begins each run.
    /// </summary>
    private static int Play(TestGame game, int runs, bool mayLose, out int closings)
    {
        var (world, random, differences) = (game.World, new Random(7), 0);
        closings = 0;
        for (var run = 1; run <= runs; run++)
        {
            // Nobody has to go to the store.
            game.Do(Controller.CloseMiniGame);
            world.Run(2);
            // This is written on the server alone, so the client has to catch up during the run
            // for the comparison to hold.
            world.Backend.Visit(PlayerId, visit => (visit.Player.Belongings.Gems, visit.Player.Belongings.Tickets) = (1_000, 3));
            var hasBegun = false;
            // A run is over once it has been in progress, is pending again and its popup is open.
            // Without hasBegun the loop could end before anything was played, as the state may be
            // pending at the start. Each pass adds .5, the length of its five steps, so a run is
            // given up after about 7,200 passes.
            for (var seconds = 0.0; !hasBegun || Model.State != MiniGameModel.MINIGAME_STATE_PENDING || Controller.MiniGamePopupRef == null; seconds += 5 * FastStep)
            {
                if (seconds > LongestRun)
                    throw new TimeoutException($"Run {run} is stuck in state {Model.State} at stage {Model.CurrentStage + 1}. Popup: {PopupManager.Instance.GetOpenPopup}. "
                        + $"Buttons: {string.Join(' ', game.Host.ReachableButtons().Select(button => button.Node.Name))}");
                hasBegun |= Model.State == MiniGameModel.MINIGAME_STATE_IN_PROGRESS;
                // The dice are thrown only if answers may get lost, on average once in 40 passes,
                // and each fault strikes a single time.
                if (mayLose && random.Next(40) == 0)
                {
                    var target = Target.Command("minigame/*");
                    world.Faults.Add(random.Next(2) == 0 ? Fault.CutAfter(target, times: 1) : Fault.Cut(target, times: 1));
                }
                if (random.Next(80) == 0 && Controller.MiniGamePopupRef != null)
                {
                    closings++;
                    game.Do(Controller.CloseMiniGame);
                }
                Act(game, random);
                for (var step = 0; step < 5; step++)
                    world.Step(FastStep);
            }
            // Leaves the delayed answers, .7 late, time to arrive before the balances are
            // compared.
            world.Run(3);
            // After losses the client may compare only what it has fetched anew, with no fault
            // left to disturb that. Without losses it must be right by itself.
            if (mayLose)
            {
                world.Faults.Clear();
                game.FetchMiniGame();
            }
            if (OnClient == OnServer(world))
                continue;
            differences++;
            Console.WriteLine($"Run {run}: the client has {OnClient}, the server {OnServer(world)}.");
        }
        return differences;
    }

    private static int PlayerId => ModelManager.Instance.GetUser()!.GetID();

    private static (long Coins, long Gems, long Tickets) OnServer(TestWorld world) =>
        world.Backend.Visit(PlayerId, visit => (visit.Player.Coins, visit.Player.Belongings.Gems, (long)visit.Player.Belongings.Tickets));

    /// <summary>Presses something that leads on, or opens the game again.</summary>
    private static void Act(TestGame game, Random random)
    {
        // Any popup except these two types is hidden unless it is already closing. The game is
        // opened again only when no popup at all is shown, so a closing one delays that to a later
        // pass.
        if (PopupManager.Instance.GetOpenPopup is { IsClosing: false } popup and not (RummyVelmoraOverlayWrapper or LoadingAssetPopup))
            PopupManager.Instance.HidePopup(popup);
        else if (Controller.MiniGamePopupRef == null && !PopupManager.Instance.IsPopupShown)
            game.Do(() => RummyMiniGameController.Instance.OpenMiniGame());
        // The list is needed because MayPress throws dice: a second enumeration could give other
        // buttons than those counted.
        var buttons = game.Host.ReachableButtons().Where(button => MayPress(button, random)).ToList();
        if (buttons.Count > 0)
            game.Host.Click(buttons[random.Next(buttons.Count)].Node);
    }

    /// <summary>
    /// Buttons that may end a run get through only once in 12 tries, so that most passes lead
    /// deeper into it. A button with a name not listed here is never pressed.
    /// </summary>
    private static bool MayPress(Button button, Random random) => button.Node.Name switch
    {
        "Start" or "Next" or "Lid" or "Take" or "Revive" or "Play" => true,
        "GiveUp" or "Collect" => random.Next(12) == 0,
        _ => false,
    };
}
