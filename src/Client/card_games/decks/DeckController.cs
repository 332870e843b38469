using common;
using common.models;
using Engine;

namespace cardGames;

/// <summary>Loads the pictures of card decks and knows which decks the player owns.</summary>
public class DeckController : Component
{
    public static DeckController Instance => Singles.Get<DeckController>();

    protected override void OnCreated() => Singles.First(this);

    public void RequestOwnedDecks() => NotBuilt.Yet();

    public void NewDeckAwarded(CardDeckModel deck, bool showAwardPopupImmediatly = true) => NotBuilt.Yet();
}
