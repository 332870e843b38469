using System.Collections;
using common;
using Engine;

namespace cardGames.models.contests;

/// <summary>The pool, with what it was before: views count up from there.</summary>
public sealed class ContestJackpot
{
    private const int Unknown = -1;

    /// <summary>A view replays the rise from the previous value over this time, which is the time until the next figures.</summary>
    private const double SecondsOfRise = 60;

    private const double SecondsPerStep = .03;

    public int Current_value { get; private set; } = Unknown;

    public int Prev_value { get; private set; } = Unknown;

    /// <summary>What a view shows in the meantime.</summary>
    public int Temporary_value { get; private set; } = Unknown;

    public DateTime Data_update_time { get; private set; }

    /// <summary>What the player sees now. Only a rise is replayed.</summary>
    private int Shown
    {
        get
        {
            var rise = Prev_value < 0 ? 0 : Math.Max(0, Current_value - Prev_value);
            var age = (Host.Current.Time.Now.UtcDateTime - Data_update_time).TotalSeconds;
            return (int)(Current_value - rise * (1 - Math.Clamp(age / SecondsOfRise, 0, 1)));
        }
    }

    public void InitContestJackpot(int prev_value, int curr_value) =>
        (Prev_value, Current_value, Data_update_time) = (prev_value, curr_value, Host.Current.Time.Now.UtcDateTime);

    public void UpdateContestJackpot(int new_curr_value)
    {
        InitContestJackpot(Current_value, new_curr_value);
        LoggerController.Write($"ContestUpdateContestJackpot{{ m_prev_value: {Prev_value}m_curr_value: {Current_value}m_data_update_time: {Data_update_time}}}");
    }

    /// <summary>Spares a player who has seen the earlier figures of this pool a fall.</summary>
    public void GoOnFrom(ContestJackpot earlier) => Prev_value = Math.Min(Math.Max(Prev_value, earlier.Shown), Current_value);

    /// <summary>A routine that counts up to the current value, entering the rise where the age of the figures puts it.</summary>
    public IEnumerator CountUp(Action<int> show)
    {
        while (Shown < Current_value)
        {
            show(Shown);
            yield return Wait.Seconds(SecondsPerStep);
        }
        show(Current_value);
    }

    public void SetTemporaryValue(int tempvalue) => Temporary_value = tempvalue;
}
