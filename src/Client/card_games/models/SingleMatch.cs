namespace cardGames.models;

/// <summary>A match against one opponent.</summary>
public abstract class SingleMatch : Match
{
    /// <summary>The gaps in points from which each multiplier counts.</summary>
    public int[]? KavrelsThresholds { get; set; }

    public float[]? KavrelsMultipliers { get; set; }

    public bool Is_special { get; set; }

    public virtual bool IsClassicC4P { get; set; }

    /// <summary>A single threshold doesn't make a multiplier match.</summary>
    public virtual bool IsKavrelsMatch => KavrelsThresholds is { Length: > 1 };

    /// <summary>Each point of the final gap costs the loser coins, on top of the entry. Where a multiplier counts, points don't.</summary>
    public bool PaysForPoints => !IsKavrelsMatch && Coins4PointsFactor > 0;

    public float MaxMultiplier => IsKavrelsMatch ? KavrelsMultipliers?.LastOrDefault() ?? 0 : 1;
}
