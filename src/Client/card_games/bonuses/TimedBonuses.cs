using Engine;

namespace common.models;

/// <summary>A bonus that comes again and again.</summary>
public abstract class TimedBonus : Bonus
{
    private int interval;

    /// <summary>Seconds until the next one, counted from the moment at which they are set.</summary>
    public int Interval
    {
        get => interval;
        set
        {
            interval = value;
            NextBonusTime = Host.Current.Time.Now.UtcDateTime.AddSeconds(value);
        }
    }

    public DateTime NextBonusTime { get; private set; }
}

public sealed class HourlyBonus : TimedBonus
{
    public override BonusTypes Type => BonusTypes.Hourly;
}

/// <summary>Grows with each day in a row.</summary>
public sealed class DailyBonus : TimedBonus
{
    public override BonusTypes Type => BonusTypes.Daily;

    public int Steps { get; set; }

    public int NextStep { get; set; }

    public List<int> ConsecutiveDaysFactor { get; init; } = [];

    public List<int> FriendsFactor { get; init; } = [];

    /// <summary>The coins of each step.</summary>
    public List<long> Pay_table { get; init; } = [];
}
