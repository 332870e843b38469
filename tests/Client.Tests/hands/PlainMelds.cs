/*
 * Lists the possible melds of a hand regardless of where its cards lie, as the reference that the
 * solvers are measured against. Real cards are sorted so that partners are adjacent; RunFrom and
 * Sets build long melds from them, with jokers where possible, and SubRuns and SubSets cut these
 * into the shorter ones. The order of the lists is part of the result, because PlainSearch keeps
 * the first of equally good choices. Rank, IsAbove and SubRuns also serve the searches among
 * neighbours.
 */
using cardGames.models;
using rummy.models;
using static rummy.models.Meld.MeldType;

namespace Client.Tests.hands;

/// <summary>Lists the melds of a hand in any order, step by step and with nothing of the solvers' own code.</summary>
internal static class PlainMelds
{
    public static List<Meld> Gin(CardsList hand)
    {
        var jokers = hand.Where(card => card.IsJoker).OrderBy(card => card.Rank).ToList();
        // A second copy from another deck adds no new meld. PlainSearch can take the same meld
        // twice if the hand holds its cards twice.
        var real = hand.Where(card => !card.IsJoker).Distinct().ToList();
        List<Meld> melds =
        [
            .. GinRuns(BySuit(real, aceLow: true), jokers).SelectMany(SubRuns).Distinct(),
            .. Sets(real, jokers, isGin: true).SelectMany(SubSets).Distinct(),
        ];
        // Melds with one joker are built with the first one, unless they were cut from a meld with
        // both. The swapped copies let the search use either joker.
        if (jokers.Count > 1)
            melds.AddRange([.. melds.Where(meld => Jokers(meld) == 1).Select(meld => meld.InterchangeJoker())]);
        // The sort is stable, so melds of equal length stay in the order in which they were found.
        return [.. melds.Distinct().OrderByDescending(meld => meld.Count)];
    }

    public static List<Meld> Contract(CardsList hand)
    {
        var jokers = hand.FindAll(card => card.IsJoker);
        var real = hand.Where(card => !card.IsJoker).Distinct().ToList();
        // Aces are tried low and then high: AH2H3H comes from the first pass, QHKHAH from the
        // second. Runs without an ace turn up in both and are kept once.
        var low = ContractRuns(real, jokers, aceLow: true).ToList();
        // Three cards with two jokers are left to the sets.
        var runs = low.Concat(ContractRuns(real, jokers, aceLow: false).Where(run => !low.Contains(run)))
            .SelectMany(SubRuns).Where(run => run.Count > 3 || Jokers(run) != 2);
        // False sorts before true, so sets precede runs of the same length.
        return [.. runs.Concat(Sets(real, jokers, isGin: false).SelectMany(SubSets)).Distinct()
            .OrderByDescending(meld => meld.Count).ThenBy(meld => meld.Type == RUN)];
    }

    public static int Rank(Card card, bool aceLow = true) => aceLow && card.Rank == Card.RankType.Ace ? 1 : (int)card.Rank;

    /// <summary>
    /// A negative number of ranks asks for a card that lies below.
    /// </summary>
    public static bool IsAbove(Card low, Card high, int ranks, bool aceLow = true) =>
        low.Suit == high.Suit && Rank(high, aceLow) - Rank(low, aceLow) == ranks;

    /// <summary>
    /// 5H6H7H8H gives itself, 5H6H7H and 6H7H8H, the longest first for each starting card.
    /// </summary>
    public static IEnumerable<Meld> SubRuns(Meld run)
    {
        for (int first = 0; first <= run.Count - 3; first++)
        {
            for (int end = run.Count; end >= first + 3; end--)
                yield return new(run[first..end], RUN);
        }
    }

    private static IEnumerable<Meld> SubSets(Meld set) =>
        set.Count == 3 ? [set] : [set, .. Enumerable.Range(0, 4).Select(without => new Meld(set.Where((_, i) => i != without), SET))];

    private static IEnumerable<Meld> GinRuns(List<Card> cards, List<Card> jokers)
    {
        for (int start = 0; start + 1 < cards.Count && start <= cards.Count + jokers.Count - 3; start++)
        {
            var found = new List<List<Card>>();
            // RunFrom puts a spare joker behind the cards, so *J5H6H has to be added beside
            // 5H6H*J. Nothing comes before an ace.
            if (jokers.Count > 0 && IsAbove(cards[start], cards[start + 1], 1) && cards[start].Rank != Card.RankType.Ace)
                found.Add([jokers[0], cards[start], cards[start + 1]]);
            found.AddRange(RunsWithJokers(cards, start, jokers, aceLow: true).Select(BelowTheAce));
            // With jokers in the hand the natural run needs no entry of its own, as SubRuns cuts
            // it out of the longer run with a joker.
            if (found.Count == 0 && RunFrom(cards, start, [], aceLow: true) is { Count: >= 3 } natural)
            {
                found.Add(natural);
                // The shorter runs inside come from SubRuns, so the search goes on behind the last
                // card.
                start += natural.Count - 1;
            }
            foreach (var run in found)
                yield return new(run, RUN);
        }
    }

    /// <summary>In Gin nothing follows the king: a joker that would goes in front.</summary>
    private static List<Card> BelowTheAce(List<Card> run) =>
        !run[0].IsJoker && Rank(run[0]) + run.Count > 14 ? [run[^1], .. run[..^1]] : run;

    private static IEnumerable<Meld> ContractRuns(List<Card> real, List<Card> jokers, bool aceLow)
    {
        var cards = BySuit(real, aceLow);
        for (int start = 0; start + 1 < cards.Count && start <= cards.Count + jokers.Count - 3; start++)
        {
            foreach (var run in RunsWithJokers(cards, start, jokers, aceLow).Prepend(RunFrom(cards, start, [], aceLow)).Where(run => run.Count >= 3))
                yield return new(run, RUN);
        }
    }

    /// <summary>
    /// The minimum of used + 2 means that at least two cards of the run are real.
    /// </summary>
    private static IEnumerable<List<Card>> RunsWithJokers(List<Card> cards, int start, List<Card> jokers, bool aceLow) =>
        from used in Enumerable.Range(1, Math.Min(jokers.Count, 2))
        let run = RunFrom(cards, start, jokers[..used], aceLow)
        where run.Count >= used + 2
        select run;

    /// <summary>
    /// Builds the longest run from the given start and places all the jokers it is given. With one
    /// joker, 5H6H8H becomes 5H6H*J8H, and 5H6H9H becomes 5H6H*J.
    /// </summary>
    private static List<Card> RunFrom(List<Card> cards, int start, List<Card> jokers, bool aceLow)
    {
        List<Card> run = [cards[start]];
        int used = 0;
        // A gap without a joker left raises used above the number of jokers, which ends the loop.
        for (int next = start + 1, ranks = 1; used <= jokers.Count && next < cards.Count; ranks++)
        {
            if (IsAbove(cards[start], cards[next], ranks, aceLow))
                run.Add(cards[next++]);
            else if (used++ < jokers.Count)
                Place(jokers[used - 1]);
        }
        while (used < jokers.Count)
            Place(jokers[used++]);
        return run;

        // Behind the highest card there is no rank left, so the joker goes in front.
        void Place(Card joker) => run.Insert(run[^1].Rank == (aceLow ? Card.RankType.King : Card.RankType.Ace) ? 0 : run.Count, joker);
    }

    private static IEnumerable<Meld> Sets(List<Card> real, List<Card> jokers, bool isGin)
    {
        var cards = real.OrderBy(card => Rank(card)).ThenBy(card => card.Suit).ToList();
        for (int start = 0, partner = 1; start < cards.Count && start <= cards.Count + jokers.Count - 3;)
        {
            // With two jokers a single card is enough. Contract also takes an equal neighbour
            // here; in Gin, a pair gets both jokers further down.
            if (jokers.Count == 2)
                yield return new([.. cards.Skip(start).Take(isGin ? 1 : 2).Where(card => card.Rank == cards[start].Rank), .. jokers], SET);
            if (!IsPair(start, partner))
            {
                (start, partner) = (partner, partner + 1);
                continue;
            }
            while (IsPair(partner, partner + 1))
                partner++;
            var same = cards[start..(partner + 1)];
            // The limit of four drops the joker if there are already four of a kind.
            List<Card> set = [.. same.Concat(jokers.Take(isGin && same.Count == 2 ? 2 : 1)).Take(4)];
            if (set.Count >= 3)
                yield return new(set, SET);
            start = partner + 1;
        }

        bool IsPair(int a, int b) => b < cards.Count && cards[a].Rank == cards[b].Rank && cards[a].Suit != cards[b].Suit;
    }

    private static List<Card> BySuit(List<Card> cards, bool aceLow) => [.. cards.OrderBy(card => card.Suit).ThenBy(card => Rank(card, aceLow))];

    private static int Jokers(Meld meld) => meld.CountSuit(Card.SuitType.Joker);
}
