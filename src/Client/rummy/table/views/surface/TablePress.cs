using System.Numerics;
using Engine;
using static rummy.views.BaseTableAnimationView;

namespace rummy.views;

/// <summary>
/// One press of the player on a table, with what it has met there. It ends as exactly one of click, hold or drag, however long it takes. What
/// flies in its way only puts it off, so it keeps a pointer event of its own.
/// </summary>
public sealed class TablePress(PointerEvent press, DragArea area, GamePieceView? piece)
{
    private readonly Node? hand = piece?.Node.Parent;

    /// <summary>Null if there was none under the pointer, but only the place for one on its way.</summary>
    private readonly Vector2? grip = PointingAreaView.Holds(piece?.Node, press.PressPosition) ? piece!.Node.CanvasPosition - press.PressPosition : null;

    public DragArea Area { get; } = area;

    /// <summary>The piece of the hand that was pressed. Null if it was none, or if the piece has been played or destroyed since.</summary>
    public GamePieceView? Piece => piece.IsAlive() && piece.Node.Parent == hand ? piece : null;

    /// <summary>It stays where the press was until that is dragged.</summary>
    public PointerEvent Pointer { get; } = new()
    {
        Position = press.PressPosition,
        PressPosition = press.PressPosition,
        PressTarget = press.PressTarget,
        PressTime = press.PressTime,
        Target = press.PressTarget,
        ClickCount = press.ClickCount,
    };

    /// <summary>The pointer has gone so far with the press that this can't be a click any more.</summary>
    public bool IsDrag { get; private set; }

    /// <summary>The table has been asked for what is to be dragged.</summary>
    public bool HasBegun { get; set; }

    /// <summary>It was held long enough to take its whole meld. The table does that when it is free.</summary>
    public bool IsHeld { get; set; }

    /// <summary>The press has done something by its length, so its release is no click.</summary>
    public bool IsSpent { get; set; }

    /// <summary>How it is let go.</summary>
    public Fling Fling { get; } = new();

    /// <summary>True if what it had met was a piece that is gone.</summary>
    public bool HasLostPiece => piece != null && Piece == null;

    /// <summary>Where the pointer holds the piece, measured from the pointer. The hand may have moved the piece since the press.</summary>
    public Vector2 GripOf(GamePieceView taken) => grip ?? taken.Node.CanvasPosition - Pointer.PressPosition;

    /// <summary>The real time at which the piece left its place. A drag that had to wait may be over by then.</summary>
    public double TakenUpAt { get; set; }

    /// <param name="time">The real time, like that of the press.</param>
    public void DragTo(PointerEvent e, double time)
    {
        if (!IsDrag)
            Fling.Follow(Pointer.PressPosition, time);
        Fling.Follow(e.Position, time);
        IsDrag = true;
        Pointer.Position = e.Position;
    }
}
