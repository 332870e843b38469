namespace cardGames.models.contests;

/// <summary>How the pool is shared: a column for each size of contest, a line for each range of ranks.</summary>
public sealed class ContestPaytable
{
    public int Id { get; set; }

    public List<ContestPaytableColumn> PayColumns { get; } = [];
}

public sealed class ContestPaytableColumn
{
    private int m_minPlayers;

    /// <summary>A contest has its first column before anybody plays, so 1 is kept as 0.</summary>
    public int MinPlayers { get => m_minPlayers; set => m_minPlayers = value == 1 ? 0 : value; }

    public int MaxPlayers { get; set; }

    public List<ContestPaytableLine> PayLines { get; } = [];

    public ContestPaytableLine? LastLine => PayLines.LastOrDefault();
}

/// <param name="PrizePercentage">The share of the pool.</param>
public sealed record ContestPaytableLine(int MinRank, int MaxRank, float PrizePercentage, bool IsLast);
