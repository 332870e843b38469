using System.Text.Json.Nodes;

namespace LocalServer;

/// <summary>What one player has.</summary>
public sealed class Player
{
    public int Id;

    public long Coins = 25_000;
    public int Level = 1;
    public int Uvs;
    public JsonNode? Avatar;

    /// <summary>Games played, by the game's letter.</summary>
    public Dictionary<string, int> Games = [];

    /// <summary>Gained since the level began.</summary>
    public int Experience;

    public int Gems;

    public HashSet<string> Items = [];

    /// <summary>What the client wants to remember, by its own short keys.</summary>
    public Dictionary<string, JsonNode?> Flags = [];

    /// <summary>Coins that wait to be claimed, by the mission that earned them.</summary>
    public Dictionary<int, long> MissionPrizes = new() { [1] = 1_000 };

    /// <summary>The contests whose prizes have been paid.</summary>
    public HashSet<int> PaidContests = [];

    /// <summary>When each kind of bonus can be claimed again.</summary>
    public Dictionary<int, DateTime> NextBonus = [];
}
