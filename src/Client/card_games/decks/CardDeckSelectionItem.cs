using common.models;
using Engine;

namespace cardGames.views.popups;

/// <summary>One deck to choose, with its picture and its title.</summary>
[Element]
public sealed class CardDeckSelectionItem : Component
{
    public Picture deckInventoryImage = null!;
    public Picture deckTitle = null!;
    public Text deckName = null!;
    public Node activeGlow = null!;
    public Node activeButton = null!;
    public Node selectButton = null!;

    private Action<CardDeckSelectionItem>? onChangeActiveDeck;

    public CardDeckModel DeckModel { get; private set; } = new();

    /// <param name="OnLoadDeckComplete">Is called once, with false if a picture can't be had.</param>
    public void SetData(CardDeckModel deck, Action<CardDeckSelectionItem> OnChangeActiveDeck, Action<bool>? OnLoadDeckComplete = null)
    {
        DeckModel = deck;
        onChangeActiveDeck = OnChangeActiveDeck;
        SetSelectedDeck(false);
        var isBuiltIn = deck.ID is DeckController.DEFAULT_DECK_ID or DeckController.DEFAULT_DECK_ID_2;
        deckInventoryImage.Art = DeckController.BuiltInView(deck.ID);
        deckTitle.Art = isBuiltIn ? DeckController.BuiltInTitle(deck.ID) : null;
        deckName.Content = isBuiltIn || deck.InventoryTitleAddr != "" ? "" : deck.Name;
        Load(deckInventoryImage, deck.InventoryViewAddr, "Failed to get deck image from - ",
            () => Load(deckTitle, deck.InventoryTitleAddr, "Failed to get deck title image from - ", () => OnLoadDeckComplete?.Invoke(true)));

        void Load(Picture place, string address, string failure, Action then)
        {
            if (address == "")
            {
                then();
                return;
            }
            DeckController.GetPicture(address, failure + address, picture =>
            {
                if (!this.IsAlive())
                    return;
                place.Art = picture;
                if (picture == null)
                    OnLoadDeckComplete?.Invoke(false);
                else
                    then();
            });
        }
    }

    public void SetSelectedDeck(bool isSelected)
    {
        DeckModel.IsSelected = isSelected;
        selectButton.Active = !isSelected;
        activeGlow.Active = activeButton.Active = isSelected;
        if (!isSelected)
            return;
        this.Animate(0f, 1f, .6, shine => deckInventoryImage.Shine = shine);
        CardGamesSoundsController.Instance.PlayShine();
    }

    public void Button_SelectDeck()
    {
        CardGamesSoundsController.Instance.PlayDeckSwish();
        onChangeActiveDeck?.Invoke(this);
    }
}
