using System.Diagnostics;
using cardGames.models;
using Engine;
using Gallery;
using Gallery.quests;
using LocalServer;
using sideGames;

namespace Benchmarks;

/// <summary>
/// Wanderers go from one feature to the next, and win their matches soon, so that missions, quests and events move on. About half of them are newcomers, who rise by
/// a level with each match. Prints the figures that aren't the server's, popups that nobody could read, and what else they find.
/// </summary>
internal static class FigureWalks
{
    private const int Workers = 2;

    /// <summary>In seconds of game time, on average.</summary>
    private const double BetweenPlaces = 2;
    private const double BeforeVictory = 30;

    private static readonly string[] brands = ["kavrels", "brisko", "tessora"];
    private static readonly string[] buttons = ["Album", "MiniGame", "Missions", "Quests", "Event", "Contests", "Challenge"];

    private static readonly TimeSpan timeOfPlay = TimeSpan.FromMinutes(45);

    public static void Print(int walks, int seed) =>
        Enumerable.Range(seed, walks).AsParallel().WithDegreeOfParallelism(Workers).ForAll(walk => Go(brands[walk % brands.Length], walk));

    private static void Go(string brand, int seed)
    {
        var watch = Stopwatch.StartNew();
        var random = new Random(seed);
        using var world = new TestWorld(seed);
        var isNewcomer = random.Next(2) == 0;
        // Otherwise there is a quest in its place.
        world.Backend.Get<Topicals>().BeginsAtOnce = random.Next(2) == 0;
        var player = new Wanderer(world, isNewcomer ? "newcomer" : SamplePlayer.Device, brand, random);
        for (var end = world.Now + timeOfPlay; world.Now < end;)
        {
            player.Go();
            if (player.IsInLobby && player.Game.FindMachine() == null && random.NextDouble() < WatchedPlayer.Step / BetweenPlaces)
                OpenSomething(player.Game, random);
            else if (random.NextDouble() < WatchedPlayer.Step / BeforeVictory && player.Game.Do(ModelManager.IsUserIDSet) && player.Game.MatchOnServer() is { State: MatchState.Play })
                Win(player.Game, isNewcomer);
            foreach (var finding in player.TakeFindings())
                Console.WriteLine($"{brand}, seed {seed}: {finding}");
        }
        Console.WriteLine($"{brand}, seed {seed}: {player.Matches} matches, {player.Presses.Values.Sum()} presses, {player.Agreements} agreements, {watch.Elapsed.TotalSeconds:0} s.");
    }

    private static void OpenSomething(TestGame game, Random random)
    {
        var place = random.Next(buttons.Length + 2);
        if (place >= buttons.Length)
            game.StartMachine(place == buttons.Length ? SideGames.Slot3 : SideGames.Slot5);
        else if (game.Host.FindButton(buttons[place]) is { } button)
            game.Host.Click(button.Node);
    }

    private static void Win(TestGame game, bool rises) => game.Do(() =>
    {
        if (rises)
            game.World.Backend.Get<Rewards>().AlmostLevelUp(ModelManager.Instance.GetUser()!.GetID());
        SampleQuests.Win(game);
    });
}
