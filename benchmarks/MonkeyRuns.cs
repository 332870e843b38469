using System.Diagnostics;
using Gallery;
using LocalServer;

namespace Benchmarks;

/// <summary>In each brand, a newcomer and the sample player play without sense, and get back to the lobby again and again.</summary>
internal static class MonkeyRuns
{
    /// <summary>In seconds of game time: how long he plays without sense at a time, at most.</summary>
    private const int LongestRomp = 120;

    /// <summary>How often he comes back in one world, before the next begins anew.</summary>
    private const int ReturnsPerWorld = 12;

    public static void Print(int worlds, int seed)
    {
        var watch = Stopwatch.StartNew();
        var findings = 0;
        var (hours, gestures, restarts) = (0.0, 0, 0);
        var places = new SortedDictionary<string, int>();
        for (var number = 0; number < worlds; number++)
        {
            foreach (var brand in new[] { "kavrels", "brisko", "tessora" })
            {
                var worldSeed = seed + number;
                using var world = new TestWorld(worldSeed);
                var random = new Random(worldSeed);
                var player = new MonkeyPlayer(world, number % 2 == 0 ? "newcomer" : SamplePlayer.Device, brand, random);
                var begin = world.Now;
                for (var left = ReturnsPerWorld; left > 0; left--)
                {
                    player.Romp(random.Next(LongestRomp));
                    player.ComeBack();
                    foreach (var finding in player.TakeFindings())
                        Console.WriteLine($"{++findings}. Seed {worldSeed}: {finding}");
                }
                hours += (world.Now - begin).TotalHours;
                gestures += player.Gestures;
                restarts += player.Restarts;
                foreach (var (place, count) in player.Places)
                    places[place] = places.GetValueOrDefault(place) + count;
            }
            Console.WriteLine($"{number + 1} worlds of each brand, {hours:0.0} h of game time, {gestures:#,0} gestures, {restarts} restarts, {findings} findings, "
                + $"{watch.Elapsed.TotalSeconds:0} s. Came back from {string.Join(", ", places.Select(place => $"{place.Key}: {place.Value}"))}.");
        }
    }
}
