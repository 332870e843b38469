namespace LocalServer;

/// <summary>What the loser of a match pays the winner.</summary>
/// <param name="Extra">The coins on top of the buy-in.</param>
/// <param name="IsCapped">True if the table's cap or the loser's balance has set the amount.</param>
internal sealed record Stake(long BuyIn, long Extra, double Multiplier, bool IsCapped)
{
    public long Total => BuyIn + Extra;

    /// <param name="balance">What the loser has beside his buy-in.</param>
    public static Stake OfDefeat(TableOffer table, int gap, long balance) => Of(table, Segment(table, gap), gap, balance);

    /// <summary>At a kavrels table a quit costs one segment more than a defeat would now, or it would be the cheap way out of a bad hand.</summary>
    /// <param name="gap">The points by which the quitter is behind; below 0 if he leads.</param>
    public static Stake OfQuit(TableOffer table, int gap, long balance) => Of(table, Segment(table, gap) + 1, table.QuitPenalty, balance);

    private static int Segment(TableOffer table, int gap) => table.Kavrels.Count(step => step.Threshold <= gap);

    private static Stake Of(TableOffer table, int segment, int points, long balance)
    {
        if (table.IsKavrels)
        {
            var multiplier = table.Kavrels[Math.Min(segment, table.Kavrels.Count - 1)].Multiplier;
            var extra = (long)Math.Round(table.BuyIn * (multiplier - 1));
            return new(table.BuyIn, Math.Min(extra, balance), multiplier, IsCapped: extra > balance);
        }
        var bet = (long)points * table.CoinsPerPoint;
        var most = Math.Min(table.Cap, balance);
        return new(table.BuyIn, Math.Min(bet, most), Multiplier: 1, IsCapped: table.IsForPoints && bet >= most);
    }
}
