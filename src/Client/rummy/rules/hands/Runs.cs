using cardGames.models;

namespace rummy.rules;

/// <summary>Builds runs from cards sorted by suit and rank.</summary>
internal static class Runs
{
    public const int King = (int)Card.RankType.King;
    public const int Ace = (int)Card.RankType.Ace;

    public static int Rank(Card card, bool aceLow) => aceLow && card.Rank == Card.RankType.Ace ? 1 : (int)card.Rank;

    public static bool Follows(Card low, Card high, bool aceLow) => low.Suit == high.Suit && Rank(low, aceLow) + 1 == Rank(high, aceLow);

    public static int CompareBySuit(Card a, Card b, bool aceLow) =>
        a.Suit != b.Suit ? a.Suit.CompareTo(b.Suit) : Rank(a, aceLow).CompareTo(Rank(b, aceLow));

    public static void SortBySuit(List<Card> cards, bool aceLow) => cards.Sort((a, b) => CompareBySuit(a, b, aceLow));

    public static void SortByRank(List<Card> cards, bool aceLow) =>
        cards.Sort((a, b) => a.Rank != b.Rank ? Rank(a, aceLow).CompareTo(Rank(b, aceLow)) : a.Suit.CompareTo(b.Suit));

    /// <summary>
    /// The run that begins with a card and goes on as far as these jokers can fill its gaps. Jokers without a gap lengthen it.
    /// </summary>
    /// <param name="lastRank">No joker stands for a higher rank.</param>
    public static Card[] From(List<Card> cards, int start, ReadOnlySpan<Card> jokers, bool aceLow, int lastRank)
    {
        var run = new List<Card>(8) { cards[start] };
        int first = Rank(cards[start], aceLow), last = first, used = 0;
        for (int next = start + 1; next < cards.Count;)
        {
            if (cards[next].Suit == cards[start].Suit && Rank(cards[next], aceLow) == last + 1)
            {
                run.Add(cards[next++]);
                last++;
            }
            else if (used < jokers.Length)
                AddJoker(jokers[used++]);
            else
                break;
        }
        while (used < jokers.Length)
            AddJoker(jokers[used++]);
        return [.. run];

        void AddJoker(Card joker)
        {
            bool atTheTop = last == lastRank || (last == (aceLow ? King : Ace) && !run[^1].IsJoker);
            if (!atTheTop)
            {
                run.Add(joker);
                last++;
            }
            else if (first > 1)
            {
                run.Insert(0, joker);
                first--;
            }
        }
    }
}
