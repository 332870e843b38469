namespace cardGames.models.contests;

/// <summary>How the player fares in a contest during a match.</summary>
public sealed class ActiveContest
{
    public int StartGameRank { get; set; }

    public long StartGamePoints { get; set; }

    public ContestPlayer? Current_playar_in_contest { get; set; }

    /// <summary>The ranks by player at the leaderboard before, here and in the next two.</summary>
    public Dictionary<int, int> Full_player_ids_snapshot { get; set; } = [];

    public Dictionary<int, int> Top3_player_ids_snapshot { get; set; } = [];

    public Dictionary<int, int> Rank_player_ids_snapshot { get; set; } = [];

    /// <summary>What the match has brought so far.</summary>
    public long PointsDelta() => Current_playar_in_contest is { } player ? player.Points - StartGamePoints : 0;
}
