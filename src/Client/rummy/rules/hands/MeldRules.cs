using cardGames.models;
using rummy.models;

namespace rummy.rules;

/// <summary>What is a meld. The order of the cards counts for runs.</summary>
public static class MeldRules
{
    /// <summary>Three or four cards of one rank in different suits, at least one of them real.</summary>
    public static bool isSet(IReadOnlyList<Card> cards)
    {
        if (cards.Count is < Meld.MIN_MATCHED_SIZE or > Meld.MAX_SET_SIZE || FirstReal(cards) < 0)
            return false;
        var rank = cards[FirstReal(cards)].Rank;
        int suits = 0;
        foreach (var card in cards)
        {
            int suit = 1 << (int)card.Suit;
            if (!card.IsJoker && (card.Rank != rank || (suits & suit) != 0))
                return false;
            suits |= suit;
        }
        return true;
    }

    /// <summary>Ranks in a row, upwards, in one suit. The ace stands first or last, in Gin only first. Three cards need two real ones.</summary>
    public static bool isRun(IReadOnlyList<Card> cards, bool aceHigh = true)
    {
        int first = FirstReal(cards);
        if (cards.Count < Meld.MIN_MATCHED_SIZE || first < 0 || (cards.Count == 3 && cards.Count(card => card.IsJoker) == 2))
            return false;
        for (int i = 0; i < cards.Count; i++)
        {
            var expected = RankAway(cards[first].Rank, i - first);
            if (expected == null || (!cards[i].IsJoker && (cards[i].Rank != expected || cards[i].Suit != cards[first].Suit)))
                return false;
            if (expected == Card.RankType.Ace && i != 0 && !(aceHigh && i == cards.Count - 1))
                return false;
        }
        return true;
    }

    /// <summary>The card of the same suit so many ranks higher. The ace stands at both ends, and beyond it is nothing.</summary>
    public static Card? getXRanksAway(Card card, int x) => RankAway(card.Rank, x) is { } rank ? new Card(card.Suit, rank) : null;

    /// <summary>The card for which a joker in a run stands; null if there is none.</summary>
    public static Card? getCardReplacedByJoker(IReadOnlyList<Card> run, int jokerIndex) =>
        FirstReal(run) is var first and >= 0 ? getXRanksAway(run[first], jokerIndex - first) : null;

    private static Card.RankType? RankAway(Card.RankType from, int x)
    {
        int rank = (from == Card.RankType.Ace ? 1 : (int)from) + x;
        if (rank is < 1 or > Runs.Ace)
            rank = (int)from + x;
        return rank switch
        {
            1 => Card.RankType.Ace,
            >= 2 and <= Runs.Ace => (Card.RankType)rank,
            _ => null,
        };
    }

    public static int FirstReal(IReadOnlyList<Card> cards)
    {
        for (int i = 0; i < cards.Count; i++)
        {
            if (!cards[i].IsJoker)
                return i;
        }
        return -1;
    }
}
