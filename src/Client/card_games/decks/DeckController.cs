using cardGames.models;
using common;
using common.models;
using Engine;

namespace cardGames;

/// <summary>Loads the pictures of card decks and knows which decks the player owns.</summary>
public abstract class DeckController : Component
{
    /// <summary>The classic deck. Every player owns it.</summary>
    public const string DEFAULT_DECK_ID = "0";

    /// <summary>The deck with four colours. Every player owns it.</summary>
    public const string DEFAULT_DECK_ID_2 = "1000";

    public const int NUMBER_OF_CARDS_IN_DECK = 52;

    private string? lastLoadedDeckID = DEFAULT_DECK_ID;

    public static DeckController Instance => Singles.Get<DeckController>();

    /// <summary>Raised after every attempt to install a deck, whether it succeeded or not.</summary>
    public event Action? OnDeckChanged;

    public DeckSheet DefaultCards =>
        field ??= MultiAppManager.GetApp() == MultiAppManager.App.Tessora ? DeckSheet.Tiles() : DeckSheet.BuiltIn("classic", back: "card-back-1");

    /// <summary>The pictures of the installed deck; null until a deck has been installed.</summary>
    public DeckSheet? NameToCard { get; protected set; }

    /// <summary>The key of the installed deck's bundle; empty for a built-in deck.</summary>
    protected string bundleName { get; private set; } = "";

    /// <summary>Installs a deck. For null or the installed deck nothing happens, and the callback does not run.</summary>
    /// <param name="OnLoadDeckCompleted">Gets the deck's id, or null after a failure.</param>
    public void LoadDeck(CardDeckModel? deckModel, Action<string?>? OnLoadDeckCompleted = null)
    {
        if (deckModel == null || deckModel.ID == lastLoadedDeckID)
            return;
        if (MultiAppManager.GetApp() == MultiAppManager.App.Tessora && deckModel.ID != DEFAULT_DECK_ID)
        {
            // Tiles have one look, but the choice is still saved for the other brands.
            OnLoadDeckCompleted?.Invoke(deckModel.ID);
            return;
        }
        if (deckModel.ID is not (DEFAULT_DECK_ID or DEFAULT_DECK_ID_2) && !deckModel.BundleAddress.IsNullOrEmpty())
        {
            DownloadDeck(deckModel, OnLoadDeckCompleted);
            return;
        }
        LoadDefaultDeckFromLocal(deckModel.ID);
        bundleName = "";
        lastLoadedDeckID = deckModel.ID;
        OnLoadDeckCompleted?.Invoke(deckModel.ID);
        ModelManager.Instance.SetActiveDeck(deckModel);
        Host.Raise(OnDeckChanged);
    }

    /// <summary>Rebuilds the user's table of owned decks, which begins with the two built-in ones.</summary>
    public void RequestOwnedDecks()
    {
        ModelManager.Instance.GetUser()?.SetDeckIDtoDataDictionary(new()
        {
            [DEFAULT_DECK_ID] = BuiltInData(DEFAULT_DECK_ID, "Basic", "card-classic-spades-ace", "card-back-1"),
            [DEFAULT_DECK_ID_2] = BuiltInData(DEFAULT_DECK_ID_2, "DefaultDeck_2", "card-four-diamonds-ace", "card-back-2"),
        });
        RequestDeckInventory();
    }

    public void NewDeckAwarded(CardDeckModel deck, bool showAwardPopupImmediatly = true) => NotBuilt.Yet();

    /// <summary>Opens the picture of a deck for a cell of goods. Until the deck's own picture is fetched, it is that of any deck.</summary>
    public Node? CreateDeckGoodObject(CardDeckModel deckModel, Node parent) => NotBuilt.YetReturns(Host.Templates.Open("DeckGood", parent));

    public void RefreshDeckOnSessionTimout() => LoadDeck(new CardDeckModel { ID = DEFAULT_DECK_ID });

    /// <summary>Hands a deck's pictures to the table.</summary>
    /// <returns>False if a picture is missing. The installed deck then stays as it is.</returns>
    public abstract bool SetManagerViewSprites(DeckSheet cards);

    public virtual void LoadDefaultDeckFromLocal(string? deckId) => SetManagerViewSprites(DefaultCards);

    protected override void OnCreated()
    {
        if (!Singles.First(this))
            return;
        var background = BackgroundController.Instance;
        background.OnSessionTimeout += RefreshDeckOnSessionTimout;
        AtEnd(() => background.OnSessionTimeout -= RefreshDeckOnSessionTimout);
    }

    private static User.DeckData BuiltInData(string id, string name, string title, string view) => new(new() { ID = id, Name = name }, title, view);

    private static void DownloadDeck(CardDeckModel deck, Action<string?>? completed) => NotBuilt.Yet();

    private static void RequestDeckInventory() => NotBuilt.Yet();
}
