using common;
using Engine;

namespace cardGames.views;

/// <summary>Opens the menu of decks at the table.</summary>
[Element]
public class InGameDecksButton : Component
{
    public virtual void Button_Clicked() => NotBuilt.Yet();
}
