using cardGames.models;
using rummy.models;

namespace rummy.rules;

public static partial class ContractRummyCalculator_OrderedHand
{
    public static bool isMeldValid(IReadOnlyList<Card> potentialMeld) => isSet(potentialMeld) || isRun(potentialMeld);

    public static bool isSet(IReadOnlyList<Card> potentialMeld) => MeldRules.isSet(potentialMeld);

    /// <summary>In the given order. The ace can stand at either end, but not at both.</summary>
    public static bool isRun(IReadOnlyList<Card> potentialMeld) =>
        MeldRules.isRun(potentialMeld) && (potentialMeld[0].IsJoker || potentialMeld[0] != potentialMeld[^1]);

    /// <summary>All melds of neighbouring cards, by their first card; for each of these the runs, then the sets, short ones first.</summary>
    public static List<IndexedMeld> getAllMeldsOrderedHand(CardsList orderedHand)
    {
        Card[] cards = [.. orderedHand];
        var melds = new List<IndexedMeld>();
        for (int start = 0; start <= cards.Length - Meld.MIN_MATCHED_SIZE; start++)
        {
            Add(start, Meld.MeldType.RUN, neighbours => MeldRules.isRun(neighbours) && !IsAceBehindJokers(neighbours));
            Add(start, Meld.MeldType.SET, MeldRules.isSet);
        }
        return melds;

        void Add(int start, Meld.MeldType type, Func<IReadOnlyList<Card>, bool> isMeld)
        {
            for (int length = Meld.MIN_MATCHED_SIZE; start + length <= cards.Length; length++)
            {
                var neighbours = new ArraySegment<Card>(cards, start, length);
                if (isMeld(neighbours))
                    melds.Add(new IndexedMeld(new Meld(neighbours, type), start, start + length - 1));
            }
        }
    }

    /// <summary>In a hand, an ace is high only in a run with another real card.</summary>
    private static bool IsAceBehindJokers(IReadOnlyList<Card> run) =>
        MeldRules.FirstReal(run) is var first and > 0 && run[first].Rank == Card.RankType.Ace;
}
