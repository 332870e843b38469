using System.Numerics;
using common;
using Engine;
using rummy.controllers;

namespace rummy.views;

// The pointer on a tile, which the table controller follows, and how a tile is carried. The stock has an input too, without a tile.
public sealed partial class TileViewInput : IPress, IDrag, IHasCursor
{
    private const double AttachTime = .15;

    /// <summary>Where the tile's middle is to be, on the canvas.</summary>
    private Vector2 carriedTo;
    private Tween? attaching;

    /// <summary>Where the tile was when it was taken up, in the rack's coordinates; its position is counted from where it is to be carried.</summary>
    private (Vector3 Offset, Vector3 Angles, Vector2 Scale) takenFrom;

    /// <summary>Falls from 1 to 0 while the tile glides from there to the pointer.</summary>
    private float gap;

    /// <summary>Null for the stock's input.</summary>
    public TileView? Tile => Node.Get<TileView>();

    Cursor IHasCursor.Cursor => holder is BoardView ? Cursor.Arrow : Cursor.Hand;

    private static TableAnimationsViewTessora? Controller => TableAnimationsViewTessora.Instance;

    private static Node Rack => RackHolderView.Instance.Node;

    public void OnPointerDown(PointerEvent e)
    {
        if (holder is RackHolderView && Tile is { IsTravelling: false } && holder.CellAt(Node.CanvasPosition) != origin)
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
        TakeUp(e);
    }

    /// <summary>Takes the tile up, and with it the other selected ones if they are three or more.</summary>
    public void TakeUpWithSelection(PointerEvent e)
    {
        var selection = (TessoraSelectedCardController)Controller!.Selection;
        if (!selection.currSelected.Contains(Tile!) || selection.currSelected.Count == 2)
            selection.DeselectAllCards();
        else if (selection.currSelected.Count > 2 && selection.LieSideBySide())
            selection.DisplaceGroup(Tile!);
        else if (selection.currSelected.Count > 2)
            selection.GatherGroup(Tile!);
        TakeUp(e);
    }

    public void Follow(PointerEvent e)
    {
        carriedTo = Controller!.MiddleOfCarried(e);
        Place();
    }

    /// <summary>Ends the glide to the pointer, since the tile is dropped where that is.</summary>
    public void Arrive(PointerEvent e)
    {
        attaching?.Cancel();
        gap = 0;
        Follow(e);
    }

    private void TakeUp(PointerEvent e)
    {
        var tile = Tile!;
        carriedTo = Controller!.MiddleOfCarried(e);
        tile.LeaveCellForDrag();
        Rack.Attach(Node, keepPlace: true);
        takenFrom = (new(Node.Position + Rack.Size / 2 - Rack.FromCanvas(carriedTo), Node.Lift), Node.Angles, Node.Scale);
        Controller.BeginCarrying(e, tile);
        attaching = this.Animate(1f, 0f, AttachTime, left =>
        {
            gap = left;
            // A popup, a refresh or a move of the server may have taken the tile from the pointer.
            if (Controller is { isDragging: true } table && table.draggedCard == tile)
                Place();
        });
        gap = 1;
    }

    /// <summary>A carried tile stands upright in the rack's plane, also while it is a child of the tilted board.</summary>
    private void Place()
    {
        var angles = takenFrom.Angles * gap * MathF.PI / 180;
        Node.WorldMatrix = Matrix4x4.CreateTranslation(new(-Node.Size / 2, 0))
            * Matrix4x4.CreateScale(new Vector3(Vector2.Lerp(Vector2.One, takenFrom.Scale, gap), 1))
            * Matrix4x4.CreateFromYawPitchRoll(angles.Y, angles.X, angles.Z)
            * Matrix4x4.CreateTranslation(new Vector3(Rack.FromCanvas(carriedTo), 0) + takenFrom.Offset * gap)
            * Rack.WorldMatrix;
    }
}
