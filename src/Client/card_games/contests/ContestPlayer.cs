using common.models;

namespace cardGames.models.contests;

/// <summary>A line of a leaderboard.</summary>
public sealed class ContestPlayer(int id, int rank, long points, MAvatarModel avatar_data, bool isMe)
{
    public enum RankMovement { None, Up, Down }

    /// <summary>Below 0 for a bot.</summary>
    public int Id { get; set; } = id;

    public int Rank { get; set; } = rank;

    public long Points { get; set; } = points;

    public MAvatarModel AvatarData => avatar_data;

    public bool IsMe { get; set; } = isMe;

    public int Prize { get; set; }

    /// <summary>Against the leaderboard seen before.</summary>
    public RankMovement Rank_movement { get; set; }
}
