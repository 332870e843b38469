using System.Diagnostics;
using Gallery;
using LocalServer;
using rummy;

namespace Benchmarks;

/// <summary>
/// How long the loader scene and the login hold a player up. The real program adds the start of runtime, server and window, and with --verbose
/// it logs when each scene came.
/// </summary>
internal static class StartTime
{
    public static void Print()
    {
        using var world = new TestWorld(seed: 7);
        foreach (var (start, device) in new[] { ("First", "newcomer"), ("Second", "newcomer"), ("Sample player's first", SamplePlayer.Device) })
        {
            var watch = Stopwatch.StartNew();
            using var game = world.Launch(device);
            world.RunUntil(() => game.Host.Scenes.Active?.Name == GameScenes.Lobby);
            var loader = game.Host.Time.Real;
            game.RunToLobby();
            Console.WriteLine($"{start} start: the welcome screen after {loader:0.00} s and a usable lobby after {game.Host.Time.Real:0.00} s on the game's clock; "
                + $"{watch.ElapsedMilliseconds} ms of work.");
        }
    }
}
