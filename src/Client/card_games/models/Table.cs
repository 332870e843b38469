namespace cardGames.models;

/// <summary>What every card table has. Local seat 0 is the client.</summary>
public abstract class Table
{
    private int m_curr_round;
    private int m_curr_player_turn;

    /// <summary>Seconds; -1 while no timer is known.</summary>
    public float Time_left_on_timer { get; set; } = -1;

    public float Total_time_on_timer { get; set; } = -1;

    /// <summary>-1 before the first deal.</summary>
    public int Dealer { get; set; } = -1;

    /// <summary>The client's seat number on the server.</summary>
    public int Server_to_local_pos { get; set; }

    public string Game_id { get; set; } = "";

    public int QuitPenalty { get; set; }

    public bool IsCapReachedOrOverriden { get; set; }

    public long KavrelsTotalLoss { get; set; }

    public float QuitMultiplier { get; set; }

    public abstract int ServerToLocalPos(int server_position);

    public abstract int LocalToServerPos(int local_position);

    public abstract void SortPlayerCards();

    public abstract User? GetUser(int index);

    public virtual int GetScore(int index) => 0;

    public int GetRoundNumber() => m_curr_round;

    public void SetRoundNumber(int round) => m_curr_round = round;

    public void IncRoundNumber() => m_curr_round++;

    public int GetPlayerTurnNumber() => m_curr_player_turn;

    public void SetPlayerTurnNumber(int turn) => m_curr_player_turn = turn;

    public void IncPlayerTurnNumber() => m_curr_player_turn++;
}
