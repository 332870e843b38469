using Engine;
using Gallery;
using LocalServer;
using sideGames;
using static Benchmarks.BonusFrames;

namespace Benchmarks;

/// <summary>What the slot machines pay back, what a frame of their reels costs beside one of the Gin table, and whether visits leave anything behind.</summary>
internal static class SlotMachines
{
    private const int Seed = 7;
    private const int PaidSpins = 1_000_000;
    private const int Visits = 50;
    private const int SpinsInAVisit = 20;

    public static void Print()
    {
        PrintReturn(SlotMachine.Three);
        PrintReturn(SlotMachine.Five);
        var table = GinTable();
        foreach (var kind in new[] { SideGames.Slot3, SideGames.Slot5 })
        {
            var reels = SpinningReels(kind);
            Console.WriteLine($"Median frame, 1280 x 720 on the CPU: Gin table {table:0.0} ms, {kind} {reels:0.0} ms, {reels / table:0.00} times as much.");
        }
        PrintLeaks();
    }

    private static void PrintReturn(SlotMachine machine)
    {
        var random = new Random(Seed);
        var (won, winning, spins, free) = (0.0, 0, 0, 0);
        for (var paid = 0; paid < PaidSpins; spins++)
        {
            if (free > 0)
                free--;
            else
                paid++;
            var result = machine.Spin(random);
            free += result.FreeGames;
            won += result.Pays.Sum();
            winning += result.Pays.Any(pay => pay > 0) ? 1 : 0;
        }
        Console.WriteLine($"{machine.Name} reels, seed {Seed}: {PaidSpins:N0} paid spins return {100 * won / PaidSpins:0.0} of 100 coins, "
            + $"and {100.0 * winning / spins:0.0} % of all spins win.");
    }

    /// <summary>The reels turn for as long as the server holds its answer.</summary>
    private static double SpinningReels(SideGames kind)
    {
        using var world = new TestWorld(Seed);
        var game = OpenLobby(LogIn(world, "kavrels"));
        Open(game, kind);
        world.Faults.Add(Fault.Delay(Target.Command("spinThreeReelsSlot"), 9));
        game.Spin();
        world.Run(1);
        return MedianFrame(game);
    }

    private static void PrintLeaks()
    {
        using var world = new TestWorld(Seed);
        // Contests have timers of their own, which come and go.
        world.Faults.Add(Fault.Error(Target.Command("getContests*"), 1));
        var game = OpenLobby(world.Join());
        game.World.Backend.Visit(cardGames.models.ModelManager.Instance.GetUser()!.GetID(), visit => visit.Player.Coins = 10_000_000);
        var leaks = game.Host.FindLeaks(() => Visit(game), Visits);
        Console.WriteLine($"{Visits} visits with {SpinsInAVisit} spins each leave behind: {(leaks.Count == 0 ? "nothing." : string.Join(' ', leaks))}");
    }

    private static void Visit(TestGame game)
    {
        Open(game, SideGames.Slot3);
        for (var spin = 0; spin < SpinsInAVisit; spin++)
        {
            game.Spin();
            Await(game, () => !game.FindMachine()!.IsSpinning);
        }
        game.Do(game.FindMachine()!.OnBackButtonClick);
        for (var steps = 0; steps < 40; steps++)
            game.World.Step(.1);
    }

    private static TestGame OpenLobby(TestGame game)
    {
        game.LogIn();
        // Within the game, because the lobby sends requests whose answers must come back to its thread.
        game.Do(() => game.Host.Scenes.Open("Test", SceneContent.From(root => SampleLobby.OpenOnStore(root))));
        game.World.Step();
        // The lobby's banners have routines and timers of their own.
        common.ims.IMSController.Instance.RemoveAllBanners();
        return game;
    }

    private static void Open(TestGame game, SideGames kind)
    {
        game.StartMachine(kind);
        Await(game, () => game.FindMachine() is { InitialisedData: not null });
    }

    private static void Await(TestGame game, Func<bool> condition)
    {
        for (var steps = 0; !condition(); steps++)
        {
            if (steps > 300)
                throw new TimeoutException("The machine stands still.");
            game.World.Step(.1);
        }
    }
}
