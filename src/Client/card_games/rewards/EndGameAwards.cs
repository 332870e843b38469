namespace cardGames.models;

/// <summary>What the summaries at the end of a match show.</summary>
public sealed class EndGameAwards
{
    /// <param name="totalCoinsPayout">Includes a side bet that was won.</param>
    public EndGameAwards(EndAs endAs, long xpPayout, SideBetContainer sideBetContainer, KavrelsDataContainer kavrelsData, long totalCoinsPayout)
    {
        EndAs = endAs;
        XpPayout = xpPayout;
        sideBet = sideBetContainer;
        CoinsPayout = totalCoinsPayout;
        if (kavrelsData.IsMultiplierMatch)
        {
            KavrelsData = kavrelsData;
            KavrelsTotalLoss = kavrelsData.TotalLoss;
            Multiplier = endAs.IsQuit() ? kavrelsData.QuitMultiplier : kavrelsData.MultiplierForGap;
        }
        else if (sideBet.HasActiveSideBet && endAs.IsWin())
        {
            CoinsPayout -= sideBet.Payout;
        }
    }

    public EndAs EndAs { get; }

    public long XpPayout { get; }

    /// <summary>Without the side bet, which is shown by itself.</summary>
    public long CoinsPayout { get; }

    public SideBetContainer sideBet { get; }

    /// <summary>Null unless the table multiplies its coins by the gap in points.</summary>
    public KavrelsDataContainer? KavrelsData { get; }

    public long KavrelsTotalLoss { get; }

    public float Multiplier { get; } = 1;
}
