using System.Text.Json.Nodes;

namespace LocalServer;

/// <summary>A package as a message shows it.</summary>
/// <param name="More">What it gives more than the cashier's cheapest package would for the same money, in percent.</param>
public sealed record ZoneOffer(Package Package, int More = 0);

/// <summary>The client's numbers for what a click does. Add those that your zones need.</summary>
public static class ZoneAction
{
    public const int Store = 1;
    public const int Buy = 2;
    public const int OpenChild = 4;
    public const int OpenUrl = 6;
    public const int Close = 12;
    public const int OpenTable = 17;
    public const int ClaimBonus = 18;
    public const int Contests = 24;
    public const int Video = 26;
    public const int DailyMissions = 27;
    public const int ClaimPictureBonus = 36;
    public const int Piggy = 37;
    public const int PiggyInfo = 38;
    public const int BuyItem = 39;
    public const int Update = 42;
    public const int SlotMachine = 43;
    public const int DailyVideo = 48;
    public const int HourlyVideo = 49;
    public const int LevelUpVideo = 50;
    public const int LosingStreakVideo = 51;
    public const int Quest = 52;
    public const int VariantRoom = 57;
    public const int VariantRoomTables = 58;
}

/// <summary>One in-app message: a popup, a banner, or data that a screen of the client looks up.</summary>
/// <param name="Id">Comes back as the metadata of impressions, claims and purchases.</param>
public sealed record Zone(string Id)
{
    /// <summary>The code by which the client chooses the popup or the banner's injector.</summary>
    public string Template { get; init; } = "";

    /// <summary>A zone with a location is a banner.</summary>
    public string Location { get; init; } = "";

    /// <summary>The path of a picture or bundle on the content host.</summary>
    public string Source { get; init; } = "";

    /// <summary>One of <see cref="ZoneAction"/>.</summary>
    public int Action { get; init; } = ZoneAction.Close;

    /// <summary>Each gives an action value and a content entry, and is put on sale when the zone is sent.</summary>
    public IReadOnlyList<ZoneOffer> Offers { get; init; } = [];

    /// <summary>Action values after those of the offers.</summary>
    public IReadOnlyList<string> Values { get; init; } = [];

    /// <summary>Content entries after those of the offers.</summary>
    public IReadOnlyList<JsonObject> Content { get; init; } = [];

    /// <summary>They are sent with this zone.</summary>
    public IReadOnlyList<Zone> Children { get; init; } = [];

    /// <summary>The client counts down to it. Name only a time at which the zone really ends.</summary>
    public DateTimeOffset? Ends { get; init; }

    /// <summary>"X" has a close button, "L" a decline button, "W" and "N" have neither.</summary>
    public string CloseButton { get; init; } = "X";

    /// <summary>In a location with several banners the highest comes first.</summary>
    public int Order { get; init; }

    public IReadOnlyDictionary<string, string> Options { get; init; } = new Dictionary<string, string>();

    /// <summary>True if it asks for money or leads to something that does.</summary>
    public bool Sells => Offers.Count > 0 || Action is ZoneAction.Store or ZoneAction.Buy or ZoneAction.Piggy || Children.Any(child => child.Sells);

    internal IEnumerable<Zone> WithDescendants() => Children.SelectMany(child => child.WithDescendants()).Prepend(this);

    internal JsonObject Describe(Visit visit, Backend backend)
    {
        var values = Offers.Select(offer => backend.Get<Shop>().Offer(visit, offer.Package)).Concat(Values.Select(value => new JsonObject { ["vae"] = value }));
        var zone = new JsonObject
        {
            ["tId"] = Template,
            ["lon"] = Location,
            ["mTe"] = Location == "" ? "P" : "B",
            ["mDa"] = Id,
            ["src"] = Source == "" ? "" : backend.Hosted.Stamped(Source),
            ["iBe"] = Source.EndsWith(".bundle", StringComparison.Ordinal) ? 1 : 0,
            ["cBn"] = CloseButton,
            ["orr"] = Order,
            ["acn"] = new JsonObject { ["id"] = Action, ["vas"] = new JsonArray([.. values]) },
            ["chn"] = new JsonArray([.. Children.Select(child => JsonValue.Create(child.Id))]),
            ["dCt"] = new JsonObject { ["cot"] = new JsonArray([.. Offers.Select(Describe), .. Content.Select(entry => entry.DeepClone())]) },
            ["oPs"] = new JsonObject(Options.Select(option => KeyValuePair.Create(option.Key, (JsonNode?)option.Value))),
        };
        if (Ends is { } end)
            zone["vLt"] = new JsonObject { ["exs"] = end.ToUnixTimeSeconds(), ["iVe"] = 1 };
        return MessageTracking.Tracked(zone, visit, Id);
    }

    // Banners read the coins from "gds", popups from the goods list.
    private static JsonObject Describe(ZoneOffer offer)
    {
        var package = offer.Package;
        var entry = new JsonObject { ["cot"] = package.Price, ["pMe"] = offer.More, ["gds"] = package.Goods.Coins };
        if (package.Outcomes.Count == 0)
            entry["gLt"] = package.Goods.Describe();
        else if (package.Outcomes[0].Factor == 0)
            entry["gSLt"] = new JsonArray([.. package.Outcomes.Select(outcome => outcome.Goods.Describe())]);
        else
            entry["gLt"] = new JsonArray([.. package.Outcomes.SelectMany(DescribeWithFactor)]);
        return entry;
    }

    private static IEnumerable<JsonNode?> DescribeWithFactor(DrawOutcome outcome) => outcome.Goods.Describe().ToList().Select(good =>
    {
        var entry = good!.DeepClone();
        if (entry["gTe"]!.ToString() == "C")
            entry["far"] = outcome.Factor;
        return entry;
    });
}
