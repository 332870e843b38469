namespace cardGames.models;

/// <summary>What a match pays that multiplies its coins by the gap in points.</summary>
public sealed class KavrelsDataContainer
{
    /// <param name="paidByVoucher">The player has lost no coins for his seat.</param>
    public KavrelsDataContainer(SingleMatch? match, Table? table, int playersPoints, int opponentsPoints, bool is2ndPlace, bool paidByVoucher = false)
    {
        if (match is not { IsKavrelsMatch: true })
            return;
        IsMultiplierMatch = true;
        PaidAtStart = paidByVoucher ? 0 : match.Buy_in;
        Thresholds = match.KavrelsThresholds;
        Multipliers = match.KavrelsMultipliers;
        PlayersPoints = playersPoints;
        OpponentsPoints = opponentsPoints;
        Is2ndPlace = is2ndPlace;
        if (table == null)
            return;
        MaximumCoinsReached = table.IsCapReachedOrOverriden;
        QuitMultiplier = table.QuitMultiplier;
        TotalLoss = Math.Max(0, table.KavrelsTotalLoss - (match.Buy_in - PaidAtStart));
    }

    public bool IsMultiplierMatch { get; }

    /// <summary>The part of the loss that was taken when the match began.</summary>
    public long PaidAtStart { get; }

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

    /// <summary>The coins that a lost match has cost.</summary>
    public long TotalLoss { get; }

    public bool Is2ndPlace { get; }
}
