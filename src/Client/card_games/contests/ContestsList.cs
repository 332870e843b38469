/*
 * Holds the contests in three lists by status, and apart from them the player's own state per
 * contest id. Replace swaps in a new set of records and carries the jackpot over from the old
 * ones, while the active contests stay until ClearActiveContests. Changing the lists raises
 * nothing by itself: listeners hear of it only through FireContestsDataChangedEvent.
 */
using common;
using Engine;
using static cardGames.models.contests.Contest;

namespace cardGames.models.contests;

/// <summary>The player's contests.</summary>
public sealed class ContestsList
{
    private readonly Dictionary<int, ActiveContest> m_activeContests = [];

    public event Action? OnContestDataChanged;

    public List<Contest> OngoingContests { get; } = [];

    public List<Contest> FutureContests { get; } = [];

    public List<Contest> CompletedContests { get; } = [];

    /// <summary>First what runs, then what comes, then what is over.</summary>
    public List<Contest> AllContests => [.. OngoingContests, .. FutureContests, .. CompletedContests];

    /// <summary>
    /// A contest with any other status is dropped silently.
    /// </summary>
    public void AddContestToList(Contest contest) => (contest.Status switch
    {
        ContestStatus.Ongoing => OngoingContests,
        ContestStatus.Future => FutureContests,
        ContestStatus.Completed => CompletedContests,
        _ => null,
    })?.Add(contest);

    public void Replace(List<Contest> contests)
    {
        // Must run before Clear, because the old records are looked up in the lists that it
        // empties.
        foreach (var contest in contests)
        {
            if (GetContestByID(contest.Id) is { } known)
                contest.Contest_jackpot.GoOnFrom(known.Contest_jackpot);
        }
        Clear();
        contests.ForEach(AddContestToList);
    }

    /// <summary>What the player does in them stays known.</summary>
    public void Clear()
    {
        OngoingContests.Clear();
        FutureContests.Clear();
        CompletedContests.Clear();
    }

    public void ClearActiveContests() => m_activeContests.Clear();

    /// <summary>
    /// Creates the entry on first use, so callers get an object even for an unknown id, and later
    /// calls return the same one.
    /// </summary>
    public ActiveContest GetActiveContest(int id)
    {
        if (!m_activeContests.TryGetValue(id, out var active))
            m_activeContests[id] = active = new();
        return active;
    }

    public Contest? GetContestByID(int id) => AllContests.Find(contest => contest.Id == id);

    public Contest? HighestPrizeOngoingContest() => Highest(OngoingContests, "Highest prize contest was requested, but there are no contests going on");

    public Contest? HighestPrizeFutureContest() => Highest(FutureContests, "Highest prize contest was requested, but there are no future contests");

    public void FireContestsDataChangedEvent() => Host.Current.Raise(OnContestDataChanged);

    private static Contest? Highest(List<Contest> contests, string noneText)
    {
        // Only warns; MaxBy then returns null for the empty list.
        if (contests.Count == 0)
            LoggerController.Warning(noneText);
        return contests.MaxBy(contest => contest.Pool_prize);
    }
}
