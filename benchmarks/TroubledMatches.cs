/*
 * Plays all matches with one TroubledPair in one world, so what a match leaves behind is carried
 * into the next. After each match its problem is printed, then the errors of a new kind, and at
 * intervals the totals so far.
 */
using System.Diagnostics;
using Gallery;

namespace Benchmarks;

/// <summary>Plays many matches with faults, and reports those that get stuck or whose end the two sides see differently.</summary>
internal static class TroubledMatches
{
    private const int MatchesPerReport = 100;

    public static void Print(TroubledGame game, int matches, int seed)
    {
        using var world = new TestWorld(seed);
        var pair = new TroubledPair(world, game, seed);
        var watch = Stopwatch.StartNew();
        var wrong = 0;
        for (var match = 1; match <= matches; match++)
        {
            // PlayMatch returns null for a match without a problem, and only the others raise the
            // number.
            if (pair.PlayMatch() is { } problem)
                Console.WriteLine($"{++wrong}. Match {match} of seed {seed}: {problem}");
            foreach (var error in pair.TakeNewErrors())
                Console.WriteLine($"Match {match} of seed {seed}, a new kind of error: {error}");
            // The second condition brings a last report for a broken hundred: 250 matches are
            // reported at 100, 200 and 250.
            if (match % MatchesPerReport == 0 || match == matches)
                Console.WriteLine($"{game.Brand}, seed {seed}: {match} matches in {watch.Elapsed.TotalSeconds:0} s, {wrong} stuck or seen differently. "
                    + string.Join(", ", pair.Counts.Select(count => $"{count.Key}: {count.Value}")));
        }
    }
}
