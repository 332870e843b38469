/*
 * Offers the classic and the coloured deck. Init must run as the popup is shown: it fills both
 * items, which share one callback, and marks the active deck. The callback moves the mark and
 * loads the deck, so both ways out merely leave.
 */
using cardGames;
using cardGames.models;
using cardGames.views.popups;
using common;

namespace rummy.views.popups;

/// <summary>Lets a player pick one of the two built-in decks. A choice is installed at once.</summary>
public class ShowInitialDeckPopup : PopupBase
{
    public CardDeckSelectionItem m_classicDeck = null!;
    public CardDeckSelectionItem m_coloredDeck = null!;

    public void Init()
    {
        m_classicDeck.SetData(new() { ID = DeckController.DEFAULT_DECK_ID, Name = "Classic" }, SelectDeckVariantCallback);
        m_coloredDeck.SetData(new() { ID = DeckController.DEFAULT_DECK_ID_2, Name = "Colored" }, SelectDeckVariantCallback);
        switch (ModelManager.Instance.ActiveDeck?.ID)
        {
            case DeckController.DEFAULT_DECK_ID:
                m_classicDeck.SetSelectedDeck(true);
                break;
            case DeckController.DEFAULT_DECK_ID_2:
                m_coloredDeck.SetSelectedDeck(true);
                break;
            // With no active deck, or one that isn't offered here, the coloured one is picked as
            // if by a click; the cases above only mark a deck already in use.
            default:
                m_coloredDeck.Button_SelectDeck();
                break;
        }
    }

    public void Button_PlayNow() => Leave();

    public override void CloseButtonClicked() => Leave();

    private void SelectDeckVariantCallback(CardDeckSelectionItem item)
    {
        // Comparing both items with the clicked one leaves exactly one marked.
        m_classicDeck.SetSelectedDeck(item == m_classicDeck);
        m_coloredDeck.SetSelectedDeck(item == m_coloredDeck);
        DeckController.Instance.LoadDeck(item.DeckModel, deckId => DeckController.Instance.LoadDeckCompleted(deckId));
    }
}
