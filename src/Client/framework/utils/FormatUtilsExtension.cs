using System.Collections;
using Engine;
using Velmora.Bits.SharedAssets.Utilities;

namespace Velmora.Bits.SharedAssets;

/// <summary>Texts for amounts and countdowns, as the framework's features show them.</summary>
public static class FormatUtilsExtension
{
    /// <summary>"99,999", "250K", "1.23M". There is no step for billions.</summary>
    public static string FormatAmount(long price) => price switch
    {
        < 100_000 => FormatBalance(price),
        < 1_000_000 => $"{price:#,#,K}",
        _ => $"{price:#,#,,.##M}",
    };

    public static string FormatBalance(long price) => $"{price:#,##0}";

    /// <summary>A fraction as a percentage; halves go to the even neighbour.</summary>
    public static float FormatPercentage(float floatingNumber, int decimalDigits = 2)
    {
        var factor = MathF.Pow(10, decimalDigits);
        return MathF.Round(floatingNumber * 100 * factor) / factor;
    }

    public static int FormatRoundedPercentage(float floatingNumber) => (int)MathF.Round(MathF.Round(floatingNumber * 10_000) / 100);

    /// <summary>Hours, minutes and seconds up to <paramref name="d"/> days; beyond that the nearest number of days.</summary>
    public static string TimespanToDays(TimeSpan ts, int d) => ts.TotalDays <= d ? DateUtils.Digits((int)ts.TotalHours, ts) : $"{DateUtils.RoundedDays(ts)} Days";

    /// <inheritdoc cref="DateUtils.CountDown"/>
    public static IEnumerator RunTimerDaysFormat(TimeSpan ts, int days, Text timer, string? prefix = "", Action? onTimerEnded = null) =>
        DateUtils.CountDown(ts, timer, prefix, left => TimespanToDays(left, days), onTimerEnded);
}
