using System.Diagnostics;
using System.Globalization;
using Gallery;
using LocalServer;

namespace Benchmarks;

/// <summary>
/// A newcomer of each brand plays for thirty days by the pointer alone, tries everything that opens, and is restarted now and then.
/// Prints whatever is wrong, and each evening what the day has left behind.
/// </summary>
internal static class MonthOfPlay
{
    private const int Days = 30;
    private const int MatchesPerDay = 4;
    private const int Seed = 7;

    /// <summary>Two minutes, in which the player goes from the end screen to anywhere.</summary>
    private const int MostStepsAfterMatches = 2400;

    /// <param name="args">A brand, days and a seed; all brands, thirty days and one seed if left out.</param>
    /// <param name="isSlow">Answers come late, and of what is wrong only that is printed which the lobby does at the wrong moment.</param>
    /// <param name="staysOpen">The program is never ended, and the player leaves it each evening wherever he is: in a popup, at a table or on an end screen.</param>
    public static void Print(string[] args, bool withMishaps = false, bool isSlow = false, bool staysOpen = false)
    {
        foreach (var brand in args is [var name, ..] ? [name] : new[] { "kavrels", "brisko", "tessora" })
            Play(brand, NumberAt(args, 1) ?? Days, NumberAt(args, 2) ?? Seed, withMishaps, isSlow, staysOpen);
    }

    private static int? NumberAt(string[] args, int index) => args.Length > index ? int.Parse(args[index], CultureInfo.InvariantCulture) : null;

    private static void Play(string brand, int days, int seed, bool withMishaps, bool isSlow, bool staysOpen)
    {
        using var world = new TestWorld(seed);
        var random = new Random(seed);
        var mishaps = withMishaps ? new Mishaps(random) : null;
        var player = new Wanderer(world, isSlow || staysOpen ? SamplePlayer.Device : "resident", brand, random) { Mishaps = mishaps };
        var server = isSlow ? new SlowServer(world, random) : null;
        var watch = Stopwatch.StartNew();
        for (var day = 1; day <= days; day++)
        {
            var matches = player.Matches;
            var stepsAfterMatches = staysOpen ? random.Next(MostStepsAfterMatches) : 0;
            server?.BeginDay(day);
            while (player.Matches < matches + MatchesPerDay || (staysOpen ? stepsAfterMatches-- > 0 : !player.IsInLobby))
            {
                player.Go();
                var findings = player.TakeFindings();
                foreach (var finding in server == null ? findings : player.Game.Do(server.Look).Select(what => $"{what} He has pressed {player.Latest}."))
                    Console.WriteLine($"Day {day}: {finding}");
            }
            Console.WriteLine($"{brand}, day {day}: {player.Matches} matches, {player.Presses.Count} different buttons, {player.Agreements} agreements, "
                + $"{watch.Elapsed.TotalSeconds:0} s, {GC.GetTotalMemory(forceFullCollection: true) >> 20} MB, {player.Game.Host.TakeCensus()}.");
            player.StayAway(TimeSpan.FromHours(20));
            if (!staysOpen && random.Next(3) == 0)
                player.Restart();
        }
        Console.WriteLine($"Never pressed: {string.Join(", ", player.NeverPressed)}.");
        if (server != null)
        {
            Console.WriteLine($"{server.Searches} searches; {server.Explained} first-time overlays count as seen, after {server.Overlays} appearances.");
            player.Game.Host.TakeErrors();
        }
        if (mishaps != null)
            Console.WriteLine($"Mishaps: {string.Join(", ", mishaps.Counts.Select(count => $"{count.Value} {count.Key}"))}.");
    }
}
