using common;

namespace cardGames.models;

/// <summary>The coins that a match has won or lost by points, at a table that pays for them.</summary>
public sealed class SideBetContainer
{
    /// <param name="match">Null if its table has no side bet.</param>
    /// <param name="payout">Negative for the loser.</param>
    /// <param name="isCapReached">The server has cut the payout down to the table's cap, or to what the loser had.</param>
    public SideBetContainer(Match? match, long payout, bool isCapReached)
    {
        if (match == null)
            return;
        Payout = Math.Abs(payout);
        Factor = match.Coins4PointsFactor;
        if (Factor < 1)
        {
            LoggerController.Error("current C4P match has coins factor of 0!!! CHECK THE DB");
            return;
        }
        PointsDiff = (int)(Payout / Factor);
        MaximumCoinsReached = isCapReached;
        HasLostAll = isCapReached && payout < 0 && Payout < match.Coins4PointsCap;
        HasActiveSideBet = true;
        if (isCapReached)
            return;
        Cap = (int)Math.Min(match.Coins4PointsCap, ModelManager.Instance.GetUser()!.GetCoins());
        WarnOfStrangePayout(match.GetID(), payout);
    }

    public bool HasActiveSideBet { get; }

    /// <summary>The points that the summary shows.</summary>
    public int PointsDiff { get; private set; }

    /// <summary>Coins for a point.</summary>
    public int Factor { get; }

    /// <summary>Never negative.</summary>
    public long Payout { get; }

    public bool MaximumCoinsReached { get; }

    /// <summary>The player has lost all that he had, and would have lost more.</summary>
    public bool HasLostAll { get; }

    /// <summary>0 when <see cref="MaximumCoinsReached"/> is true.</summary>
    public int Cap { get; }

    public void OverridePoints(int diff) => PointsDiff = diff;

    private void WarnOfStrangePayout(string? matchId, long signedPayout)
    {
        if (Payout == 0)
            LoggerController.Warning("payout was 0, while possible it really shouldn't happen. bad data from server for match: " + matchId);
        if (Payout >= Cap)
        {
            LoggerController.Warning($"c4p payout of {signedPayout} is beyond the cap of {Cap}. bad data from server for match: {matchId}");
            LoggerController.Write("if the player lost all his money this will trigger but this is false-positive!");
        }
        if (Payout < Factor)
            LoggerController.Warning($"factor = {Factor} > cap = {Cap}. cap should've been set to reach? table ID: {matchId}");
    }
}
