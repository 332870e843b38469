namespace LocalServer;

/// <param name="Bonus">The coins for all levels that were passed.</param>
public sealed record LevelUp(int Level, long Bonus);

public static class Levels
{
    /// <summary>For a win with a buy-in of 100. It grows with the buy-in's square root.</summary>
    private const int BaseExperience = 150;

    /// <summary>The level at which the last feature opens.</summary>
    private const int LastFeature = 17;

    /// <summary>The experience that leads from this level to the next. Once all features are open, the dear tables would bring a level for each match.</summary>
    public static int Threshold(int level) => level < LastFeature ? 100 * level : 10 * level * level;

    /// <summary>The coins for reaching this level.</summary>
    public static long Bonus(int level) => 500L * level;

    public static int ExperienceFor(Player player, MatchResult result)
    {
        var forWin = (int)(BaseExperience * Math.Sqrt(result.BuyIn / 100.0));
        var earned = result.Outcome switch
        {
            MatchOutcome.Won => forWin,
            MatchOutcome.Lost => forWin * 2 / 3,
            _ => 0,
        };
        // The end screen announces one level, so no match brings two.
        var toSecondLevel = Threshold(player.Level) - player.Experience + Threshold(player.Level + 1);
        return Math.Max(0, Math.Min(earned, toSecondLevel - 1));
    }

    internal static LevelUp? Gain(Player player, int experience)
    {
        if (experience == 0)
            return null;
        var before = player.Level;
        var bonus = 0L;
        player.Experience += experience;
        while (player.Experience >= Threshold(player.Level))
        {
            player.Experience -= Threshold(player.Level);
            player.Level++;
            bonus += Bonus(player.Level);
        }
        player.Coins += bonus;
        return player.Level > before ? new(player.Level, bonus) : null;
    }
}
