namespace cardGames.models;

/// <summary>What a match pays that multiplies its coins by the gap in points.</summary>
public sealed class KavrelsDataContainer
{
    public KavrelsDataContainer(SingleMatch? match, Table? table, int playersPoints, int opponentsPoints, bool is2ndPlace)
    {
        if (match is not { IsKavrelsMatch: true })
            return;
        IsMultiplierMatch = true;
        BuyIn = match.Buy_in;
        Thresholds = match.KavrelsThresholds;
        Multipliers = match.KavrelsMultipliers;
        PlayersPoints = playersPoints;
        OpponentsPoints = opponentsPoints;
        Is2ndPlace = is2ndPlace;
        if (table == null)
            return;
        MaximumCoinsReached = table.IsCapReachedOrOverriden;
        QuitMultiplier = table.QuitMultiplier;
        TotalLoss = table.KavrelsTotalLoss;
    }

    public bool IsMultiplierMatch { get; }

    public long BuyIn { get; }

    public int[]? Thresholds { get; }

    public float[]? Multipliers { get; }

    public int PointsGap => Math.Abs(PlayersPoints - OpponentsPoints);

    /// <summary>A threshold is the end of its segment: a gap that reaches it pays the next multiplier.</summary>
    public float MultiplierForGap
    {
        get
        {
            var multipliers = Multipliers ?? [];
            var segment = Array.FindIndex(Thresholds ?? [], threshold => PointsGap < threshold);
            return segment >= 0 && segment < multipliers.Length ? multipliers[segment] : multipliers.LastOrDefault();
        }
    }

    public int PlayersPoints { get; }

    public int OpponentsPoints { get; }

    public bool MaximumCoinsReached { get; }

    /// <summary>Applies when a player leaves.</summary>
    public float QuitMultiplier { get; } = 1;

    public long TotalLoss { get; }

    public bool Is2ndPlace { get; }
}
