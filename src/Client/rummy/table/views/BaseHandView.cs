using cardGames.models;
using common;
using Engine;

namespace rummy.views;

/// <summary>The player's hand on screen.</summary>
public abstract class BaseHandView : Component
{
    /// <summary>The cards in their order on screen, which is also stored as the player's hand.</summary>
    public CardsList GetCardsInHand() => NotBuilt.YetReturns(new CardsList());

    public void SortHand(CardsList order, Action? sortDone, bool detectMeldsOnDone) => NotBuilt.Yet();

    public void LockHand() => NotBuilt.Yet();
}
