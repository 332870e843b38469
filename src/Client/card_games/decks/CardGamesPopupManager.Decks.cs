using cardGames.views.popups;
using common;
using common.models;
using Engine;

namespace cardGames;

public abstract partial class CardGamesPopupManager
{
    private Routine? newDeckLoad;

    public abstract void ShowInitialCardDecksPopup(AddMode addMode);

    public virtual CardDeckSelectionPopup? ShowCardDeckSelectionPopup(AddMode addMode, CardDeckModel? newDeck)
    {
        var popup = Show<CardDeckSelectionPopup>(addMode);
        popup.SetData(newDeck);
        return popup;
    }

    /// <summary>Loads a deck that the player has won and opens its pack. If the deck can't be shown, opens the selection of decks.</summary>
    public void ShowNewCardDeckClaimPopup(CardDeckModel deckModel, AddMode addMode)
    {
        ShowWaitingIndication(this, true);
        var assets = RemoteAssetManager.instance;
        newDeckLoad = Run(assets.LoadAssetBundle(assets.CdnBase, deckModel.BundleAddress, DeckController.BundleVersion,
            (bundle, _) => OpenDeck(deckModel, bundle, addMode), onAssetLoadStopped: () => ShowWaitingIndication(this, false)));
        DeckController.Instance.RequestOwnedDecks();
    }

    /// <summary>For developers: opens the player's own deck as if it were new.</summary>
    public void fakeDeckAwardAnimation() =>
        ShowNewCardDeckClaimPopup(Store.ActiveDeck ?? throw new InvalidOperationException("The player has no active deck to show."), AddMode.ShowAndRemove);

    private void OpenDeck(CardDeckModel deck, Bundle? bundle, AddMode addMode)
    {
        ShowWaitingIndication(this, false);
        var popup = Open<NewDeckOpeningPopup>();
        if (popup.SetData(deck, bundle))
        {
            AddPopup(popup.Node, addMode);
            return;
        }
        popup.Node.DestroyNow();
        ShowCardDeckSelectionPopup(addMode, newDeck: null);
    }
}
