using System.Text.Json.Nodes;
using static LocalServer.Answers;

namespace LocalServer;

/// <summary>Lists a player's decks and remembers the one that he prefers.</summary>
public sealed class Decks : Feature
{
    public const string Classic = "0";
    public const string Coloured = "1000";

    private const int FirstDecksDecision = 70;

    private sealed class State
    {
        public string Preferred = Classic;
    }

    [Switch("The bundles of decks are described with one that lacks most cards.")]
    public bool AreShortOfCards { get; set; }

    public override void Map(Commands commands)
    {
        commands.Signed("getDeckInventory", (visit, _) => Success(("cDINy", new JsonArray([.. visit.Player.Belongings.Decks.Order().Select(Describe)]))));
        commands.Signed("setPreferredDeck", Prefer);
    }

    public override void AtFirstLogin(Visit visit)
    {
        if (visit.Player.IsSample)
            visit.Give(new() { Decks = [DeckDesign.Seaside.Id, DeckDesign.Midnight.Id] });
    }

    public override void AtLogin(Visit visit, JsonObject answer) => answer["pCDk"] = Describe(PreferredBy(visit.Player));

    public override IEnumerable<MessageSample> MessageSamples() =>
        [new("first-deck", "The choice between the two built-in decks.", delivery => delivery.Open(MessageEvent.Login, new(FirstDecksDecision, [])))];

    /// <summary>False if the player has the deck already, or plays with tiles.</summary>
    public static bool CanBeGiven(Visit visit, DeckDesign design) => visit.Brand != Brand.Tessora && !visit.Player.Belongings.Decks.Contains(design.Id);

    public static string PreferredBy(Player player) => player.Of<State>().Preferred;

    private static JsonObject Prefer(Visit visit, Request request)
    {
        var id = request.Text("id");
        if (id is not (Classic or Coloured) && !visit.Player.Belongings.Decks.Contains(id))
            return Failure(NotAllowed, $"The player doesn't own the deck '{id}'.");
        visit.Player.Of<State>().Preferred = id;
        return Success();
    }

    private JsonObject Describe(string id)
    {
        var record = DeckDesign.Describe(id);
        if (AreShortOfCards && record["cDASs"] is JsonObject addresses)
            addresses["bue"] = "Decks/short.bundle";
        return record;
    }
}
