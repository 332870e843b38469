using Engine;

namespace rummy.views;

/// <summary>The areas of the tile table. That of the stock is larger than the stack of tiles in it.</summary>
public sealed class TessoraPointingAreaView : PointingAreaView
{
    public Node deckArea = null!;

    public override bool IsPointerOverDeckArea(PointerEvent eventData) => OverRect(eventData, deckArea);
}
