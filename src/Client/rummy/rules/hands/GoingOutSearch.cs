namespace rummy.rules;

/// <summary>
/// Chooses among the ways to go out: to meld all cards but the discard, or all. It tries the melds in order, and each way
/// out replaces what was found before it; only cheaper cards replace that again.
/// </summary>
internal sealed class GoingOutSearch(UInt128[] melds, int[] lengths, LeastDeadwood least, bool isBeforeDiscard)
{
    /// <summary>No single card is worth more, so this much deadwood never replaces a way out.</summary>
    private const int HighestCard = 15;

    private readonly Dictionary<UInt128, Way> known = [];

    private sealed record Way(int Deadwood, int CardsLeft, int Meld, Way? Next);

    public List<int> Melds(UInt128 hand, int cards)
    {
        Way? best = null;
        for (int first = 0; first < melds.Length; first++)
        {
            if (!HandKinds.Lanes.Holds(hand, melds[first]) || !IsWorthTrying(hand - melds[first]))
                continue;
            known.Clear();
            var way = Best(hand - melds[first], cards - lengths[first], first);
            if (best != null && way.Deadwood >= best.Deadwood && !GoesOut(way))
                continue;
            best = new Way(way.Deadwood, way.CardsLeft, first, way);
            if (way.Deadwood == 0 || GoesOut(way))
                break;
        }
        var chosen = new List<int>();
        for (var way = best; way is { Meld: >= 0 }; way = way.Next)
            chosen.Add(way.Meld);
        return chosen;
    }

    public bool CanGoOut(UInt128 cards) => least.Of(cards, isBeforeDiscard) == 0;

    private bool IsWorthTrying(UInt128 cards) => least.Of(cards, false) < HighestCard || CanGoOut(cards);

    private bool GoesOut(Way way) => way.CardsLeft == (isBeforeDiscard ? 1 : 0);

    /// <summary>From the last meld back: behind the last way out only cheaper cards count.</summary>
    private Way Best(UInt128 cards, int count, int first)
    {
        if (known.TryGetValue(cards, out var best))
            return best;
        bool isEnd = true;
        for (int meld = melds.Length - 1; meld >= first && count > 2; meld--)
        {
            if (!HandKinds.Lanes.Holds(cards, melds[meld]))
                continue;
            isEnd = false;
            var rest = cards - melds[meld];
            if (!IsWorthTrying(rest))
                continue;
            var way = Best(rest, count - lengths[meld], first);
            if (best == null || way.Deadwood <= best.Deadwood)
                best = new Way(way.Deadwood, way.CardsLeft, meld, way);
            if (GoesOut(way))
                break;
        }
        best ??= new Way(isEnd ? least.Value(cards) : int.MaxValue, count, -1, null);
        return known[cards] = best;
    }
}
