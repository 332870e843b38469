using System.Text.Json.Nodes;

namespace LocalServer;

/// <summary>Somebody who has played for a while, to try what beginners can't see. Every other device begins with no games.</summary>
public static class SamplePlayer
{
    public const string Device = "sample-player";

    /// <summary>Only at the first login: what the player does afterwards counts like anybody's.</summary>
    public static Player Meet(Player player, string device)
    {
        if (device != Device || player.Games.Count > 0)
            return player;
        (player.Level, player.Experience, player.Coins, player.Gems) = (20, 1_160, 62_480, 145);
        player.Games = new() { ["G"] = 412, ["C"] = 97, ["T"] = 33 };
        player.Avatar = new JsonObject { ["n"] = "Anouk", ["me"] = 1, ["d"] = "1|1|0||1_hf01|1_ff01|1_of01|||" };
        return player;
    }
}
