using System.Text.Json.Nodes;
using common.ims.model;

namespace common.models;

/// <summary>What the shop offers.</summary>
public sealed class Cashier
{
    public List<CashierItem> Cashier_packages { get; init; } = [];

    public string CashierVersion { get; init; } = "";

    /// <summary>How long the offers stand, and where the countdown is shown.</summary>
    public IMSViewLimit? TimerData { get; init; }

    /// <summary>Where the content host keeps a shop screen of its own for these offers.</summary>
    public string Custom_bundle_path { get; init; } = "";

    /// <summary>The group of prices into which the server has put the player.</summary>
    public int Optimum_group { get; init; }

    /// <summary>Goes back to the server with every purchase.</summary>
    public string ImsMetadata { get; init; } = "";

    /// <summary>Seconds until the offers are fetched anew; -1 for never.</summary>
    public float IntervalTimer { get; init; }

    public JsonObject? TrackingData { get; init; }

    public bool TrackImpressions { get; init; }

    public bool TrackClicks { get; init; }
}

/// <summary>One package of the shop.</summary>
public sealed class CashierItem
{
    public string? Id { get; init; }

    public string? Price { get; init; }

    /// <summary>The package's id at the store.</summary>
    public string External_id { get; init; } = "";

    /// <summary>What the package gives more than usual, in percent.</summary>
    public int Bonus { get; init; }

    public bool Best_value { get; init; }

    public bool Most_popular { get; init; }

    public IMSActionValue? ImsActionValue { get; init; }

    public IMSGoodsList? GoodsList { get; init; }

    public override string ToString() => $"[CashierItem: Id={Id}]";
}
