namespace LocalServer;

/// <param name="Bonus">The coins for all levels that were passed.</param>
public sealed record LevelUp(int Level, long Bonus);

public static class Levels
{
    /// <summary>The experience that leads from this level to the next.</summary>
    public static int Threshold(int level) => 100 * level;

    /// <summary>The coins for reaching this level.</summary>
    public static long Bonus(int level) => 500L * level;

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
