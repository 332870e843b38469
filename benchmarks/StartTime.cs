using System.Diagnostics;
using Gallery;
using rummy;

namespace Benchmarks;

/// <summary>
/// How long the loader scene holds a player up. The real program adds the start of runtime, server and window, and with --verbose
/// it logs when each scene came.
/// </summary>
internal static class StartTime
{
    public static void Print()
    {
        using var world = new TestWorld(seed: 7);
        foreach (var start in new[] { "First", "Second" })
        {
            var watch = Stopwatch.StartNew();
            using var game = world.Launch();
            world.RunUntil(() => game.Host.Scenes.Active?.Name == GameScenes.Lobby);
            Console.WriteLine($"{start} start: the lobby after {game.Host.Time.Real:0.00} s on the game's clock and {watch.ElapsedMilliseconds} ms of work.");
        }
    }
}
