using cardGames.models;
using LocalServer;
using rummy.rules;

namespace Gallery;

/// <summary>Plays Contract on the wire as a beginner would: he always draws from the deck, lays down what he can, and throws any card but a joker.</summary>
public sealed class PlainContractPlayer(WirePlayer player, Random random)
{
    private const int ContractNotMet = 7;

    /// <summary>Plays from the deal, which has come, to the end of the round, and returns the message that ends it.</summary>
    /// <param name="watch">Sees every move of the opponent.</param>
    public SocketMessage PlayRound(Action<SocketMessage>? watch = null)
    {
        while (player.View is { State: MatchState.Play } view)
        {
            if (view.IsPlayersTurn)
                PlayTurn();
            else
            {
                var move = player.Await("C4");
                watch?.Invoke(move);
            }
        }
        return player.Await("C5");
    }

    private void PlayTurn()
    {
        Try("{1}");
        foreach (var meld in OptimalMeldsCalculator.getOptimumMelds(new(player.View.Hand), isBeforeDiscard: true).myOptimumMelds)
            Try($"{{4,{meld}}}");
        var hasLaidOff = true;
        while (hasLaidOff)
            hasLaidOff = LayOffs(player.View).Any(move => Try(move) == 0);
        if (Discard() != ContractNotMet)
            return;
        Try("{14}");
        Discard();
    }

    private static IEnumerable<string> LayOffs(MatchView view) =>
        from card in new CardsList(view.Hand)
        from meld in view.Melds
        from end in new[] { (Side: 0, Cards: card + meld.Cards), (Side: 1, Cards: meld.Cards + card) }
        where ContractRummyCalculator_OrderedHand.isMeldValid(new CardsList(end.Cards))
        select $"{{5,{card},{meld.Id},{end.Side}}}";

    private int Discard()
    {
        var hand = new CardsList(player.View.Hand);
        hand.Shuffle(random);
        return Try($"{{3,{hand.MinBy(card => card.IsJoker)}}}");
    }

    /// <summary>Returns the status of the answer.</summary>
    private int Try(string move)
    {
        player.Play(move);
        return player.Await("C4").Int(1);
    }
}
