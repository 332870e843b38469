using System.Numerics;
using common;
using Engine;
using rummy.controllers;
using DragArea = rummy.views.BaseTableAnimationView.DragArea;

namespace rummy.views;

// The pointer on a tile. The table controller decides what a tap and a drop mean; the tile decides when a drag begins, and follows the pointer.
// The stock has an input too, without a tile: it hands its drag to the tile that is drawn.
public sealed partial class TileViewInput : IPress, IDrag, IHasCursor
{
    /// <summary>How far above the pointer a tile is carried, in cell widths.</summary>
    public const float FINGER_VERTICAL_OFFSET = .6f;

    private const double AttachTime = .15;
    private const double LongestQuickDrag = .25;
    private const double QuickDrawMoveTime = .35;

    private enum Gesture { None, Pressed, Waiting, Dragging }

    private Gesture gesture;
    private Vector2 beginDragStart;
    private Vector2 cursorPoint;
    private double dragStartTime;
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

    /// <summary>A popup, a refresh or a move of the server ends a drag by making the controller forget its tile.</summary>
    private bool IsCarried => gesture == Gesture.Dragging && Controller is { isDragging: true, draggedCard: { } dragged } && dragged == Tile;

    public void OnPointerDown(PointerEvent e)
    {
        gesture = Gesture.None;
        if (Controller is not { } controller)
            return;
        // A snapshot switches all hit boxes on while it refills the rack. A tile on its way is not stuck.
        if (!controller.MayTakeTile || holder is BoardView || (holder != null && Tile!.IsMoving))
        {
            // The release goes to the controller all the same, which must not join it to an earlier press.
            controller.ResetDrag();
            controller.PreventClickThisFrame();
            return;
        }
        if (holder != null && holder.CellAt(Node.CanvasPosition) != origin)
        {
            LoggerController.Error($"tile {Node.Name} with origin {origin} in rack was stuck during drag. click will reconnect.");
            GameController.Instance.ReconnectForRefresh(fullRefresh: false);
            return;
        }
        gesture = Gesture.Pressed;
        controller.OnPointerDown(e);
    }

    public void OnBeginDrag(PointerEvent e)
    {
        if (holder == null)
        {
            Controller?.AllowDragNotFromHolder(e, this);
            return;
        }
        if (gesture != Gesture.Pressed)
            return;
        LoggerController.Write("pointer begin drag on tile " + Node.Name);
        gesture = Gesture.Waiting;
        beginDragStart = Controller?.StartOfDrag(e) ?? e.Position;
    }

    public void OnDrag(PointerEvent e)
    {
        if (Controller is not { } controller)
            return;
        if (gesture == Gesture.Waiting && controller.IsDragged(beginDragStart, e))
            OnActuallyBeginDrag(e, controller);
        if (!IsCarried)
            return;
        cursorPoint = e.Position;
        controller.UpdateArea(e, Tile!);
        FollowPointer();
    }

    public void OnEndDrag(PointerEvent e)
    {
        var wasCarried = IsCarried;
        gesture = Gesture.None;
        attaching?.Cancel();
        if (!wasCarried)
            return;
        LoggerController.Write("pointer end drag on tile " + Node.Name);
        var controller = Controller!;
        var (start, current) = controller.DragTransition(e);
        var isQuick = Host.Time.Game - dragStartTime <= LongestQuickDrag && (start == current || (start, current) is (DragArea.Deck, DragArea.Pile));
        var cell = RackHolderView.Instance.TargetCell(Node.CanvasPosition, out var pushRight);
        controller.OnEndDrag(e, Tile!, cell, pushRight, isQuick ? DragArea.Hand : current, isQuick && start != DragArea.Hand ? QuickDrawMoveTime : null);
    }

    public void OnPointerUp(PointerEvent e)
    {
        if (Controller is not { isMeldAnimInProgress: false, HandView.HandArrangementAllowed: true } controller)
            return;
        LoggerController.Write("on pointer up on " + Node.Name);
        controller.OnPointerUp(e);
        if (holder is BoardView && controller.Selection.currSelected.Count == 0)
            Node.Get<TileShaker>()?.Shake();
    }

    /// <summary>Makes a tile of the stock or the pile one of the rack that is being carried.</summary>
    public void SetupForDragFromPileOrStock(PointerEvent e)
    {
        var rack = RackHolderView.Instance;
        EnterCell(rack, rack.GetFirstFreeCell());
        TakeUp(e);
    }

    private void OnActuallyBeginDrag(PointerEvent e, TableAnimationsViewTessora controller)
    {
        // Much can have happened since the press: the server may have thrown this very tile.
        if (holder is not RackHolderView || !controller.MayDragTile)
        {
            gesture = Gesture.None;
            return;
        }
        var selection = (TessoraSelectedCardController)controller.Selection;
        var selected = selection.currSelected;
        if (!selected.Contains(Tile!) || selected.Count == 2)
            selection.DeselectAllCards();
        else if (selected.Count > 2)
            selection.DisplaceGroup(Tile!);
        TakeUp(e);
    }

    private void TakeUp(PointerEvent e)
    {
        var tile = Tile!;
        gesture = Gesture.Dragging;
        dragStartTime = Host.Time.Game;
        cursorPoint = e.Position;
        tile.LeaveCellForDrag();
        Rack.Attach(Node, keepPlace: true);
        takenFrom = (new(Node.Position + Rack.Size / 2 - CarriedPlace(), Node.Lift), Node.Angles, Node.Scale);
        Controller!.BeginCarrying(e, tile);
        attaching = this.Animate(1f, 0f, AttachTime, left =>
        {
            gap = left;
            if (IsCarried)
                FollowPointer();
        });
        gap = 1;
    }

    private Vector2 CarriedPlace() => Rack.FromCanvas(cursorPoint) - new Vector2(0, FINGER_VERTICAL_OFFSET * RackHolderView.Instance.CellSize.X);

    /// <summary>A carried tile stands upright in the rack's plane, also while it is a child of the tilted board.</summary>
    private void FollowPointer()
    {
        var angles = takenFrom.Angles * gap * MathF.PI / 180;
        Node.WorldMatrix = Matrix4x4.CreateTranslation(new(-Node.Size / 2, 0))
            * Matrix4x4.CreateScale(new Vector3(Vector2.Lerp(Vector2.One, takenFrom.Scale, gap), 1))
            * Matrix4x4.CreateFromYawPitchRoll(angles.Y, angles.X, angles.Z)
            * Matrix4x4.CreateTranslation(new Vector3(CarriedPlace(), 0) + takenFrom.Offset * gap)
            * Rack.WorldMatrix;
    }
}
