using cardGames.models;
using rummy.models;

namespace rummy.rules;

/// <summary>A meld that a hand could form: some neighbouring cards of a longer row, and what they take from the hand.</summary>
internal readonly record struct MeldCandidate(Card[] Row, int Start, int Length, Meld.MeldType Type, UInt128 Taken)
{
    public ArraySegment<Card> Cards => new(Row, Start, Length);

    public Meld ToMeld() => new(Cards, Type);
}

/// <summary>Collects candidates without doubles: the same kind and the same cards, in any order.</summary>
internal sealed class MeldCandidates(HandKinds kinds)
{
    private readonly HashSet<(UInt128, Meld.MeldType)> known = [];

    public List<MeldCandidate> Melds { get; } = [];

    public void Add(Card[] row, int start, int length, Meld.MeldType type)
    {
        var taken = kinds.Count(new ArraySegment<Card>(row, start, length));
        if (known.Add((taken, type)))
            Melds.Add(new(row, start, length, type, taken));
    }

    /// <summary>Equally long ones keep their order, unless their sets are to come first.</summary>
    public MeldCandidate[] LongestFirst(bool setsFirst) =>
        [.. Melds.OrderByDescending(meld => meld.Length).ThenByDescending(meld => setsFirst && meld.Type == Meld.MeldType.SET)];
}
