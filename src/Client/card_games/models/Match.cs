namespace cardGames.models;

/// <summary>A table that the lobby offers.</summary>
public abstract class Match
{
    private const int NeverOpen = -1;

    private string? m_id;

    public string? World_id { get; set; }

    /// <summary>The key of a table picture of its own, in place of that of its variant.</summary>
    public string? Graphics_path { get; set; }

    public virtual World? World { get; set; }

    public virtual int Buy_in { get; set; }

    /// <summary>The level from which the match is open; <see cref="NeverOpen"/> closes it for everybody.</summary>
    public int Min_level { get; set; }

    /// <summary>A player with more coins than this is too rich for the table. 0 is no limit.</summary>
    public long Max_Balance { get; set; }

    public int Coins4PointsFactor { get; set; }

    public int Coins4PointsCap { get; set; }

    public int Coins4PointsQuitPenaltyPoints { get; set; }

    /// <summary>The difference in points at which the most coins are paid.</summary>
    public int Coins4PointsMaxPointsDifference => Coins4PointsFactor == 0 ? 0 : Coins4PointsCap / Coins4PointsFactor;

    public string? GetID() => m_id;

    public void SetID(string? id) => m_id = id;

    public virtual int GetLevel() => Min_level;

    public bool IsLocked() => Min_level == NeverOpen || (ModelManager.Instance.GetUser()?.GetLevel() ?? 0) < Min_level;
}
