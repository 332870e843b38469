/*
 * Matches a hand with the melds on the table and lists what it could do there: swap a card for a
 * joker, or lay off one or two cards. The two public methods walk the table, let a helper for sets
 * or for runs work out which cards fit, and turn each matching place in the hand into a record.
 * The results are alternatives that may compete for the same card or the same end of a meld;
 * detectOrderedMeldsAddsSwitches chooses among them.
 */
using cardGames.models;
using rummy.models;

namespace rummy.rules;

public static partial class ContractRummyCalculator_OrderedHand
{
    /// <summary>All cards of the hand that can take the place of a joker on the table.</summary>
    public static List<IndexedSwitch> getAllSwitchesOrderedHand(CardsList hand, IReadOnlyList<Meld>? meldsOnTable)
    {
        var switches = new List<IndexedSwitch>();
        // Without a table the count is null, the comparison is false and the list stays empty.
        for (int i = 0; i < meldsOnTable?.Count; i++)
        {
            var meld = meldsOnTable[i];
            foreach (var (card, joker) in meld.Type == Meld.MeldType.SET ? ReplaceableInSet(meld) : ReplaceableInRun(meld))
                switches.AddRange(Places(hand, card).Select(place => new IndexedSwitch(place, i, meld.ID, hand[place], joker)));
        }
        return switches;
    }

    /// <summary>All ways to lay one or two cards of the hand off on a meld on the table.</summary>
    public static List<IndexedAdd> getAllAddsOrderedHand(CardsList hand, IReadOnlyList<Meld>? meldsOnTable)
    {
        var adds = new List<IndexedAdd>();
        for (int i = 0; i < meldsOnTable?.Count; i++)
        {
            var meld = meldsOnTable[i];
            foreach (var (first, second, isRight) in isSet(meld) ? AddsToSet(hand, meld) : AddsToRun(hand, meld))
            {
                // A joker's partner gives the start, whichever of them lies next to the meld:
                // joker at place 2, card at 5 gives start 5, end 2, while cardsToAdd keeps the
                // order joker, card.
                var (start, end) = hand[first].IsJoker && !hand[second].IsJoker ? (second, first) : (first, second);
                adds.Add(new(start, end, isRight, i, meld.ID, first == second ? [hand[first]] : [hand[first], hand[second]]));
            }
        }
        return adds;
    }

    private static IEnumerable<(Card, int)> ReplaceableInRun(Meld run) =>
        from joker in Enumerable.Range(0, run.Count)
        where run[joker].IsJoker
        let card = MeldRules.getCardReplacedByJoker(run, joker)
        where card is not null
        select (card, joker);

    /// <summary>
    /// Only the first joker is offered, once for each suit that the set lacks.
    /// </summary>
    private static IEnumerable<(Card, int)> ReplaceableInSet(Meld set) =>
        set.FindIndex(card => card.IsJoker) is var joker and >= 0 ? MissingInSet(set).Select(card => (card, joker)) : [];

    /// <summary>
    /// The rank comes from a real card, since a joker may stand first.
    /// </summary>
    private static IEnumerable<Card> MissingInSet(Meld set) =>
        from suit in new[] { Card.SuitType.Clubs, Card.SuitType.Diamonds, Card.SuitType.Hearts, Card.SuitType.Spades }
        where set.CountSuit(suit) == 0
        select new Card(suit, set[MeldRules.FirstReal(set)].Rank);

    private static IEnumerable<(int First, int Second, bool IsRight)> AddsToSet(CardsList hand, Meld set)
    {
        // A set of four has no room, even if a joker hides a missing suit.
        var missing = set.Count < Meld.MAX_SET_SIZE ? MissingInSet(set).ToList() : [];
        return from place in Enumerable.Range(0, hand.Count) where missing.Contains(hand[place]) select (place, place, true);
    }

    /// <summary>One card at either end, then two, then a joker with the card behind it, then two jokers.</summary>
    private static IEnumerable<(int First, int Second, bool IsRight)> AddsToRun(CardsList hand, Meld run)
    {
        var jokers = Enumerable.Range(0, hand.Count).Where(place => hand[place].IsJoker).ToList();
        var ends = new[] { true, false }.Select(isRight =>
            (isRight, next: Places(hand, Beyond(run, isRight, 1)), behind: Places(hand, Beyond(run, isRight, 2)))).ToList();
        var one = from end in ends from place in end.next select (place, place, end.isRight);
        var two = from end in ends from first in end.next from second in end.behind select (first, second, end.isRight);
        // The joker fills the gap: on 5 6 7 it stands for the 8 and the card is the 9.
        var withJoker = from end in ends from second in end.behind from first in jokers select (first, second, end.isRight);
        // Two jokers fit either end alike, so only the first end with room for both is used, the
        // right one before the left.
        var onlyJokers = from end in ends.Where(end => Beyond(run, end.isRight, 2) is not null).Take(1)
                         from first in jokers
                         from second in jokers
                         where first < second
                         select (first, second, end.isRight);
        return one.Concat(two).Concat(withJoker).Concat(onlyJokers);
    }

    /// <summary>The card so many places beyond an end of a run. Beyond an ace is nothing.</summary>
    private static Card? Beyond(Meld run, bool isRight, int places)
    {
        int real = isRight ? run.FindLastIndex(card => !card.IsJoker) : MeldRules.FirstReal(run);
        if (run[real].Rank == Card.RankType.Ace)
            return null;
        // Counts from the real card nearest the end, past the jokers outside it: for 5, 6, joker,
        // one place to the right is 1 + 1 = 2 ranks above the 6, the 8.
        return MeldRules.getXRanksAway(run[real], isRight ? run.Count - 1 - real + places : -(real + places));
    }

    private static List<int> Places(CardsList hand, Card? card) =>
        [.. Enumerable.Range(0, hand.Count).Where(place => hand[place] == card)];
}
