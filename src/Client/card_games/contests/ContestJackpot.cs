using common;
using Engine;

namespace cardGames.models.contests;

/// <summary>The pool, with what it was before: views count up from there.</summary>
public sealed class ContestJackpot
{
    private const int Unknown = -1;

    public int Current_value { get; private set; } = Unknown;

    public int Prev_value { get; private set; } = Unknown;

    /// <summary>What a view shows in the meantime.</summary>
    public int Temporary_value { get; private set; } = Unknown;

    public DateTime Data_update_time { get; private set; }

    public void InitContestJackpot(int prev_value, int curr_value) =>
        (Prev_value, Current_value, Data_update_time) = (prev_value, curr_value, Host.Current.Time.Now.LocalDateTime);

    public void UpdateContestJackpot(int new_curr_value)
    {
        InitContestJackpot(Current_value, new_curr_value);
        LoggerController.Write($"ContestUpdateContestJackpot{{ m_prev_value: {Prev_value}m_curr_value: {Current_value}m_data_update_time: {Data_update_time}}}");
    }

    public void SetTemporaryValue(int tempvalue) => Temporary_value = tempvalue;
}
