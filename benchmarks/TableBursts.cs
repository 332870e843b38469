/*
 * Gives each table in the list its own world and random numbers from the same seed, and leads one
 * MonkeyPlayer through the bursts there. A pass seats the player if needed, lets it romp, compares
 * through FindDifference, and then prints what the player itself has found. The world lives on
 * from burst to burst, so what one leaves behind meets the next.
 */
using System.Diagnostics;
using Gallery;
using LocalServer;
using rummy.controllers;
using static Benchmarks.PairedTables;

namespace Benchmarks;

/// <summary>At a table of each kind a monkey plays in short bursts, while the window is resized and minimised. After each of them table and server must agree again.</summary>
internal static class TableBursts
{
    private const int LongestBurst = 6;

    private static readonly (string Brand, TableOffer Table)[] tables =
        [("kavrels", TestTables.Kavrels), ("brisko", TestTables.Rummy51), ("tessora", TestTables.Tiles)];

    /// <param name="bursts">At each table.</param>
    public static void Print(int bursts, int seed)
    {
        foreach (var (brand, table) in tables)
        {
            var watch = Stopwatch.StartNew();
            using var world = new TestWorld(seed);
            var random = new Random(seed);
            var player = new MonkeyPlayer(world, SamplePlayer.Device, brand, random);
            var agreements = 0;
            for (var burst = 1; burst <= bursts; burst++)
            {
                // A burst can lead away from the table, so the seat is checked before each one and
                // not just once.
                if (!IsAtTable(player.Game))
                    Sit(player, table);
                // Next leaves out its upper bound, so Romp gets 1 to 5.
                player.Romp(random.Next(1, LongestBurst));
                // A burst that ends away from the table without a difference isn't counted as an
                // agreement, so there can be fewer agreements than bursts though nothing was
                // printed.
                if (FindDifference(player.Game) is { } difference)
                    Console.WriteLine($"{brand}, burst {burst}: {difference}");
                else if (IsAtTable(player.Game))
                    agreements++;
                foreach (var finding in player.TakeFindings())
                    Console.WriteLine($"{brand}, burst {burst}: {finding}");
            }
            Console.WriteLine($"{brand}: {bursts} bursts, {player.Gestures:#,0} gestures, {agreements} agreements, {watch.Elapsed.TotalSeconds:0} s.");
        }
    }

    private static void Sit(MonkeyPlayer player, TableOffer table)
    {
        player.ComeBack();
        var game = player.Game;
        var match = game.FetchTable(table);
        game.Do(() => LobbyController.Instance.ConnectToTable(match));
        player.World.RunUntil(() => IsAtTable(game), gameSeconds: 60);
    }
}
