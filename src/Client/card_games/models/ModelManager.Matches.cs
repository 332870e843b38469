namespace cardGames.models;

public abstract partial class ModelManager
{
    private const string FallbackWorld = "1";

    private ActiveMatch? m_active_match;
    private long m_old_xp;
    private long m_old_level;

    /// <summary>The lobby's place for the world with the <see cref="InitialWorldId"/>.</summary>
    public int InitalWorldId;

    /// <summary>The world on which the lobby opens.</summary>
    public string? InitialWorldId { get; set; }

    /// <summary>The index of the world on which the lobby opened in the end, counted from 1.</summary>
    public int CalculatedWorldID { get; set; }

    /// <summary>In the lobby's order.</summary>
    public List<World>? Worlds { get; set; }

    /// <summary>The server's id of the game that table commands belong to.</summary>
    public string? LastGameID { get; set; }

    /// <summary>The latest match whose price the player's coins and vouchers lack already.</summary>
    public string? PaidGameID { get; set; }

    /// <summary>The table joined last, by its id in the lobby.</summary>
    public string? LastTableID { get; set; }

    public int TotalNumOfGames { get; set; }

    public bool IS_KNOCK_ACTIVE { get; set; }

    /// <summary>Where the player stood before the match.</summary>
    public LastProgress? LastProgress { get; private set; }

    public long Old_threshold { get; set; }

    public World? GetFirstWorld => Worlds?.Find(world => world.WorldType == World.WorldTypes.Regular);

    public World? GetWorldById(string? worldId) =>
        Worlds?.Find(world => world.GetID() == worldId) ?? Worlds?.Find(world => world.GetID() == FallbackWorld);

    public abstract SingleMatch? GetSingleMatch(string? match_id);

    public Table? GetTable() => m_table;

    public void SetTable(Table? table) => m_table = table;

    public ActiveMatch? GetActiveMatch() => m_active_match;

    public void SetActiveMatch(ActiveMatch? match) => m_active_match = match;

    public long GetOldXP() => m_old_xp;

    public void SetOldXP(long xp) => m_old_xp = xp;

    public long GetOldLevel() => m_old_level;

    public void SetOldLevel(long level) => m_old_level = level;

    public void SaveLastProgress() => LastProgress = new(m_old_xp, Old_threshold, (int)m_old_level, m_user?.ShownCoins ?? 0);
}
