using System.Numerics;
using Engine;
using static rummy.views.BaseTableAnimationView;

namespace rummy.views;

/// <summary>
/// One press of the player on a table, with what it has met there. It ends as exactly one of click, hold or drag, however long it takes. What
/// flies in its way only puts it off, so it keeps a pointer event of its own.
/// </summary>
public sealed class TablePress
{
    private readonly GamePieceView? piece;
    private readonly Node? hand;

    /// <summary>Where the piece lay, measured from the pointer. Null if it had already moved away from there.</summary>
    private readonly Vector2? grip;

    /// <param name="previous">The press before this one.</param>
    /// <param name="doubleClickTime">Seconds from press to press.</param>
    public TablePress(PointerEvent press, DragArea area, GamePieceView? piece, TablePress? previous, double doubleClickTime)
    {
        Pointer = new()
        {
            Position = press.PressPosition,
            PressPosition = press.PressPosition,
            PressTarget = press.PressTarget,
            PressTime = press.PressTime,
            Target = press.PressTarget,
        };
        (Area, this.piece, hand, Clicks) = (area, piece, piece?.Node.Parent, 1);
        // Both presses of a double click mean what the first one met, though that may have risen since, or have given way to something else.
        if (previous is { IsDrag: false } && press.PressTime - previous.Pointer.PressTime <= doubleClickTime
            && (previous.IsNear(press.PressPosition) || (previous.Area, previous.piece) == (area, piece)))
        {
            (Area, this.piece, hand, Clicks) = (previous.Area, previous.piece, previous.hand, previous.Clicks + 1);
        }
        if (PointingAreaView.Holds(this.piece?.Node, press.PressPosition))
            grip = this.piece!.Node.CanvasPosition - press.PressPosition;
    }

    public DragArea Area { get; }

    /// <summary>The piece of the hand that was pressed. Null if it was none, or if the piece has been played or destroyed since.</summary>
    public GamePieceView? Piece => IfInHand(Pressed);

    /// <summary>The same for a throw. When the open card is dragged, that is the piece which lay there before.</summary>
    public GamePieceView? PieceToThrow => IfInHand(piece);

    /// <summary>The open card if he has just taken it, and it has come to lie under the pointer. A drag means that one, since he knows it.</summary>
    public GamePieceView? OpenCard
    {
        get;
        init
        {
            field = value;
            hand ??= value?.Node.Parent;
        }
    }

    /// <summary>It stays where the press was until that is dragged.</summary>
    public PointerEvent Pointer { get; }

    /// <summary>Two for the second press of a double click. None for a press after which the next one must not count as that.</summary>
    public int Clicks { get; set; }

    /// <summary>The pointer has gone so far with the press that this can't be a click any more.</summary>
    public bool IsDrag { get; private set; }

    /// <summary>It was held long enough to take its whole meld. The table does that when it is free.</summary>
    public bool IsHeld { get; set; }

    /// <summary>The press has done something by its length, so its release is no click.</summary>
    public bool IsSpent { get; set; }

    /// <summary>How it is let go.</summary>
    public Fling Fling { get; private set; } = new();

    /// <summary>True if what it had met was a piece that is gone.</summary>
    public bool HasLostPiece => Pressed != null && Piece == null;

    private GamePieceView? Pressed => IsDrag ? OpenCard ?? piece : piece;

    private GamePieceView? IfInHand(GamePieceView? pressed) => pressed.IsAlive() && pressed.Node.Parent == hand ? pressed : null;

    /// <summary>A hand that only clicks may slip so far.</summary>
    public bool IsNear(Vector2 point) => Vector2.Distance(Pointer.PressPosition, point) < minDistanceForDrag;

    /// <summary>Where the pointer holds the piece, measured from the pointer. The hand may have moved the piece since the press.</summary>
    public Vector2 GripOf(GamePieceView taken) => (taken == piece ? grip : null) ?? taken.Node.CanvasPosition - Pointer.PressPosition;

    /// <summary>The real time at which the table was asked for what is to be dragged. A drag that had to wait may be over by then.</summary>
    public double? TakenUpAt { get; set; }

    public void DragTo(PointerEvent e)
    {
        if (!IsDrag)
            Fling.Follow(Pointer.PressPosition, e.Time);
        Fling.Follow(e.Position, e.Time);
        IsDrag = true;
        Pointer.Position = e.Position;
    }

    /// <summary>Whoever is in a hurry lets go before his hand is there, so the pointer goes on.</summary>
    /// <inheritdoc cref="Fling.LetGo"/>
    public void LetGo(double time)
    {
        Fling.LetGo(time);
        Pointer.Position += Fling.WayLeft;
    }

    /// <summary>The hand has arrived.</summary>
    public PointerEvent ComeToRest(Vector2 point)
    {
        Fling = new();
        Pointer.Position = point;
        return Pointer;
    }
}
