namespace cardGames.models;

/// <summary>Where the player stood before the match.</summary>
public class LastProgress(long xp, long levelXP, int level, long coins)
{
    public long XP { get; } = xp;

    public long LevelXP { get; } = levelXP;

    public int Level { get; } = level;

    public long Coins { get; } = coins;

    public int Diamonds { get; set; }
}
