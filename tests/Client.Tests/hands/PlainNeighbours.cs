using cardGames.models;
using static rummy.rules.ContractRummyCalculator_OrderedHand;

namespace Client.Tests.hands;

/// <summary>The plain search among the melds of neighbouring cards: it goes through all ways to put them side by side.</summary>
internal static class PlainNeighbours
{
    public static List<IndexedMeld> Best(CardsList hand, List<IndexedMeld> melds, bool isDiscarding) =>
        // MinBy keeps the first of several equally good ones.
        Ways(melds).MinBy(way => (Score(hand, way, isDiscarding), way.Count))!;

    private static IEnumerable<List<IndexedMeld>> Ways(List<IndexedMeld> melds) =>
        melds.SelectMany(first => Ways(melds.FindAll(meld => meld.startIndex > first.endIndex)).Select(way => way.Prepend(first).ToList()))
            .Append([]);

    private static int Score(CardsList hand, List<IndexedMeld> way, bool isDiscarding)
    {
        var leftovers = new CardsList(hand.Where((_, i) => !way.Exists(meld => i >= meld.startIndex && i <= meld.endIndex)));
        return isDiscarding ? calculateDeadwoodIfDiscardHighest(leftovers) : calculateDeadwood(leftovers);
    }
}
