using System.Diagnostics;
using Gallery;
using rummy.comm;

namespace Benchmarks;

/// <summary>How fast time passes on the rig, with a game that waits and with one that asks all the time.</summary>
internal static class RigSpeed
{
    private const int Steps = 216_000;
    private const int Requests = 1000;

    public static void Print()
    {
        using var world = new TestWorld(seed: 7);
        var game = world.Join();
        game.LogIn();
        var watch = Stopwatch.StartNew();
        world.Run(Steps * TestWorld.Frame);
        Console.WriteLine($"An hour without input: {Steps / watch.Elapsed.TotalSeconds:#,0} steps a second.");
        var firstStep = game.Host.Time.Step;
        watch.Restart();
        for (var i = 0; i < Requests; i++)
            game.Ask<bool>(done => RummyCommManager.Instance.StartReconnect(_ => done(true)));
        Console.WriteLine($"{Requests} requests: {watch.Elapsed.TotalSeconds:0.00} s, {(game.Host.Time.Step - firstStep) / (double)Requests} steps each.");
    }
}
