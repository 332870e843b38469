/*
 * Plays rounds over the wire at two endless Contract tables and prints how often the computer
 * wins, with no game client or drawing involved. For each table, Play builds a fresh world,
 * collects the message that ends each round, and sorts the results only when all rounds are done.
 */
using System.Diagnostics;
using Gallery;
using LocalServer;

namespace Benchmarks;

/// <summary>The computer plays a thousand Contract rounds on the wire against a player who lays what he can and throws at random.</summary>
internal static class ContractOpponentStrength
{
    private const int RoundsAtEachTable = 500;

    public static void Print()
    {
        Play("Classic", TestTables.ClassicEndless);
        Play("Rummy 51", TestTables.Rummy51Endless);
    }

    private static void Play(string name, TableOffer table)
    {
        using var world = new TestWorld(seed: 7);
        world.Backend.Get<Tables>().SecondsBetweenRounds = 1;
        var wire = new WirePlayer(world);
        var player = new PlainContractPlayer(wire, new(7));
        var watch = Stopwatch.StartNew();
        var ends = new List<SocketMessage>();
        wire.SitDown(table);
        while (ends.Count < RoundsAtEachTable)
        {
            ends.Add(player.PlayRound());
            // The next round may be played only after this message has come.
            wire.Await("C3");
        }
        var view = wire.View;
        // Rounds whose end has another text than "R" at index 1 are counted as a deck that ran
        // out.
        var decided = ends.FindAll(end => end.Text(1) == "R");
        // Picks the entry of the opposing seat: index 1 if the player sits at W, otherwise 0. A
        // number above zero there counts as the computer's win.
        var won = decided.FindAll(end => end.Inner(2).Inner(view.Seat == "W" ? 1 : 0).Int(1) > 0);
        Console.WriteLine($"{name}: {ends.Count} rounds in {watch.Elapsed.TotalSeconds:0} s, none stuck. The computer won {won.Count} ({won.Count(end => end.Int(3) == 1)} by a hunt) "
            + $"and lost {decided.Count - won.Count}; the deck ran out in {ends.Count - decided.Count}. Points: {view.OpponentScore:#,0} to {view.Score:#,0}.");
    }
}
