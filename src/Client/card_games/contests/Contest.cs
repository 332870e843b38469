using common.models;
using Engine;

namespace cardGames.models.contests;

/// <summary>A tournament: whoever wins most points at its tables while it runs shares the pool.</summary>
public sealed class Contest
{
    public enum ContestStatus { Completed, Ongoing, Future }

    private List<ContestPlayer>? m_contest_players;

    public event Action? OnContestPlayersUpdated;

    public event Action? OnContestDynamicDataUpdated;

    /// <summary>The paytable can come later than the contest.</summary>
    public event Action? OnPaytableChanged;

    public int Id { get; set; }

    public ContestStatus Status { get; set; }

    public int Duration_sec { get; set; }

    public DateTime Time_to_switch_status { get; set; }

    /// <summary>Seconds after the switch until the server has the new state.</summary>
    public int GraceTime { get; set; }

    /// <summary>In seconds since 1970.</summary>
    public long EndTime { get; set; }

    /// <summary>The player's place.</summary>
    public int Rank { get; set; }

    public int Total_players { get; set; }

    /// <summary>The players next to the player's own place.</summary>
    public List<ContestPlayer> Contest_players_mini_leaderboard_rank { get; set; } = [];

    public List<ContestPlayer> Contest_players_mini_leaderboard_top3 { get; set; } = [];

    /// <summary>All players; null until they are fetched.</summary>
    public List<ContestPlayer>? Contest_players
    {
        get => m_contest_players;
        set
        {
            m_contest_players = value;
            if (value != null)
                Host.Current.Raise(OnContestPlayersUpdated);
        }
    }

    /// <inheritdoc cref="Contest_players"/>
    public List<ContestPlayer>? ContestPlayers { get => Contest_players; set => Contest_players = value; }

    public List<int> Paytable_Ids { get; set; } = [];

    public int Coins_paytable_id => Paytable_Ids[0];

    public ContestPaytable? Contest_Paytable
    {
        get;
        set
        {
            field = value;
            Host.Current.Raise(OnPaytableChanged);
        }
    }

    public ContestJackpot Contest_jackpot { get; } = new();

    public int Pool_prize => Contest_jackpot.Current_value;

    /// <summary>How often the entry a won match counts.</summary>
    public float WinFactor { get; set; }

    public float LoseFactor { get; set; }

    public bool Remind_me { get; set; } = true;

    /// <summary>The tables that count.</summary>
    public TableFilterData? TableFilterData { get; set; }

    /// <summary>It is over, but its results are not in yet.</summary>
    public bool Is_calculating_results => Status == ContestStatus.Ongoing && Time_to_switch_status < Host.Current.Time.Now.UtcDateTime;

    public void SetContestJackpot(int prev_value, int curr_value) => Contest_jackpot.InitContestJackpot(prev_value, curr_value);

    public void UpdateDynamicData(int curr_jackpot_value, int rank, int total_players)
    {
        Rank = rank;
        Total_players = total_players;
        Contest_jackpot.UpdateContestJackpot(curr_jackpot_value);
        Host.Current.Raise(OnContestDynamicDataUpdated);
    }
}
