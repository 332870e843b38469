using System.Text.Json.Nodes;

namespace LocalServer;

/// <summary>The answer that carries a delivery.</summary>
public enum Occasion { Login, Deal, MatchEnd, Purchase, Claim, Refresh, MissingGems }

/// <summary>The moments that the client announces.</summary>
public enum MessageEvent
{
    Login = 1,
    EndOfMatch = 2,
    MissingCoins = 4,
    Purchase = 5,
    StoreClosed = 6,
    BackInLobby = 11,
    BonusClaimed = 12,
    RoundStart = 13,
    MissingGems = 25,
    MatchResult = 26,
    MiniGameClosed = 36,
}

/// <summary>What the client is to open at an event.</summary>
/// <param name="Id">The client's number for it.</param>
public sealed record Decision(int Id, IReadOnlyList<Zone> Zones)
{
    /// <summary>Hands out the prizes of a finished quest.</summary>
    public const int QuestAward = 60;
    public const int TimedEvent = 47;
    public const int TimedEventSecond = 48;

    private const int Popups = 1;
    private const int Store = 7;

    /// <summary>For a decision that opens a screen of the client which asks for money.</summary>
    public bool Sells { get; init; }

    public bool IsOffer => Sells || Id == Store || Zones.Any(zone => zone.Sells);

    public static Decision Popup(Zone zone) => new(Popups, [zone]);

    public static Decision OpenStore() => new(Store, []);

    internal JsonObject Describe() => new() { ["id"] = Id, ["iZs"] = new JsonArray([.. Zones.Select(zone => JsonValue.Create(zone.Id))]) };
}

/// <summary>Messages that a switch gives to a login, for as long as it lasts. The rules of politeness don't apply to them.</summary>
/// <param name="Add">Runs for each delivery, after all features.</param>
public sealed record MessageSample(string Name, string About, Action<Delivery> Add)
{
    /// <summary>A sample whose popup opens after the login.</summary>
    public static MessageSample AtLogin(string name, string about, Func<Delivery, Zone> popup) =>
        new(name, about, delivery => delivery.Open(MessageEvent.Login, Decision.Popup(popup(delivery))));
}

/// <summary>Collects the messages for one answer. Features fill it in <see cref="Feature.AddMessages"/>.</summary>
public sealed class Delivery
{
    internal Delivery(Visit visit, Occasion occasion)
    {
        Visit = visit;
        Occasion = occasion;
    }

    public Visit Visit { get; }

    public Occasion Occasion { get; }

    /// <summary>The match that has just ended; null on other occasions.</summary>
    public MatchResult? Match { get; internal init; }

    /// <summary>The package that has just been credited; null on other occasions.</summary>
    public Package? Bought { get; internal init; }

    /// <summary>The time of the latest login, from which samples count their ends.</summary>
    public DateTimeOffset LoggedIn { get; internal init; }

    /// <summary>Null leaves the client's cashier as it is.</summary>
    public JsonObject? Cashier { get; set; }

    internal List<Zone> Zones { get; } = [];

    internal List<(Decision Decision, Action? WhenChosen)> Suggestions { get; } = [];

    internal List<(MessageEvent Event, Decision Decision)> Decisions { get; } = [];

    /// <summary>Adds a banner, or a zone that no event opens.</summary>
    public void Add(Zone zone) => Zones.Add(zone);

    /// <summary>Asks for something to open by itself after this login, or on the way back from this match. <see cref="Politeness"/> chooses one or none.</summary>
    /// <param name="whenChosen">Runs if it is sent. The player may still miss it for another match: <see cref="Feature.WhenSeen"/> tells that he hasn't.</param>
    public void Suggest(Decision decision, Action? whenChosen = null) => Suggestions.Add((decision, whenChosen));

    /// <summary>Opens something at an event, whatever the rules say. It is for samples, and for the next step of what the player himself has begun.</summary>
    public void Open(MessageEvent at, Decision decision) => Decisions.Add((at, decision));
}
