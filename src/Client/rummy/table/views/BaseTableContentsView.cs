using common;
using Engine;

namespace rummy.views;

/// <summary>What lies around the cards: the players' panels, the timer, the deck's count.</summary>
public abstract class BaseTableContentsView : Component
{
    /// <summary>Points the timer at whose turn begins, shows the player's turn indicator if it is his, and starts the timer.</summary>
    public void RestartTurnTimer(bool isClient) => NotBuilt.Yet();
}
