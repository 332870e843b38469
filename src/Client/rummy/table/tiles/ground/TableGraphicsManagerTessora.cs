using Engine;

namespace rummy.views;

/// <summary>Gives the screens after a tile match the felt of its board as their backdrop.</summary>
public sealed class TableGraphicsManagerTessora : TableGraphicsManager
{
    public Picture BoardPlane = null!;

    public override string? GetTableBG() => BoardPlane.Art;
}
