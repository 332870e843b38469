using Engine;

namespace rummy.views;

/// <summary>A tile's place in a grid, and its hit box.</summary>
[Element]
public sealed partial class TileViewInput : Component
{
    public Visual boxCollider = null!;

    /// <summary>Null for a tile of the stock or the pile.</summary>
    public TileViewsHolder? holder { get; private set; }

    public TileCell origin { get; private set; } = TileCell.None;

    /// <summary>The cell to which the tile returns when it comes back to the rack: the one that it last had there.</summary>
    public TileCell RackCell { get; set; } = TileCell.None;

    public void ClearHolder()
    {
        holder = null;
        origin = TileCell.None;
    }

    internal void EnterCell(TileViewsHolder grid, TileCell cell)
    {
        holder = grid;
        origin = cell;
        if (grid is RackHolderView)
            RackCell = cell;
    }
}
