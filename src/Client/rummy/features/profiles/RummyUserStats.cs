using cardGames.models;

namespace rummy.models;

/// <summary>What a player's profile shows.</summary>
public class RummyUserStats : UserStats
{
    public int CurrentWinStreak { get; set; }

    public int LifetimeHighestWinStreak { get; set; }

    public int GamesWon { get; set; }

    public int GamesPlayed { get; set; }

    public int RoundsPlayed { get; set; }

    public int RoundsWon { get; set; }

    public int PercentageOfGins { get; set; }

    public int PercentageOfKnocks { get; set; }

    public string Country { get; set; } = "ZZ";

    public int Level { get; set; } = 1;

    public long XP { get; set; } = 1;

    public long XP_Threshold { get; set; } = 2;

    /// <summary>False while level and experience are the initial values, which say nothing about the player.</summary>
    public bool HasLevel { get; private set; }

    public void SetLevel(int level, long xp, long threshold)
    {
        Level = level;
        XP = xp;
        XP_Threshold = threshold;
        HasLevel = true;
    }
}
