using cardGames.comm;
using cardGames.models;
using cardGames.views;
using common;
using common.models;
using Engine;
using rummy.controllers;

namespace cardGames;

/// <summary>Loads the pictures of card decks and knows which decks the player owns.</summary>
public abstract partial class DeckController : Component
{
    /// <summary>The classic deck. Every player owns it.</summary>
    public const string DEFAULT_DECK_ID = "0";

    /// <summary>The deck with four colours. Every player owns it.</summary>
    public const string DEFAULT_DECK_ID_2 = "1000";

    /// <summary>Decks have no versions: a changed deck gets a new address.</summary>
    public const string BundleVersion = "-1";

    public const int NUMBER_OF_CARDS_IN_DECK = 52;

    private const double LongestWaitingSeconds = 60;

    /// <summary>The controller's own share of the installed deck's bundle; null for a built-in deck.</summary>
    private Bundle? installedBundle;

    private Routine? download;

    /// <summary>Takes away the waiting sign of the latest download.</summary>
    private Action? endWait;

    protected DeckController() => AtEnd(() => installedBundle?.Release());

    public static DeckController Instance => Singles.Get<DeckController>();

    /// <summary>Raised after every attempt to install a deck, whether it succeeded or not.</summary>
    public event Action? OnDeckChanged;

    public string? lastLoadedDeckID { get; private set; } = DEFAULT_DECK_ID;

    public DeckSheet DefaultCards { get; } = DeckSheet.BuiltIn("classic", back: "card-back-1");

    /// <summary>The pictures of the installed deck; null until a deck has been installed.</summary>
    public DeckSheet? NameToCard { get; protected set; }

    /// <summary>Installs a deck, in place of any that is still loading. The callback does not run if nothing changes, or if the load is replaced.</summary>
    /// <param name="OnLoadDeckCompleted">Gets the deck's id, or null after a failure.</param>
    public void LoadDeck(CardDeckModel? deckModel, Action<string?>? OnLoadDeckCompleted = null)
    {
        if (deckModel == null)
            return;
        var replacesDownload = DropDownload();
        if (deckModel.ID == lastLoadedDeckID)
        {
            // A login makes its deck the active one before it has loaded, so the installed deck must take that place back.
            if (replacesDownload)
                Announce(deckModel, OnLoadDeckCompleted);
            return;
        }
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
        Keep(deckModel, bundle: null, OnLoadDeckCompleted);
    }

    /// <summary>The callback for a deck that the player has chosen: saves the choice, or tells him that the deck didn't load.</summary>
    public void LoadDeckCompleted(string? deckId, PopupBase? askedFrom = null)
    {
        if (deckId.IsNullOrEmpty())
            PopupTiming.Instance.ShowAnswer(() =>
                PopupManager.Instance.ShowMessagePopup("There was an issue loading your deck. please try again later", AddMode.ShowAndKeep), askedFrom);
        else
            CardGamesCommManager.Instance.SetPreferredDeck(deckId);
    }

    /// <summary>The player has it at once, and unwraps it after all that he is looking at, such as a match or the result of the purchase that has brought it.</summary>
    public void NewDeckAwarded(CardDeckModel deck)
    {
        var state = CardGamesStateController.Instance;
        state.SetNumberOfNewDecks(state.GetNumberOfNewDecks() + 1);
        ModelManager.Instance.NewDecks++;
        RequestOwnedDecks();
        PopupTiming.Instance.Owe(
            () => CardGamesPopupManager.Instance.ShowNewCardDeckClaimPopup(deck, AddMode.DontShowIfPopupShown), comesOnce: true, opensAfterMatch: true);
    }

    /// <summary>Opens the picture of a deck for a cell of goods. It spins until the deck's own picture has come.</summary>
    public Node? CreateDeckGoodObject(CardDeckModel deckModel, Node parent)
    {
        var item = Host.Templates.Open("DeckGood", parent).Get<CardDeckGoodsViewItem>()!;
        if (CardDeckModelUtils.IsNullOrEmpty(deckModel))
        {
            LoggerController.Error("bad deck model - couldn't create deck good item");
            return item.Node;
        }
        GetPicture(deckModel.GoodsViewAddr, $"Can't find deck image with id: {deckModel.ID}", picture =>
        {
            if (picture != null && item.IsAlive())
                item.SetImage(picture);
        });
        return item.Node;
    }

    /// <summary>Fetches one of a deck's pictures from the content host.</summary>
    /// <param name="done">Gets null after a failure, which is logged with that text.</param>
    public static void GetPicture(string address, string failure, Action<string?> done)
    {
        var assets = RemoteAssetManager.instance;
        assets.GetImage(assets.CdnBase, address, userData: null, (picture, _, _) =>
        {
            if (picture == null)
                LoggerController.Error(failure);
            done(picture);
        });
    }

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

    private void DownloadDeck(CardDeckModel deck, Action<string?>? completed)
    {
        // Over a match the sign would take the player's moves. He sees by the cards when the deck has come.
        endWait = PopupTiming.Instance.IsPlayerOccupied ? null : CardGamesPopupManager.Instance.AwaitAnswer(LongestWaitingSeconds);
        var assets = RemoteAssetManager.instance;
        download = Run(assets.LoadAssetBundle(
            assets.CdnBase, deck.BundleAddress, BundleVersion, (bundle, _) => Install(bundle), onAssetLoadStopped: () => Install(null)));

        void Install(Bundle? bundle)
        {
            download = null;
            endWait?.Invoke();
            if (bundle != null && SetManagerViewSprites(DeckSheet.Of(bundle)))
            {
                Keep(deck, bundle, completed);
                return;
            }
            bundle?.Release();
            completed?.Invoke(null);
            Host.Raise(OnDeckChanged);
        }
    }

    /// <summary>Returns false if no deck was loading. The stopped routine gives its bundle back.</summary>
    private bool DropDownload()
    {
        if (download is not { IsRunning: true })
            return false;
        download.Stop();
        endWait?.Invoke();
        return true;
    }

    private void Keep(CardDeckModel deck, Bundle? bundle, Action<string?>? completed)
    {
        var previous = installedBundle;
        installedBundle = bundle;
        lastLoadedDeckID = deck.ID;
        Announce(deck, completed);

        // Only now has the table let go of the old pictures.
        previous?.Release();
    }

    private void Announce(CardDeckModel deck, Action<string?>? completed)
    {
        ModelManager.Instance.SetActiveDeck(deck);
        completed?.Invoke(deck.ID);
        Host.Raise(OnDeckChanged);
    }
}
