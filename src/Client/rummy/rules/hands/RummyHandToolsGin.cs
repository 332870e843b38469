using cardGames.models;
using rummy.models;
using static rummy.controllers.GameController;

namespace rummy.rules;

/// <summary>Arranges Gin hands. Some of these operations reorder the list that they are given.</summary>
public static partial class RummyHandToolsGin
{
    private const int MAX_DEADWOOD_VALUE = 110;

    /// <summary>The best melds of a hand, whatever its order.</summary>
    /// <param name="hand">Is sorted by rank; with <paramref name="rearrangeHand"/> the melds come first.</param>
    /// <param name="isDiscarding">The hand holds a card too many, and the result names the one to discard.</param>
    public static GinHandState ArrangeOptimalHand(CardsList hand, bool isDiscarding, bool rearrangeHand = true)
    {
        var melds = OptimumMelds(hand, isDiscarding);
        if (rearrangeHand)
            hand.CopyCardsList([.. melds.SelectMany(meld => meld), .. CardsOutside(melds, hand)]);
        var leftovers = CardsOutside(melds, hand);
        SortCouples(leftovers);
        return new GinHandState(melds, [.. melds.Select(meld => hand.IndexOf(meld[0]))], leftovers, isDiscarding);
    }

    public static int GetCardValue(Card card) => RummyHandToolsContract.GetCardValueContract(card.Rank, AceRankMeldMode.AceLow);

    /// <summary>The last one among equally high cards; null without cards.</summary>
    public static Card? GetHighestValueCard(IReadOnlyList<Card> cards) => cards.Reverse().MaxBy(GetCardValue);

    internal static CardsList CardsOutside(List<Meld> melds, CardsList hand)
    {
        var cards = new CardsList(hand);
        foreach (var meld in melds)
            cards.RemoveSomeCards(meld);
        return cards;
    }

    private static List<Meld> OptimumMelds(CardsList hand, bool isDiscarding)
    {
        Runs.SortByRank(hand, aceLow: true);
        var kinds = new HandKinds(hand);
        var candidates = HandMelds.In(hand, kinds, GameType.Gin);
        var search = new LeastDeadwood(HandKinds.Lanes, [.. candidates.Select(meld => meld.Taken)], kinds.Values(hand, GetCardValue));
        return search.Of(kinds.All, isDiscarding) < MAX_DEADWOOD_VALUE
            ? [.. search.Melds(kinds.All, isDiscarding).Select(meld => candidates[meld].ToMeld())]
            : [];
    }
}
