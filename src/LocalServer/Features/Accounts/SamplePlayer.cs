namespace LocalServer;

/// <summary>
/// Somebody who has played for a while, to try what beginners can't see. Each feature gives her what she needs of it
/// in <see cref="Feature.AtFirstLogin"/>; what she does afterwards counts like anybody's.
/// </summary>
public static class SamplePlayer
{
    public const string Device = "sample-player";

    internal static void SetUp(Player player)
    {
        player.Level = 20;
        player.Experience = 1_160;
        player.Coins = 62_480;
        player.Belongings.Gems = 145;
    }
}
