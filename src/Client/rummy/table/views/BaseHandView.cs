using cardGames.models;
using common;
using Engine;

namespace rummy.views;

/// <summary>The player's hand on screen.</summary>
[Element]
public abstract class BaseHandView : Component
{
    /// <summary>The cards in their order on screen, which is also stored as the player's hand.</summary>
    public CardsList GetCardsInHand() => NotBuilt.YetReturns(new CardsList());

    public void SortHand(CardsList order, Action? sortDone, bool detectMeldsOnDone) => NotBuilt.Yet();

    public void LockHand() => NotBuilt.Yet();

    public CardsList? currentHand { get; set; }

    public bool allowHandArrangement { get; set; }

    public List<Node> GetCardsInHand(bool includeAll, bool onlyReal) => NotBuilt.YetReturns(new List<Node>());

    public void TopSortingOrder() => NotBuilt.Yet();

    public void ClearHand(bool rememberLastHand) => NotBuilt.Yet();

    public void DetectMelds() => NotBuilt.Yet();

    public void InitDeal() => NotBuilt.Yet();
}
