using common.utils;
using rummy.models;

namespace rummy.views;

/// <summary>Says what a match can cost, before the player pays for it.</summary>
public static class MatchCost
{
    /// <returns>Such as "20K entry, up to 100K if you lose".</returns>
    public static string Write(RummySitAndGoMatch match, bool paysByVoucher)
    {
        var entry = paysByVoucher ? "Free entry" : $"{FormatUtils.FormatBuyIn(match.Buy_in)} entry";
        return WriteDefeat(match, paysByVoucher) is { } defeat ? $"{entry}, {defeat}" : entry;
    }

    /// <returns>Null where a defeat costs no more than the entry.</returns>
    public static string? WriteDefeat(RummySitAndGoMatch match, bool paysByVoucher)
    {
        if (match.PaysForPoints)
            return $"and {FormatUtils.FormatBuyIn(match.Coins4PointsFactor)} for each point if you lose";
        if (match.MaxMultiplier <= 1)
            return null;
        // A voucher pays the entry once, and the multiplier may count it several times.
        var entriesToPay = match.MaxMultiplier - (paysByVoucher ? 1 : 0);
        return $"up to {FormatUtils.FormatBuyIn((long)Math.Round(match.Buy_in * (double)entriesToPay))} if you lose";
    }
}
