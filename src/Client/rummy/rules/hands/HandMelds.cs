using cardGames.models;
using rummy.models;

namespace rummy.rules;

/// <summary>Lists the melds that a hand can form in whatever order it is held.</summary>
internal sealed class HandMelds
{
    private readonly bool isGin;
    private readonly List<Card> jokers;
    private readonly List<Card> cards;
    private readonly HandKinds kinds;
    private readonly MeldCandidates melds;
    private readonly HashSet<UInt128> longestRuns = [];

    private HandMelds(IReadOnlyCollection<Card> hand, HandKinds kinds, GameType gameType)
    {
        isGin = gameType == GameType.Gin;
        jokers = [.. hand.Where(card => card.IsJoker)];
        cards = [.. hand.Where(card => !card.IsJoker).Distinct()];
        this.kinds = kinds;
        melds = new(kinds);
    }

    /// <summary>The longest come first; except in Gin, sets before equally long runs. The order decides between equally good ways.</summary>
    public static MeldCandidate[] In(IReadOnlyCollection<Card> hand, HandKinds kinds, GameType gameType)
    {
        var found = new HandMelds(hand, kinds, gameType);
        found.AddRuns(aceLow: true);
        if (!found.isGin)
            found.AddRuns(aceLow: false);
        found.AddSets();
        if (found.isGin && found.jokers.Count > 1)
            found.AddWithOtherJoker();
        return found.melds.LongestFirst(setsFirst: !found.isGin);
    }

    private void AddRuns(bool aceLow)
    {
        Runs.SortBySuit(cards, aceLow);
        int lastRank = isGin ? Runs.King : Runs.Ace;
        for (int start = 0; start + 1 < cards.Count && start <= cards.Count + jokers.Count - Meld.MIN_MATCHED_SIZE; start++)
        {
            // In Gin it is found within the run with a joker, and has its place there.
            if (!isGin || jokers.Count == 0)
                AddRun(Runs.From(cards, start, [], aceLow, lastRank));
            if (jokers.Count > 0)
            {
                if (isGin && cards[start].Rank != Card.RankType.Ace && Runs.Follows(cards[start], cards[start + 1], aceLow))
                    AddRun([jokers[0], cards[start], cards[start + 1]]);
                AddRun(Runs.From(cards, start, [jokers[0]], aceLow, lastRank));
            }
            if (jokers.Count > 1 && Runs.From(cards, start, [jokers[0], jokers[1]], aceLow, lastRank) is { Length: > 3 } run)
                AddRun(run);
        }
    }

    /// <summary>Adds the run and every shorter one in it. Except in Gin, two jokers and a card are no run.</summary>
    private void AddRun(Card[] run)
    {
        if (run.Length < Meld.MIN_MATCHED_SIZE || !longestRuns.Add(kinds.Count(run)))
            return;
        for (int start = 0; start <= run.Length - Meld.MIN_MATCHED_SIZE; start++)
        {
            for (int length = run.Length - start; length >= Meld.MIN_MATCHED_SIZE; length--)
            {
                if (isGin || length > 3 || run.Skip(start).Take(length).Count(card => card.IsJoker) < 2)
                    melds.Add(run, start, length, Meld.MeldType.RUN);
            }
        }
    }

    private void AddSets()
    {
        Runs.SortByRank(cards, aceLow: true);
        for (int start = 0, partner = 1; start < cards.Count && start <= cards.Count + jokers.Count - Meld.MIN_MATCHED_SIZE;)
        {
            if (jokers.Count == 2)
                AddSet([cards[start], .. !isGin && IsPair(start, start + 1) ? [cards[start + 1]] : Array.Empty<Card>(), .. jokers]);
            if (!IsPair(start, partner))
            {
                (start, partner) = (partner, partner + 1);
                continue;
            }
            while (IsPair(partner, partner + 1))
                partner++;
            AddSet([.. cards[start..(partner + 1)], .. JokersFor(partner + 1 - start)]);
            // The next round begins behind the set, the one after it with the set's last card.
            start = partner + 1;
        }
    }

    private bool IsPair(int card, int other) => other < cards.Count && cards[card].Rank == cards[other].Rank;

    private IEnumerable<Card> JokersFor(int sameRank) =>
        jokers.Take(sameRank == 2 && isGin ? 2 : sameRank < Meld.MAX_SET_SIZE ? 1 : 0);

    /// <summary>Adds the set and, if it has four cards, each set of three in it.</summary>
    private void AddSet(Card[] set)
    {
        if (set.Length < Meld.MIN_MATCHED_SIZE)
            return;
        melds.Add(set, 0, set.Length, Meld.MeldType.SET);
        for (int without = 0; without < set.Length && set.Length == Meld.MAX_SET_SIZE; without++)
            melds.Add([.. set[..without], .. set[(without + 1)..]], 0, set.Length - 1, Meld.MeldType.SET);
    }

    private void AddWithOtherJoker()
    {
        foreach (var meld in melds.Melds.ToArray())
        {
            Card[] cards = [.. meld.Cards];
            int joker = Array.FindIndex(cards, card => card.IsJoker);
            if (joker < 0 || Array.FindLastIndex(cards, card => card.IsJoker) != joker)
                continue;
            cards[joker] = jokers.Find(card => card != cards[joker]) ?? cards[joker];
            melds.Add(cards, 0, cards.Length, meld.Type);
        }
    }
}
