using System.Text.Json.Nodes;
using static LocalServer.Answers;

namespace LocalServer;

/// <summary>
/// The one place that puts in-app messages together. It asks every feature for its zones and suggestions, applies
/// <see cref="Politeness"/>, and writes the member "ims" of an answer.
/// </summary>
public sealed class Messages : Feature
{
    public const string Path = "/messages";

    private const int CashierEvent = 32;

    /// <summary>The client keeps these events after they have run, so every delivery replaces them. Without any event its banners wouldn't bind.</summary>
    private static readonly MessageEvent[] lastingEvents = [MessageEvent.Login, MessageEvent.StoreClosed, MessageEvent.BackInLobby, MessageEvent.RoundStart];

    private sealed class State
    {
        public DateTimeOffset LoggedIn;

        /// <summary>The name of the sample that this login has got, if any.</summary>
        public string Sample = "";

        /// <summary>The ids of all banners since the login. The answer that takes one away may be lost, so each later one does it too.</summary>
        public List<string> Banners = [];

        /// <summary>Numbers them for good, so that the client knows an answer that a later one has overtaken, even across a login.</summary>
        public int Deliveries;
    }

    [Switch($"The next login gets this sample. GET {Path} lists them.")]
    public string Sample
    {
        get;
        set => field = value == "" || FindSample(value) != null ? value : throw new ArgumentException($"There is no sample '{value}'. GET {Path} lists them.");
    } = "";

    public IEnumerable<MessageSample> Samples => Backend.Features.SelectMany(feature => feature.MessageSamples());

    public override void Map(Commands commands) => commands.Plain("ims", Pull);

    public override void Map(WebRoutes web) => web.Get(Path, () => Samples.ToDictionary(sample => sample.Name, sample => sample.About));

    public override void DefaultSettings(Brand brand, JsonObject settings) => settings["IMSLoadingAbortInterval"] = 20;

    public override void AtLogin(Visit visit, JsonObject answer)
    {
        var state = visit.Player.Of<State>();
        state.LoggedIn = visit.Now;
        state.Sample = Sample;
        state.Banners = [];
        Sample = "";
        answer["ims"] = Deliver(visit, Occasion.Login);
    }

    public override void AfterMatch(Visit visit, MatchResult match, JsonObject endData) => endData["ims"] = Deliver(visit, Occasion.MatchEnd, match);

    /// <summary>Returns the member "ims" for an answer.</summary>
    public JsonObject Deliver(Visit visit, Occasion occasion, MatchResult? match = null, Package? bought = null)
    {
        var state = visit.Player.Of<State>();
        var delivery = new Delivery(visit, occasion) { Match = match, Bought = bought, LoggedIn = state.LoggedIn };
        Politeness.Count(delivery);
        foreach (var feature in Backend.Features)
            feature.AddMessages(delivery);
        Politeness.Apply(delivery, Backend);
        if (state.Sample != "")
            FindSample(state.Sample)?.Add(delivery);
        return Describe(delivery, state);
    }

    private MessageSample? FindSample(string name) => Samples.FirstOrDefault(sample => sample.Name == name);

    // The framework reads the outer status, the game the inner one.
    private JsonObject Pull(Visit visit, Request request)
    {
        Occasion? occasion = request.Int("eId") switch
        {
            CashierEvent => Occasion.Refresh,
            (int)MessageEvent.MissingGems => Occasion.MissingGems,
            _ => null,
        };
        return Success(("ims", occasion is { } asked ? Success(("ims", Deliver(visit, asked))) : Success()));
    }

    private JsonObject Describe(Delivery delivery, State state)
    {
        // A client that comes back to its match gets the deal's messages once more, so they must hold nothing that could be stale by then.
        var isDeal = delivery.Occasion == Occasion.Deal;
        var placed = delivery.Zones.Where(zone => !isDeal || zone.Location.StartsWith('T'));
        var zones = placed.Concat(delivery.Decisions.SelectMany(entry => entry.Decision.Zones)).SelectMany(zone => zone.WithDescendants()).ToList();
        var messages = new JsonObject { ["evs"] = DescribeEvents(delivery) };
        foreach (var zone in zones)
            messages.Part("iZMp")[zone.Id] = zone.Describe(delivery.Visit, Backend);
        var banners = zones.Where(zone => zone.Location != "").Select(zone => zone.Id).ToList();
        var gone = state.Banners.Except(banners).ToList();
        state.Banners = [.. state.Banners.Union(banners)];
        if (isDeal)
            return messages;
        messages["nr"] = ++state.Deliveries;
        messages["rIZs"] = new JsonArray([.. gone.Select(id => JsonValue.Create(id))]);
        if (delivery.Cashier != null)
            messages["bPe"] = MessageTracking.Tracked(delivery.Cashier, delivery.Visit, "cashier");
        return messages;
    }

    /// <summary>Event 4 is never sent empty: the client would take even that for an offer, and leave out its own.</summary>
    private static JsonObject DescribeEvents(Delivery delivery)
    {
        var events = new JsonObject();
        foreach (var id in lastingEvents.Union(delivery.Decisions.Select(entry => entry.Event)))
        {
            var decisions = delivery.Decisions.Where(entry => entry.Event == id).Select(entry => entry.Decision.Describe());
            events[$"{(int)id}"] = new JsonObject { ["des"] = new JsonArray([.. decisions]) };
        }
        return events;
    }
}
