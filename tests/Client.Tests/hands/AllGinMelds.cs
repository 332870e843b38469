/*
 * Finds the least deadwood by trying every way to split a hand, as a plain reference for faster
 * code. Sets of cards are bit masks, where bit i stands for the card at place i. The constructor
 * lists the melds once, then Least works through the masks and remembers each result.
 */
using System.Numerics;
using cardGames.models;
using rummy.rules;

namespace Client.Tests.hands;

/// <summary>The least deadwood of a Gin hand, from every group of its cards that is a meld in some order.</summary>
internal sealed class AllGinMelds
{
    /// <summary>
    /// Far more than the cards of a hand can add up to, so a split that leaves the discard unused
    /// never wins.
    /// </summary>
    private const int Impossible = 1000;

    private readonly CardsList hand;
    private readonly List<int>[] meldsFrom;
    private readonly int[,] known;

    private AllGinMelds(CardsList hand)
    {
        this.hand = hand;
        meldsFrom = [.. hand.Select(_ => new List<int>())];
        known = new int[1 << hand.Count, 2];
        for (int cards = 1; cards < 1 << hand.Count; cards++)
        {
            // Five cards are enough, as a longer run splits into shorter ones: 6 is 3 + 3. Each
            // meld is filed under its lowest card only, so Least meets it once.
            if (BitOperations.PopCount((uint)cards) is >= 3 and <= 5 && IsMeld([.. hand.Where((_, i) => (cards >> i & 1) != 0)]))
                meldsFrom[BitOperations.TrailingZeroCount(cards)].Add(cards);
        }
    }

    public static int LeastDeadwood(CardsList hand, bool isDiscarding) =>
        new AllGinMelds(hand).Least((1 << hand.Count) - 1, isDiscarding ? 1 : 0);

    /// <summary>
    /// The lowest card left is either deadwood, the discard or part of a meld, and the best of
    /// these is kept.
    /// </summary>
    private int Least(int cards, int discards)
    {
        if (cards == 0)
            return discards * Impossible;
        // One is added, so that 0 means unknown.
        if (known[cards, discards] > 0)
            return known[cards, discards] - 1;
        int first = BitOperations.TrailingZeroCount(cards), rest = cards & ~(1 << first);
        int least = RummyHandToolsGin.GetCardValue(hand[first]) + Least(rest, discards);
        if (discards > 0)
            least = Math.Min(least, Least(rest, 0));
        foreach (int meld in meldsFrom[first])
        {
            if ((cards & meld) == meld)
                least = Math.Min(least, Least(cards & ~meld, discards));
        }
        known[cards, discards] = least + 1;
        return least;
    }

    private static bool IsMeld(List<Card> cards)
    {
        if (MeldRules.isSet(cards))
            return true;
        var real = cards.FindAll(card => !card.IsJoker);
        var ranks = real.ConvertAll(card => card.Rank == Card.RankType.Ace ? 1 : (int)card.Rank);
        // Jokers may fill gaps or extend the ends, so only the span counts: 5, 7 and a joker span
        // 2, less than 3 cards. The ace is low only.
        return ranks.Count > 0 && real.TrueForAll(card => card.Suit == real[0].Suit)
            && ranks.Distinct().Count() == ranks.Count && ranks.Max() - ranks.Min() < cards.Count;
    }
}
