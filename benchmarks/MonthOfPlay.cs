using System.Diagnostics;
using cardGames.models;
using Gallery;

namespace Benchmarks;

/// <summary>A newcomer of each brand plays for thirty days by the pointer alone, tries everything that opens, and is restarted now and then.</summary>
internal static class MonthOfPlay
{
    private const int Days = 30;
    private const int MatchesPerDay = 4;

    /// <summary>What a player does is logged as an error too: he cancels late, or not at all.</summary>
    private static readonly string[] expected = ["somehow cancelling match making happened after cancelling period", "Google sign-in canceled"];

    public static void Print()
    {
        foreach (var brand in new[] { "kavrels", "brisko", "tessora" })
            Play(brand, Days, MatchesPerDay);
    }

    private static void Play(string brand, int days, int matchesPerDay)
    {
        using var world = new TestWorld(seed: 7);
        var random = new Random(7);
        var player = new Wanderer(world, "resident", brand, random);
        var watch = Stopwatch.StartNew();
        for (var day = 1; day <= days; day++)
        {
            var matches = player.Matches;
            while (player.Matches < matches + matchesPerDay || !player.IsInLobby)
            {
                player.Go();
                foreach (var error in player.Game.Host.TakeErrors().Where(error => !expected.Any(error.Text.Contains)))
                    Console.WriteLine($"Day {day}: {player}: {error.Text}");
            }
            Console.WriteLine($"{brand}, day {day}: {player.Matches} matches, {player.Presses.Count} different buttons, {watch.Elapsed.TotalSeconds:0} s, "
                + $"{GC.GetTotalMemory(forceFullCollection: true) >> 20} MB. {Difference(player)}");
            world.Skip(TimeSpan.FromHours(20));
            if (random.Next(3) == 0)
                player.Restart();
        }
    }

    private static string Difference(Wanderer player) => player.Game.Do(() =>
    {
        var user = ModelManager.Instance.GetUser()!;
        var kept = player.Game.World.Backend.Visit(user.GetID(), visit => (visit.Player.Coins, visit.Player.Level));
        return (user.GetCoins(), user.GetLevel()) == kept ? $"{kept}" : $"The client has {(user.GetCoins(), user.GetLevel())}, but the server has {kept}!";
    });
}
