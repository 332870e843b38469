using System.Text.Json.Nodes;
using cardGames.models;
using Engine;

namespace cardGames;

/// <summary>Reads the statistics that a profile shows. The server keeps them; the device has no copy.</summary>
public abstract class UserStatsController : Component
{
    public static UserStatsController Instance => Singles.Get<UserStatsController>();

    public abstract UserStats ParseUserStats(JsonNode? node);

    protected override void OnCreated() => Singles.First(this);
}
