using cardGames.models;

namespace rummy.rules;

/// <summary>Counts the cards of a hand by kind; equal cards of two decks are one kind.</summary>
internal sealed class HandKinds
{
    private const int RanksPerSuit = 17;

    /// <summary>Room for 15 equal cards.</summary>
    public static readonly Lanes Lanes = new(5);

    private static readonly int smallJokers = Lanes.Count - 2;
    private static readonly int bigJokers = Lanes.Count - 1;

    private readonly sbyte[] lanes = new sbyte[5 * RanksPerSuit];

    /// <param name="hand">Kinds get their lanes in the order of the hand, which the search follows: sorted hands are solved faster.</param>
    public HandKinds(IReadOnlyList<Card> hand)
    {
        Array.Fill(lanes, (sbyte)-1);
        int used = 0;
        foreach (var card in hand)
        {
            ref sbyte lane = ref lanes[Index(card)];
            if (lane >= 0)
                continue;
            lane = (sbyte)(card.IsJoker ? JokerLane(card) : used++);
            if (used > smallJokers)
                throw new ArgumentException($"A hand can be solved with at most {smallJokers} different cards besides jokers.");
        }
        All = Count(hand);
    }

    /// <summary>The whole hand.</summary>
    public UInt128 All { get; }

    /// <summary>Makes the two kinds of joker one.</summary>
    public static UInt128 PoolJokers(UInt128 cards)
    {
        var big = cards / Lanes.One(bigJokers);
        return cards - big * Lanes.One(bigJokers) + big * Lanes.One(smallJokers);
    }

    public UInt128 Count(IReadOnlyList<Card> cards)
    {
        UInt128 count = 0;
        for (int i = 0; i < cards.Count; i++)
            count += Lanes.One(lanes[Index(cards[i])]);
        return count;
    }

    /// <summary>What a card of each kind is worth. All jokers are worth the same.</summary>
    public int[] Values(IReadOnlyList<Card> hand, Func<Card, int> value)
    {
        int[] values = new int[Lanes.Count];
        foreach (var card in hand)
            values[card.IsJoker ? smallJokers : lanes[Index(card)]] = value(card);
        values[bigJokers] = values[smallJokers];
        return values;
    }

    private static int JokerLane(Card card) => card.Rank == Card.RankType.JokerSmall ? smallJokers : bigJokers;

    private static int Index(Card card) => (int)card.Suit * RanksPerSuit + (int)card.Rank;
}
