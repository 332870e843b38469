/*
 * Solves a Gin hand as the player holds it, so only cards lying side by side can form a meld.
 * Stretches of three or more cards that pass a meld test become numbered candidates, and
 * LeastDeadwood picks among them, the lowest number deciding ties. Sorting for the knock starts
 * from that solution and rewrites the caller's hand, while solving alone leaves it unchanged.
 */
using cardGames.models;
using rummy.models;

namespace rummy.rules;

public static partial class RummyHandToolsGin
{
    /// <summary>The best melds of neighbouring cards in the player's own order. Runs may read downwards.</summary>
    public static GinHandState GetOptimalMeldsInOrderedHand(CardsList orderedHand, bool isDiscarding)
    {
        Card[] hand = [.. orderedHand];
        // Each place gets its own lane, so equal cards stay distinct. Two bits hold a count of one
        // plus the guard bit, giving room for 63 cards.
        var places = new Lanes(2);
        var melds = NeighbourMelds(hand, places);
        int[] values = new int[places.Count];
        UInt128 all = 0;
        for (int i = 0; i < hand.Length; i++)
        {
            values[i] = GetCardValue(hand[i]);
            all += places.One(i);
        }
        var least = new LeastDeadwood(places, [.. melds.Select(meld => meld.Taken)], values);
        // MayMeldAll stays false, so when discarding at least one card is left over to be the
        // discard.
        var chosen = least.Melds(all, isDiscarding).ConvertAll(meld => melds[meld]);
        // The solver returns melds by candidate number, not by place.
        chosen.Sort((a, b) => a.Start.CompareTo(b.Start));
        foreach (var meld in chosen)
            all -= meld.Taken;
        var leftovers = new CardsList(hand.Where((_, i) => places.Holds(all, places.One(i))));
        return new GinHandState(chosen.ConvertAll(meld => meld.ToMeld()), chosen.ConvertAll(meld => meld.Start), leftovers, isDiscarding);
    }

    /// <summary>Reorders a hand for the knock: the melds, their runs upwards, then the other cards, the discard last.</summary>
    public static GinHandState SortHandForKnock(CardsList hand)
    {
        var state = GetOptimalMeldsInOrderedHand(hand, isDiscarding: true);
        foreach (var meld in state.Melds)
        {
            // A run failing the upward test was found reading downwards, such as 9-8-7. MeldsIdx
            // keeps the places from before the reordering.
            if (meld.Type == Meld.MeldType.RUN && !MeldRules.isRun(meld, aceHigh: false))
                meld.Reverse();
        }
        hand.CopyCardsList([.. state.Melds.SelectMany(meld => meld), .. state.Leftovers]);
        if (state.DiscardCard is { } discard)
            hand.MoveCardToEnd(discard);
        return state;
    }

    /// <summary>Runs upwards, sets, runs downwards: in this order they are preferred.</summary>
    private static List<MeldCandidate> NeighbourMelds(Card[] hand, Lanes places)
    {
        var melds = new List<MeldCandidate>();
        AddAll(Meld.MeldType.RUN, cards => MeldRules.isRun(cards, aceHigh: false));
        AddAll(Meld.MeldType.SET, MeldRules.isSet);
        AddAll(Meld.MeldType.RUN, cards => MeldRules.isRun([.. cards.Reverse()], aceHigh: false));
        return melds;

        void AddAll(Meld.MeldType type, Func<IReadOnlyList<Card>, bool> isMeld)
        {
            for (int start = 0; start <= hand.Length - Meld.MIN_MATCHED_SIZE; start++)
            {
                for (int length = hand.Length - start; length >= Meld.MIN_MATCHED_SIZE; length--)
                {
                    if (!isMeld(new ArraySegment<Card>(hand, start, length)))
                        continue;
                    // Start 2 and length 3 give 16 + 64 + 256 = 336.
                    var taken = Enumerable.Range(start, length).Aggregate(UInt128.Zero, (sum, place) => sum + places.One(place));
                    melds.Add(new(hand, start, length, type, taken));
                }
            }
        }
    }
}
