using System.Diagnostics;
using common;
using Engine;
using Gallery;
using LocalServer;
using rummy.controllers;
using rummy.views;

namespace Benchmarks;

/// <summary>At a table of each kind a monkey plays in short bursts, while the window is resized and minimised. After each of them table and server must agree again.</summary>
internal static class TableMonkeys
{
    private const int LongestBurst = 6;

    /// <summary>In seconds of game time: long enough for a deal.</summary>
    private const int LongestWait = 30;

    private static readonly (string Brand, TableOffer Table)[] tables =
        [("kavrels", TestTables.Kavrels), ("brisko", TestTables.Rummy51), ("tessora", TestTables.Tiles)];

    /// <param name="bursts">At each table.</param>
    public static void Print(int bursts, int seed)
    {
        foreach (var (brand, table) in tables)
        {
            var watch = Stopwatch.StartNew();
            using var world = new TestWorld(seed) { IsUnseen = true };
            var random = new Random(seed);
            var player = new MonkeyPlayer(world, SamplePlayer.Device, brand, random);
            var agreements = 0;
            for (var burst = 1; burst <= bursts; burst++)
            {
                if (!IsAtTable(player.Game))
                    Sit(player, table);
                player.Romp(random.Next(1, LongestBurst));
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

    private static bool IsAtTable(TestGame game) =>
        game.Do(() => BaseTableAnimationView.Instance != null && GameController.Instance.currentTable != null) && game.MatchOnServer() is { State: not MatchState.GameOver };

    private static void Sit(MonkeyPlayer player, TableOffer table)
    {
        player.ComeBack();
        var game = player.Game;
        var match = game.FetchTable(table);
        game.Do(() => LobbyController.Instance.ConnectToTable(match));
        player.World.RunUntil(() => IsAtTable(game), gameSeconds: 60);
    }

    /// <returns>Null as soon as both sides agree, and if the match ends meanwhile.</returns>
    private static string? FindDifference(TestGame game)
    {
        string? difference = null;
        for (var left = LongestWait; left > 0 && IsAtTable(game); left--)
        {
            if (game.Do(() => PopupManager.Instance.IsPopupShown))
                game.Host.PressKey(KeyCode.Escape);
            else if (game.MatchOnServer() is { State: MatchState.Play or MatchState.Pass } && (difference = game.DifferenceFromServer()) == null)
                return null;
            game.World.Run(1);
        }
        return IsAtTable(game) ? difference : null;
    }
}
