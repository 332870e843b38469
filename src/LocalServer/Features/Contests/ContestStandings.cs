namespace LocalServer;

/// <summary>One line of a leaderboard.</summary>
/// <param name="Rank">1 for the leader.</param>
internal sealed record ContestPlace(int Rank, int Id, long Points)
{
    public bool IsRival => Id < 0;
}

/// <summary>A contest as one player sees it at one moment. Every answer takes its ranks, its number of players and its pool from here.</summary>
internal sealed class ContestStandings
{
    private const int PointsForACoin = 4;
    private const int PoolStep = 100;
    private const int RowsAround = 3;

    private readonly List<ContestPlace> places;

    /// <param name="players">All who have entered. The ranks are the same whoever asks.</param>
    public ContestStandings(ScheduledContest contest, IEnumerable<ContestRival> rivals, IEnumerable<(int Id, long Points)> players, int playerId, long time)
    {
        // Of those with as many points the lowest id comes first, and that is a rival's.
        places = [.. rivals.Select(rival => (rival.Id, Points: rival.PointsAt(time))).Concat(players).Where(row => row.Points > 0)
            .OrderByDescending(row => row.Points).ThenBy(row => row.Id).Select((row, index) => new ContestPlace(index + 1, row.Id, row.Points))];
        Rank = places.FindIndex(place => place.Id == playerId) + 1;
        Pool = contest.Series.GuaranteedPool + places.Sum(place => place.Points) / PointsForACoin / PoolStep * PoolStep;
    }

    /// <summary>0 if the player has not entered.</summary>
    public int Rank { get; }

    public int Players => places.Count;

    public long Pool { get; }

    public long Prize => ContestPaytable.Prize(Rank, Players, Pool);

    public IEnumerable<ContestPlace> Everybody => places;

    public IEnumerable<ContestPlace> TopThree => places.Take(RowsAround);

    /// <summary>The player is the middle of three, the first of three when he leads, and the second of two when he is last.</summary>
    public IEnumerable<ContestPlace> AroundPlayer => Rank == 0 ? [] : places.Skip(Rank - 2).Take(RowsAround);
}
