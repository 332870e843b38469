using cardGames.models;
using rummy.rules;

namespace LocalServer;

/// <summary>Chooses the card that a hand misses least.</summary>
internal static class ContractDiscards
{
    // What a card is worth keeping for, against the points that it costs if the other player goes out.
    private const int WorthOfAnOut = 6;
    private const int WorthOfFittingTheTable = 100;
    private const int WorthInAMeld = 200;
    private const int WorthOfAJoker = 400;

    /// <summary>With fewer cards a pair is of no use: its meld would leave nothing to discard.</summary>
    private const int FewestCardsForPairs = 4;

    private const int CopiesOfACard = 2;

    /// <param name="turn">It must allow a discard.</param>
    /// <param name="seen">The cards outside the hand and the melds that can't be drawn any more.</param>
    public static Card Choose(ContractTurn turn, CardsList seen)
    {
        var loose = ContractPlan.LooseIn(turn.Hand);
        CardsList gone = [.. seen, .. turn.Hand, .. turn.Melds.SelectMany(meld => meld.Cards)];
        return turn.Hand.Where(card => turn.JudgeDiscard(card) == MoveStatus.Ok).MinBy(card => Worth(card) - ContractRummyCalculator_OrderedHand.getCardDeadwood(card))!;

        int Worth(Card card)
        {
            if (card.IsJoker)
                return WorthOfAJoker;
            if (!loose.Contains(card))
                return WorthInAMeld;
            if (turn.Melds.Any(meld => meld.Takes(card)))
                return WorthOfFittingTheTable;
            var isSpareTwin = loose.Count(card.Equals) > 1;
            if (isSpareTwin || turn.Hand.Count < FewestCardsForPairs)
                return 0;
            return WorthOfAnOut * Completing(card, loose).Sum(wanted => Math.Max(0, CopiesOfACard - gone.Count(wanted.Equals)));
        }
    }

    /// <summary>Returns the cards that would make a meld with this card and another loose one.</summary>
    private static IEnumerable<Card> Completing(Card card, CardsList loose) =>
        (from partner in loose
         where !partner.IsJoker && partner != card && (partner.Rank == card.Rank || partner.Suit == card.Suit)
         from wanted in CardPacks.Plain
         where (wanted.Rank == card.Rank || wanted.Suit == card.Suit) && MakeAMeld([card, partner, wanted])
         select wanted).Distinct();

    /// <summary>Sorted by rank the ace comes last; it may also stand first.</summary>
    private static bool MakeAMeld(CardsList three)
    {
        three.Sort((a, b) => a.Rank.CompareTo(b.Rank));
        return TableMeld.IsMeld(three) || TableMeld.IsMeld([three[2], three[0], three[1]]);
    }
}
