using common;
using common.models;
using Engine;

namespace cardGames.views.popups;

public class CardDeckSelectionPopup : PopupBase
{
    public void SetData(CardDeckModel? newDeck) => NotBuilt.Yet();
}

/// <summary>Opens the pack of a deck that the player has won.</summary>
public class NewDeckOpeningPopup : PopupBase
{
    /// <summary>Takes the bundle over, and registers it under <see cref="CardDeckModel.BundleName"/>.</summary>
    /// <returns>False if the deck can't be shown.</returns>
    public virtual bool SetData(CardDeckModel deckModel, Bundle? bundle) => NotBuilt.YetReturns(false);
}
