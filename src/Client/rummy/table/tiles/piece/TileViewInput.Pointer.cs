using System.Numerics;
using common;
using Engine;
using rummy.controllers;

namespace rummy.views;

// The pointer on a tile, which the table controller follows. The stock has an input too, without a tile.
public sealed partial class TileViewInput : IPress, IDrag, IHasCursor
{
    /// <summary>Null for the stock's input.</summary>
    public TileView? Tile => Node.Get<TileView>();

    Cursor IHasCursor.Cursor => holder is BoardView ? Cursor.Arrow : Cursor.Hand;

    private static TableAnimationsViewTessora? Controller => TableAnimationsViewTessora.Instance;

    public void OnPointerDown(PointerEvent e)
    {
        // A tile that has been let go may still wait for its way.
        if (holder is RackHolderView && Tile is { IsTravelling: false } tile && tile != Controller?.draggedCard && holder.CellAt(Node.CanvasPosition) != origin)
        {
            LoggerController.Error($"tile {Node.Name} with origin {origin} in rack was stuck during drag. click will reconnect.");
            GameController.Instance.ReconnectForRefresh(fullRefresh: false);
        }
        Controller?.OnPointerDown(e);
    }

    public void OnBeginDrag(PointerEvent e) => Controller?.OnBeginDrag(e);

    public void OnDrag(PointerEvent e) => Controller?.OnDrag(e);

    public void OnEndDrag(PointerEvent e) => Controller?.OnEndDrag(e);

    public void OnPointerUp(PointerEvent e)
    {
        Controller?.OnPointerUp(e);
        if (holder is BoardView && Controller?.Selection.currSelected.Count == 0)
            Node.Get<TileShaker>()?.Shake();
    }

    /// <summary>Makes a tile of the stock or the pile one of the rack that is being carried.</summary>
    public void SetupForDragFromPileOrStock(PointerEvent e)
    {
        var rack = RackHolderView.Instance;
        EnterCell(rack, rack.GetFirstFreeCell());
        Controller!.BeginCarrying(e, Tile!, heldAt: Vector2.Zero);
    }
}
