using cardGames.models;
using LocalServer;
using rummy.models;
using rummy.rules;

namespace Gallery;

/// <summary>
/// Plays Contract on the wire as a beginner would: he picks up a card only for a meld, lays down what he can, and thinks only before every second throw.
/// </summary>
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
        Try(MakesAMeld(player.View) ? "{2}" : "{1}");
        foreach (var meld in MeldsIn(new(player.View.Hand)))
            Try($"{{4,{meld}}}");
        var hasLaidOff = true;
        while (hasLaidOff)
            hasLaidOff = LayOffs(player.View).Any(move => Try(move) == 0);
        if (Discard() != ContractNotMet)
            return;
        Try("{14}");
        Discard();
    }

    private static List<Meld> MeldsIn(CardsList hand) => OptimalMeldsCalculator.getOptimumMelds(hand, isBeforeDiscard: true).myOptimumMelds;

    private static bool MakesAMeld(MatchView view) =>
        view.Pile != "" && new Card(view.Pile[^2..]) is var open && MeldsIn([.. new CardsList(view.Hand), open]).Exists(meld => meld.Contains(open));

    private static IEnumerable<string> LayOffs(MatchView view) =>
        from card in new CardsList(view.Hand)
        from meld in view.Melds
        from end in new[] { (Side: 0, Cards: card + meld.Cards), (Side: 1, Cards: meld.Cards + card) }
        where ContractRummyCalculator_OrderedHand.isMeldValid(new CardsList(end.Cards))
        select $"{{5,{card},{meld.Id},{end.Side}}}";

    private static bool AreNear(Card a, Card b) => a != b && (a.Rank == b.Rank || (a.Suit == b.Suit && Math.Abs(a.Rank - b.Rank) <= 2));

    private int Discard()
    {
        var hand = new CardsList(player.View.Hand);
        var melds = MeldsIn(hand);
        hand.Shuffle(random);
        var thinks = random.Next(2) == 0;
        var worst = hand.MinBy(card => (card.IsJoker, melds.Exists(meld => meld.Contains(card)), thinks && hand.Exists(other => AreNear(card, other))));
        return Try($"{{3,{worst}}}");
    }

    /// <summary>Returns the status of the answer.</summary>
    private int Try(string move)
    {
        player.Play(move);
        return player.Await("C4").Int(1);
    }
}
