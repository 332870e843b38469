using System.Collections;
using System.Text.Json.Nodes;
using cardGames.comm;
using cardGames.models;
using common;
using common.comm;
using common.models;
using Engine;

namespace cardGames;

// The user's table of owned decks, with a title and a picture for each.
public abstract partial class DeckController
{
    /// <summary>Counts the readings of the inventory. Only the latest may replace the table.</summary>
    private int latestReading;

    /// <summary>The picture of a deck that has none on the content host. Like its cards, it is the coloured one for any id but the classic.</summary>
    public static string BuiltInView(string? deckId) => deckId is null or DEFAULT_DECK_ID ? "deck-classic" : "deck-four";

    public static string BuiltInTitle(string? deckId) => BuiltInView(deckId) + "-title";

    /// <summary>Reads the answer to a request for the inventory, without repeated and built-in ids.</summary>
    /// <returns>Null after a failure.</returns>
    public static List<CardDeckModel>? ReadInventory(bool success, JsonNode? answer) =>
        Answers.TryRead(success, () => CardGamesCommManager.Parser.ParseCardDecksData(answer), out var decks)
            ? [.. decks.Where(deck => deck.ID is not (null or DEFAULT_DECK_ID or DEFAULT_DECK_ID_2)).DistinctBy(deck => deck.ID)]
            : null;

    /// <summary>Gives a user without a table of decks the two built-in ones.</summary>
    public void ListBuiltInDecks()
    {
        if (ModelManager.Instance.GetUser() is { DeckIDtoData.Count: 0 } user)
            user.SetDeckIDtoDataDictionary(BuiltInDecks());
    }

    /// <summary>Rebuilds the user's table of owned decks, which begins with the two built-in ones.</summary>
    public void RequestOwnedDecks()
    {
        ListBuiltInDecks();
        var reading = ++latestReading;
        CardGamesCommManager.Instance.GetOwnedCardDecks((success, answer) =>
        {
            if (ReadInventory(success, answer) is { } decks)
                Run(ListDecks(decks, reading));
            else
                LoggerController.Warning("Decks inventory did not load due to network error");
        });
    }

    private static Dictionary<string, User.DeckData> BuiltInDecks()
    {
        static User.DeckData Data(string id, string name) => new(new() { ID = id, Name = name }, BuiltInTitle(id), BuiltInView(id));
        return new() { [DEFAULT_DECK_ID] = Data(DEFAULT_DECK_ID, "Basic"), [DEFAULT_DECK_ID_2] = Data(DEFAULT_DECK_ID_2, "DefaultDeck_2") };
    }

    private IEnumerator ListDecks(List<CardDeckModel> decks, int reading)
    {
        var table = BuiltInDecks();
        foreach (var deck in decks)
        {
            string? title = null;
            string? view = null;
            Fetch(deck.InventoryTitleAddr, $"Failed to get deck TITLE image from - {deck.Name}", picture => title = picture);
            Fetch(deck.InventoryViewAddr, $"Failed to get deck INVENTORY image from - {deck.Name}", picture => view = picture);
            yield return Wait.Until(() => (title != null && view != null) || reading != latestReading);
            if (reading != latestReading)
                yield break;
            table[deck.ID!] = new(deck, title!, view!);
        }
        if (reading == latestReading)
            ModelManager.Instance.GetUser()?.SetDeckIDtoDataDictionary(table);

        // A picture that is missing has an empty name.
        static void Fetch(string address, string failure, Action<string> done)
        {
            if (address == "")
                done("");
            else
                GetPicture(address, failure, picture => done(picture ?? ""));
        }
    }
}
