using cardGames.models;
using rummy.models;
using static rummy.controllers.GameController;

namespace rummy.rules;

/// <summary>
/// Finds the best way to meld a Contract or tile hand as the player holds it: only neighbouring cards form melds. The melds on
/// the table can help, by lay-offs and joker switches.
/// </summary>
public static partial class ContractRummyCalculator_OrderedHand
{
    /// <summary>The best combination: the least deadwood, then the fewest melds.</summary>
    /// <param name="isDiscarding">The highest card left over will be thrown and doesn't count.</param>
    public static IndexedCombo detectOrderedMeldsAddsSwitches(CardsList orderedHand, IReadOnlyList<Meld>? meldsOnTable, bool isDiscarding)
    {
        var melds = getAllMeldsOrderedHand(orderedHand);
        var switches = getAllSwitchesOrderedHand(orderedHand, meldsOnTable);
        var adds = getAllAddsOrderedHand(orderedHand, meldsOnTable);
        List<IPiece> pieces = [.. melds, .. switches, .. adds];
        var chosen = BestPieces(orderedHand, pieces, isDiscarding);
        var used = chosen.SelectMany(piece => piece.Places).ToHashSet();
        return new IndexedCombo(orderedHand, [.. chosen.OfType<IndexedMeld>()], [.. chosen.OfType<IndexedAdd>()],
            [.. chosen.OfType<IndexedSwitch>()], [.. orderedHand.Where((_, i) => !used.Contains(i))]);
    }

    /// <summary>An ace counts 11 here and a joker 25.</summary>
    public static int getCardDeadwood(Card card) =>
        card.IsJoker ? 25 : RummyHandToolsContract.GetCardValueContract(card.Rank, AceRankMeldMode.AceHigh);

    public static int calculateDeadwood(IEnumerable<Card> cards) => cards.Sum(getCardDeadwood);

    public static int calculateDeadwoodIfDiscardHighest(IReadOnlyCollection<Card> cardsNotInMelds) =>
        calculateDeadwood(cardsNotInMelds) - cardsNotInMelds.Select(getCardDeadwood).DefaultIfEmpty().Max();

    /// <summary>The card to discard: the last one among equally high ones. Null without cards.</summary>
    /// <param name="allowChoosingJoker">If not, a joker is chosen only where there is nothing else.</param>
    public static Card? getHighestDeadwoodCard(IReadOnlyCollection<Card> cards, bool allowChoosingJoker)
    {
        bool anyCard = allowChoosingJoker || cards.All(card => card.IsJoker);
        return cards.Where(card => anyCard || !card.IsJoker).Reverse().MaxBy(getCardDeadwood);
    }

    private static List<IPiece> BestPieces(CardsList hand, List<IPiece> pieces, bool isDiscarding)
    {
        // A meld counts for a small part of a point, so that fewer melds are better.
        const int point = 32;
        var lanes = new Lanes(2);
        int[] values = new int[lanes.Count];
        for (int i = 0; i < hand.Count; i++)
            values[i] = point * getCardDeadwood(hand[i]);
        int[] costs = [.. pieces.Select(piece => piece is IndexedMeld ? 1 : 0)];

        var contested = pieces.SelectMany(piece => piece.Claims).GroupBy(claim => claim)
            .Where(claim => claim.Count() > 1).Select(claim => claim.Key).ToList();
        UInt128[] taken = [.. pieces.Select(piece => Sum(piece.Places.Concat(piece.Claims.Where(contested.Contains).Select(LaneOf))))];
        var all = Sum(Enumerable.Range(0, hand.Count).Concat(contested.Select(LaneOf)));
        var least = new LeastDeadwood(lanes, taken, values, costs) { MayMeldAll = true };
        return least.Melds(all, isDiscarding).ConvertAll(piece => pieces[piece]);

        // Behind the cards. Should the lanes run out, the last claims exclude each other.
        int LaneOf((int, string) claim) => Math.Min(hand.Count + contested.IndexOf(claim), lanes.Count - 1);

        UInt128 Sum(IEnumerable<int> used) => used.Distinct().Aggregate(UInt128.Zero, (sum, lane) => sum + lanes.One(lane));
    }
}
