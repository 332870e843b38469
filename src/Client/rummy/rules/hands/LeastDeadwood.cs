namespace rummy.rules;

/// <summary>
/// Finds the melds that leave the least deadwood. It looks at the cards of a hand in turn: each is left over, is the discard,
/// or lies in one of the melds that hold it. What remains then is solved once, however it came about.
/// </summary>
internal sealed class LeastDeadwood
{
    private const int NoMeld = int.MaxValue;
    private const int Impossible = int.MaxValue / 2;

    private static readonly UInt128 discards = UInt128.One << 127;

    private readonly Lanes lanes;
    private readonly UInt128[] melds;
    private readonly int[] values;
    private readonly int[]? costs;
    private readonly int[] firstIn;
    private readonly int[] nextIn;
    private readonly UInt128[] needed;
    private readonly Dictionary<UInt128, (int Deadwood, int Meld)> solved = [];

    /// <param name="melds">What each meld takes from the hand.</param>
    /// <param name="values">What a card in each lane is worth when it is left over.</param>
    /// <param name="costs">What each meld adds to the deadwood, if it does.</param>
    public LeastDeadwood(Lanes lanes, UInt128[] melds, int[] values, int[]? costs = null)
    {
        this.lanes = lanes;
        this.melds = melds;
        this.values = values;
        this.costs = costs;
        firstIn = new int[lanes.Count];
        nextIn = new int[melds.Length];
        Array.Fill(firstIn, -1);
        for (int i = melds.Length - 1; i >= 0; i--)
        {
            ref int first = ref firstIn[lanes.First(melds[i])];
            (nextIn[i], first) = (first, i);
        }
        needed = Needed();
    }

    /// <summary>When discarding, melds may also take every card.</summary>
    public bool MayMeldAll { get; init; }

    /// <summary>The least deadwood that these cards can have; when discarding, the discard doesn't count but must be left over.</summary>
    public int Of(UInt128 cards, bool discarding) => Solve(discarding ? cards | discards : cards).Deadwood;

    /// <summary>What these cards are worth without any meld.</summary>
    public int Value(UInt128 cards)
    {
        int value = 0;
        for (int lane; cards != 0; cards -= lanes.One(lane))
            value += values[lane = lanes.First(cards)];
        return value;
    }

    /// <summary>The melds to take, by their numbers. Among equally good ways it is the one that has the earliest melds.</summary>
    public List<int> Melds(UInt128 cards, bool discarding)
    {
        if (discarding)
            cards |= discards;
        var chosen = new List<int>();
        for (int meld; (meld = Solve(cards).Meld) != NoMeld; cards -= melds[meld])
            chosen.Add(meld);
        return chosen;
    }

    /// <summary>The least deadwood, and the earliest meld in any way to reach it.</summary>
    private (int Deadwood, int Meld) Solve(UInt128 cards)
    {
        if ((cards & ~discards) != 0)
            cards &= needed[lanes.First(cards)] | discards;
        if (cards == 0)
            return (0, NoMeld);
        if (cards == discards)
            return (MayMeldAll ? 0 : Impossible, NoMeld);
        if (solved.TryGetValue(cards, out var best))
            return best;

        int lane = lanes.First(cards);
        var rest = cards - lanes.One(lane);
        best = Solve(rest);
        best.Deadwood += values[lane];
        if ((cards & discards) != 0)
            best = Better(best, Solve(rest - discards));
        for (int meld = firstIn[lane]; meld >= 0; meld = nextIn[meld])
        {
            if (!lanes.Holds(cards, melds[meld]))
                continue;
            var (deadwood, next) = Solve(cards - melds[meld]);
            best = Better(best, (deadwood + (costs?[meld] ?? 0), Math.Min(meld, next)));
        }
        solved[cards] = best;
        return best;
    }

    /// <summary>For each lane, what still matters once all lanes before it are empty: cards of value, and what later melds can take.</summary>
    private UInt128[] Needed()
    {
        var needed = new UInt128[lanes.Count];
        UInt128 later = 0;
        for (int lane = 0; lane < lanes.Count; lane++)
            later |= values[lane] > 0 ? lanes.All(lane) : 0;
        for (int lane = lanes.Count - 1; lane >= 0; lane--)
        {
            for (int meld = firstIn[lane]; meld >= 0; meld = nextIn[meld])
                later |= melds[meld];
            needed[lane] = later;
        }
        return needed;
    }

    private static (int Deadwood, int Meld) Better((int Deadwood, int Meld) a, (int Deadwood, int Meld) b) =>
        a.Deadwood != b.Deadwood ? (a.Deadwood < b.Deadwood ? a : b) : (a.Deadwood, Math.Min(a.Meld, b.Meld));
}
