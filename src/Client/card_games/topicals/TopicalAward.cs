namespace cardGames;

/// <summary>Points of a timed event that the player wins during a match.</summary>
public sealed record TopicalAward
{
    public int PlanId { get; init; }

    public int ItemAssetId { get; init; }

    /// <summary>What has earned the award; -1 if it was nothing at the table.</summary>
    public int GameEventId { get; init; }

    /// <summary>-1 if the award has no points.</summary>
    public int AwardedTopicalPoints { get; init; }

    /// <summary>With this award.</summary>
    public int TopicalPointsBalance { get; init; }

    /// <summary>The points that the current chest needs.</summary>
    public int StageThreshold { get; init; }

    public long GameId { get; init; }

    public int StageAssetId { get; init; }
}
