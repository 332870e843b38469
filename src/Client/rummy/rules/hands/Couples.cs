using cardGames.models;

namespace rummy.rules;

public static partial class RummyHandToolsGin
{
    /// <summary>Puts cards that could still become a meld next to each other.</summary>
    internal static void SortCouples(List<Card> cards)
    {
        if (cards.Count <= 2)
            return;
        for (int i = 0; i < cards.Count - 1; i++)
        {
            if (SortTwoPairs(cards, i) || SortPair(cards, i))
                continue;
            if (IsSuitSplit(cards, i) && !BelongsToLaterRun(cards, i))
            {
                Swap(cards, i + 1);
                if (Gap(cards, i, i + 1) == 1)
                    i++;
            }
        }
    }

    /// <summary>Two pairs of the same suits: the card behind them draws its own suit to its side.</summary>
    private static bool SortTwoPairs(List<Card> cards, int i)
    {
        if (i + 4 >= cards.Count || !SameRank(cards, i, i + 1) || !SameRank(cards, i + 2, i + 3)
            || !SameSuit(cards, i, i + 2) || !SameSuit(cards, i + 1, i + 3))
            return false;
        if (SameSuit(cards, i + 4, i))
            Swap(cards, Gap(cards, i, i + 2) > Gap(cards, i + 2, i + 4) ? i + 2 : i);
        else if (SameSuit(cards, i + 4, i + 1))
            Swap(cards, Gap(cards, i + 1, i + 3) > Gap(cards, i + 3, i + 4) ? i : i + 2);
        else
            return false;
        return true;
    }

    private static bool SortPair(List<Card> cards, int i)
    {
        if (i + 2 >= cards.Count || !SameRank(cards, i, i + 1))
            return false;
        if (SameSuit(cards, i, i + 2))
        {
            if (i == 0 || !SameSuit(cards, i - 1, i) || Gap(cards, i - 1, i) > Gap(cards, i, i + 2))
                Swap(cards, i);
            return true;
        }
        if (i + 3 >= cards.Count || !SameRank(cards, i + 2, i + 3) || !SameSuit(cards, i, i + 3))
            return false;
        Swap(cards, i);
        Swap(cards, i + 2);
        return true;
    }

    /// <summary>A card of another suit, but the rank of the next one, parts two cards of one suit.</summary>
    private static bool IsSuitSplit(List<Card> cards, int i) => i + 2 < cards.Count
        && !SameSuit(cards, i, i + 1) && SameSuit(cards, i, i + 2) && SameRank(cards, i + 1, i + 2);

    private static bool BelongsToLaterRun(List<Card> cards, int i) => i + 3 < cards.Count
        && SameSuit(cards, i + 3, i + 2) && Gap(cards, i, i + 2) >= 2 && Gap(cards, i + 2, i + 3) == 1;

    private static bool SameRank(List<Card> cards, int a, int b) => cards[a].Rank == cards[b].Rank;

    private static bool SameSuit(List<Card> cards, int a, int b) => cards[a].Suit == cards[b].Suit;

    private static int Gap(List<Card> cards, int low, int high) => Runs.Rank(cards[high], aceLow: true) - Runs.Rank(cards[low], aceLow: true);

    private static void Swap(List<Card> cards, int i) => (cards[i], cards[i + 1]) = (cards[i + 1], cards[i]);
}
