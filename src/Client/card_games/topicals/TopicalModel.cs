namespace cardGames.topicals.models;

/// <summary>A timed event that follows a plan.</summary>
public sealed class TopicalModel
{
    public TopicalPlan currentlyActivePlan { get; set; } = new();
}

public sealed class TopicalPlan
{
    /// <summary>The plan's end, in seconds since 1970.</summary>
    public long EndData { get; set; }
}
