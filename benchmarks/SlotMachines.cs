using LocalServer;

namespace Benchmarks;

/// <summary>What the slot machines pay back.</summary>
internal static class SlotMachines
{
    private const int Seed = 7;
    private const int PaidSpins = 1_000_000;

    public static void Print()
    {
        PrintReturn(SlotMachine.Three);
        PrintReturn(SlotMachine.Five);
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
}
