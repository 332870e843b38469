using cardGames.models;
using Gallery;
using LocalServer;

namespace Benchmarks;

/// <summary>Prints how often simulated players beat the computer, in a low, a middle and a dear world.</summary>
internal static class OpponentStrength
{
    private const int KnockLimit = 10;
    private const long Coins = 1_000_000_000_000;

    private static readonly int[] worlds = [1, 3, 6];

    /// <param name="Play">Plays to the end of the round, or only for a while.</param>
    private sealed record Pairing(string Name, TableOffer Table, Action<WirePlayer, Random> Play);

    public static void Print(int matches, int seed)
    {
        foreach (var line in Pairings().AsParallel().AsOrdered().WithMergeOptions(ParallelMergeOptions.NotBuffered).Select(pairing => Play(pairing, matches, seed)))
            Console.WriteLine(line);
    }

    private static IEnumerable<Pairing> Pairings()
    {
        foreach (var world in worlds)
        {
            var gin = Find(world, "G", table => table.Target == 40);
            yield return new("Gin, a beginner", gin, (player, random) => PlayGin(player, random, isBeginner: true));
            yield return new("Gin, a simple player", gin, (player, random) => PlayGin(player, random, isBeginner: false));
            yield return new("Contract, a beginner", Find(world, "C", table => table is { Variant: "Z", Rounds: > 1 }), PlayContract);
            yield return new("Rummy 51, a beginner", Find(world, "C", table => table is { Variant: "K", Rounds: > 1 }), PlayContract);
            yield return new("Tiles, a beginner", Find(world, "T", table => table is { Variant: "Z", Rounds: > 1 }), PlayContract);
        }
    }

    private static TableOffer Find(int world, string game, Func<TableOffer, bool> fits) =>
        Rooms.Tables.First(table => table.World == world && table.Game == game && fits(table));

    private static string Play(Pairing pairing, int matches, int seed)
    {
        using var world = new TestWorld(seed);
        world.Backend.Get<Tables>().SecondsBetweenRounds = 1;
        var player = new WirePlayer(world);
        var random = new Random(seed);
        var won = 0;
        for (var match = 0; match < matches; match++)
        {
            world.Backend.Visit(player.Id, visit => (visit.Player.Level, visit.Player.Coins) = (pairing.Table.MinLevel, Coins));
            player.SitDown(pairing.Table);
            while (player.View.State != MatchState.GameOver)
                pairing.Play(player, random);
            won += player.View.Score > player.View.OpponentScore ? 1 : 0;
        }
        return $"World {pairing.Table.World}, {pairing.Name}: wins {100.0 * won / matches:0} % of {matches} matches.";
    }

    private static void PlayContract(WirePlayer player, Random random)
    {
        new PlainContractPlayer(player, random).PlayRound();
        if (player.View.State == MatchState.BetweenRounds)
            player.Await("C3");
    }

    /// <summary>Makes the next move, or waits for the other. He knocks as soon as he can; a beginner's every second throw is any loose card.</summary>
    private static void PlayGin(WirePlayer player, Random random, bool isBeginner)
    {
        var view = player.View;
        if (view is not { IsPlayersTurn: true, State: MatchState.Pass or MatchState.Play })
        {
            player.Await("C3", "C4", "C5");
            return;
        }
        var hand = new CardsList(view.Hand);
        if (!view.HasDrawn)
        {
            // After two passes the open card can't be taken.
            if (!Wants(new(view.Pile[^2..]), hand) || !Try("{2}"))
                Try(view.State == MatchState.Pass ? "{0}" : "{1}");
            return;
        }
        var best = GinHands.Solve(hand, isDiscarding: true);
        var discard = best.DiscardCard ?? best.Melds[0][0];
        if (best.Deadwood <= KnockLimit)
            Try(new GinKnock(best.Melds, [.. best.Leftovers.Where(card => card != discard)], discard).ToMoves().ToString()[1..^1]);
        else
            Try($"{{3,{(isBeginner && random.Next(2) == 0 ? best.Leftovers[random.Next(best.Leftovers.Count)] : discard)}}}");

        bool Try(string move)
        {
            player.Play(move);
            return player.Await("C4").Int(1) == 0;
        }
    }

    private static bool Wants(Card open, CardsList hand)
    {
        var with = GinHands.Solve([.. hand, open], isDiscarding: true);
        return !with.Leftovers.Contains(open) && with.Deadwood < GinHands.Solve(hand).Deadwood;
    }
}
