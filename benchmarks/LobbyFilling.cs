using System.Diagnostics;
using Engine;
using Gallery;
using LocalServer;
using rummy.models;
using rummy.views;

namespace Benchmarks;

/// <summary>The longest frame while the lobby is filled with 7 worlds and 100 tables. Drawing is not part of it.</summary>
internal static class LobbyFilling
{
    private const int Tables = 100;

    public static void Print()
    {
        using var world = new TestWorld(seed: 7);
        var game = world.Join(SamplePlayer.Device);
        game.LogIn();
        AddTables();
        var root = game.Host.Scenes.Open("Measure", SceneContent.From(_ => { })).Root;
        var panel = game.Host.Templates.Open("Lobby", root).GetBelow<LobbyMainPanelView>()!;
        foreach (var filling in new[] { "First", "Second", "Third", "Fourth" })
        {
            game.Host.MainThread.Post(panel.PopulateRooms);
            var frames = Enumerable.Range(0, 90).Select(_ => TimeOf(() => world.Step())).ToList();
            Console.WriteLine($"{filling} filling, {panel.worldViews.Count} worlds and {panel.MatchViews.Count()} tiles: "
                + $"the longest frame takes {frames.Max():0.0} ms, the next longest {frames.OrderDescending().ElementAt(1):0.0} ms.");
        }
    }

    /// <summary>The server has fewer, so the last worlds get pages of the first.</summary>
    private static void AddTables()
    {
        var worlds = RummyModelManager.Instance.Worlds!.OfType<RummyWorld>().ToList();
        for (var next = 0; worlds.Sum(room => room.GetSingleMatches().Count) < Tables; next++)
            worlds[^(1 + next / 2)].AddPage(worlds[0].Pages[next % 2 * 2]);
    }

    private static double TimeOf(Action action)
    {
        var start = Stopwatch.GetTimestamp();
        action();
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }
}
