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

    public float MaxMultiplier => IsKavrelsMatch ? KavrelsMultipliers?.LastOrDefault() ?? 0 : 1;
}
