using System.Text.Json.Nodes;
using cardGames.models;
using cardGames.models.contests;
using common.models;

namespace cardGames.comm;

/// <summary>What the server's answers mean for features that show or use it. Each feature adds its own handler.</summary>
public sealed class FeaturePorts
{
    /// <summary>The player is logged in and known to the store.</summary>
    public Action? LoggedIn { get; set; }

    /// <summary>The shop has new offers; with none the old ones stand for another while.</summary>
    public Action<Cashier?>? CashierArrived { get; set; }

    /// <summary>How many packs of cards the player has been given.</summary>
    public Action<int>? PacksArrived { get; set; }

    public Action<CardDeckModel>? DeckArrived { get; set; }

    /// <summary>The time of the daily mission begins to run.</summary>
    public Action<Mission>? DailyMissionArrived { get; set; }

    public Action<List<ClaimMissionData>>? MissionsToClaimArrived { get; set; }

    /// <summary>A mission for one occasion has made progress.</summary>
    public Action? AdHocMissionChanged { get; set; }

    public Action<ClaimContestData>? ContestPrizeArrived { get; set; }

    /// <summary>The contests that developers see in place of the server's.</summary>
    public JsonNode? FakeContests { get; set; }

    /// <summary>Reads what a profile shows.</summary>
    public Func<JsonNode?, UserStats>? ParseUserStats { get; set; }
}
