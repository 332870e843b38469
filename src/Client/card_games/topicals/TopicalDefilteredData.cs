namespace cardGames.topicals.models;

/// <summary>One of a timed event's filters: the tables that count, and how often.</summary>
public sealed class TopicalDefilteredData
{
    /// <summary>The multiplier of the points at these tables.</summary>
    public float Amount { get; set; }
}
