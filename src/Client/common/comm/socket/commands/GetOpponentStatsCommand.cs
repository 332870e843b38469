using System.Globalization;
using Engine;

namespace common.comm;

/// <summary>The answer to the request for another player's figures.</summary>
public sealed class GetOpponentStatsCommand : OtherQueueCommand
{
    /// <param name="status">0 for success; with any other status the figures are 0 and the statistics null.</param>
    /// <param name="statistics">JSON in the form in which it travels inside a socket message.</param>
    public delegate void StatsDataArrived(int status, int level, long xp, long xpThreshold, long coinBalance, string? statistics);

    private static readonly PerHost<StatsDataArrived?> listeners = new();

    public static event StatsDataArrived? OnStatsDataArrived
    {
        add => listeners.Value += value;
        remove => listeners.Value -= value;
    }

    protected override void Handle(MMessage message)
    {
        var status = message.GetInt(1);
        if (status != 0)
            listeners.Value?.Invoke(status, level: 0, xp: 0, xpThreshold: 0, coinBalance: 0, statistics: null);
        else
            listeners.Value?.Invoke(status, level: message.GetInt(2), xp: WholePart(3), xpThreshold: WholePart(4), coinBalance: WholePart(6), message.GetString(5));

        // A float would round a large balance.
        long WholePart(int position) => (long)decimal.Parse(message.GetString(position), NumberStyles.Float, CultureInfo.InvariantCulture);
    }
}
