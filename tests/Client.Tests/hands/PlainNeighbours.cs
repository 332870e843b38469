/*
 * Finds the best arrangement of neighbouring Contract melds by trying every combination, as the
 * reference for the ordered solver. Melds lists the stretches of the hand that form a run or a
 * set, Ways combines those that don't overlap, and Best takes the way with the lowest score. Melds
 * are known by their positions, since a hand from two decks can hold the same card twice.
 */
using cardGames.models;
using rummy.models;
using static Client.Tests.hands.PlainMelds;
using static rummy.rules.ContractRummyCalculator_OrderedHand;

namespace Client.Tests.hands;

/// <summary>The plain search among the Contract melds of neighbouring cards: it goes through all ways to put them side by side.</summary>
internal static class PlainNeighbours
{
    /// <summary>
    /// Sorted by start, with runs before sets at the same place. This order decides between ways
    /// that are otherwise equal.
    /// </summary>
    public static List<IndexedMeld> Melds(CardsList hand) =>
        [.. Melds(hand, Meld.MeldType.RUN).Concat(Melds(hand, Meld.MeldType.SET)).OrderBy(meld => meld.startIndex)];

    /// <summary>
    /// At equal deadwood fewer melds win: a run of six beats two runs of three. The empty way is
    /// among the candidates, so there is always a result.
    /// </summary>
    public static List<IndexedMeld> Best(CardsList hand, List<IndexedMeld> melds, bool isDiscarding) =>
        // MinBy keeps the first of several equally good ones.
        Ways(melds).MinBy(way => (Score(hand, way, isDiscarding), way.Count))!;

    private static IEnumerable<IndexedMeld> Melds(CardsList hand, Meld.MeldType type)
    {
        // The loop ends when only jokers remain, as a meld needs a real card.
        for (int start = 0, real; (real = hand.FindIndex(start, card => !card.IsJoker)) >= 0; start++)
        {
            for (int end = start + 1; end < hand.Count && (hand[end].IsJoker || Fits(start, real, end)); end++)
            {
                var cards = hand[start..(end + 1)];
                if (end >= real && cards.Count >= 3 && (type == Meld.MeldType.SET ? cards.Count <= 4 : IsRun(cards)))
                    yield return new(new Meld(cards, type), start, end);
            }
        }

        // An ace counts as 1 if it is the first real card and as high later, so AH2H3H and QHKHAH
        // fit, but KHAH2H doesn't.
        bool Fits(int start, int real, int next) => type == Meld.MeldType.RUN
            ? hand[next].Suit == hand[real].Suit && (int)hand[next].Rank == Rank(hand[real]) + next - real
            : hand[next].Rank == hand[real].Rank && !hand[start..next].Contains(hand[next]);
    }

    /// <summary>Its jokers stand for ranks that exist. One card with two jokers is a set.</summary>
    private static bool IsRun(List<Card> run)
    {
        int first = run.FindIndex(card => !card.IsJoker), last = run.FindLastIndex(card => !card.IsJoker);
        // Leading jokers need ranks below the first real card, trailing ones ranks up to the high
        // ace: KH*J may end a run, KH*J$J may not.
        return (run.Count > 3 || first < last) && Rank(run[first]) > first && Rank(run[last], aceLow: last == 0) <= last + 15 - run.Count;
    }

    /// <summary>
    /// For melds at 0-2, 1-3 and 3-5 this gives the first with the third, each one alone, and none.
    /// </summary>
    private static IEnumerable<List<IndexedMeld>> Ways(List<IndexedMeld> melds) =>
        melds.SelectMany(first => Ways(melds.FindAll(meld => meld.startIndex > first.endIndex)).Select(way => way.Prepend(first).ToList()))
            .Append([]);

    private static int Score(CardsList hand, List<IndexedMeld> way, bool isDiscarding)
    {
        var leftovers = new CardsList(hand.Where((_, i) => !way.Exists(meld => i >= meld.startIndex && i <= meld.endIndex)));
        return isDiscarding ? calculateDeadwoodIfDiscardHighest(leftovers) : calculateDeadwood(leftovers);
    }
}
