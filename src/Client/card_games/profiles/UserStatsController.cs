using System.Text.Json.Nodes;
using cardGames.comm;
using cardGames.models;
using common;
using Engine;

namespace cardGames;

/// <summary>Reads and keeps the statistics that a profile shows.</summary>
public class UserStatsController : Component
{
    public static UserStatsController Instance => Singles.Get<UserStatsController>();

    protected override void OnCreated() => Singles.First(this);

    public virtual UserStats ParseUserStats(JsonNode? node) => NotBuilt.YetReturns(CardGamesCommManager.Instance.CreateUserStats());
}
