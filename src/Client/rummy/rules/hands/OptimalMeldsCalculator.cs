using cardGames.models;
using rummy.models;
using static rummy.controllers.GameController;

namespace rummy.rules;

/// <summary>Finds the best melds of a Contract hand, whatever its order.</summary>
public static class OptimalMeldsCalculator
{
    /// <summary>Deadwood of this much or more isn't worth an arrangement.</summary>
    private const int MAX_DEADWOOD_VALUE = 130;

    public sealed record OptimumMelds(List<Meld> myOptimumMelds, int myDeadwood);

    /// <summary>
    /// The melds that leave the least deadwood. But melds that let the player go out win, whatever the last card is worth:
    /// one card left before the discard, none after it.
    /// </summary>
    /// <param name="hand">Isn't changed.</param>
    public static OptimumMelds getOptimumMelds(CardsList hand, bool isBeforeDiscard)
    {
        var sorted = new CardsList(hand);
        Runs.SortByRank(sorted, aceLow: true);
        var kinds = new HandKinds(sorted);
        var candidates = HandMelds.In(hand, kinds, GameType.Contract);
        UInt128[] taken = [.. candidates.Select(meld => HandKinds.PoolJokers(meld.Taken))];
        var all = HandKinds.PoolJokers(kinds.All);
        var least = new LeastDeadwood(HandKinds.Lanes, taken, kinds.Values(hand, CardValue));
        var goingOut = new GoingOutSearch(taken, [.. candidates.Select(meld => meld.Length)], least, isBeforeDiscard);
        var chosen = goingOut.CanGoOut(all) ? goingOut.Melds(all, hand.Count) : least.Melds(all, discarding: false);
        var melds = chosen.ConvertAll(meld => candidates[meld].ToMeld());
        ShareJokers(melds, hand);
        int deadwood = RummyHandToolsGin.CardsOutside(melds, hand).Sum(CardValue);
        return deadwood < MAX_DEADWOOD_VALUE ? new(melds, deadwood) : new([], MAX_DEADWOOD_VALUE);
    }

    /// <summary>Melds are listed with the hand's first jokers: where two hold the same one, the later gets another.</summary>
    private static void ShareJokers(List<Meld> melds, CardsList hand)
    {
        var free = hand.FindAll(card => card.IsJoker);
        foreach (var meld in melds)
        {
            for (int i = 0; i < meld.Count; i++)
            {
                if (!meld[i].IsJoker)
                    continue;
                int joker = Math.Max(free.IndexOf(meld[i]), 0);
                meld[i] = free[joker];
                free.RemoveAt(joker);
            }
        }
    }

    private static int CardValue(Card card) => RummyHandToolsContract.GetCardValueContract(card.Rank, AceRankMeldMode.AceHigh);

    /// <summary>What cards left over cost in Gin: an ace 1, a joker 15.</summary>
    public static int calcDeadwood(IEnumerable<Card> cards) => cards.Sum(RummyHandToolsGin.GetCardValue);
}
