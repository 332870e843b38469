using common;
using Engine;

namespace rummy.views;

/// <summary>The controller of the Gin table's play surface.</summary>
public sealed class TableAnimationsView : BaseTableAnimationView;

/// <summary>The player's hand in Gin.</summary>
public sealed class HandView : BaseHandView;

/// <summary>The deck.</summary>
[Element]
public sealed class DrawFromDeckButtonView : Component
{
    public void Refresh() => NotBuilt.Yet();
}

/// <summary>The discard pile.</summary>
[Element]
public sealed class PickFromDiscardButtonView : Component
{
    public void Refresh() => NotBuilt.Yet();

    public void ClearDiscardPile() => NotBuilt.Yet();
}

/// <summary>The button that passes or knocks.</summary>
[Element]
public sealed class PassKnockButtonView : Component
{
    public void Refresh() => NotBuilt.Yet();

    public void StartListeningToTableEvents() => NotBuilt.Yet();

    public void StopListeningToTableEvents() => NotBuilt.Yet();
}
