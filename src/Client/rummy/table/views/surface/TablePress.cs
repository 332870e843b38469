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
    /// <summary>The last seconds of a drag tell whether something is flung, and where to.</summary>
    private const double TimeOfFling = .08;

    /// <summary>Whoever keeps still for longer before he lets go flings nothing.</summary>
    private const double LongestRest = .08;

    /// <summary>The pointer must go so far in that time.</summary>
    private const float LeastFling = 80;

    /// <summary>How far a steep fling rises, as a part of its way to the side.</summary>
    private const float LeastSlope = .65f;

    /// <summary>How far a fling carries, measured by the way of the pointer in that time.</summary>
    private const float LengthOfFlight = 4;

    private readonly Node? hand = piece?.Node.Parent;

    private readonly List<(double Time, Vector2 Place)> way = [];

    private Vector2 fling;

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

    /// <summary>What is dragged has been outside the hand.</summary>
    public bool HasLeftHand { get; set; }

    /// <summary>True if what it had met was a piece that is gone.</summary>
    public bool HasLostPiece => piece != null && Piece == null;

    /// <summary>Where the pointer holds the piece, measured from the pointer. The hand may have moved the piece since the press.</summary>
    public Vector2 GripOf(GamePieceView taken) => grip ?? taken.Node.CanvasPosition - Pointer.PressPosition;

    /// <summary>What was dragged has been let go in motion.</summary>
    public bool IsFlung => fling.Length() >= LeastFling;

    public bool IsFlungUp => -fling.Y >= LeastFling;

    /// <summary>The real time at which the piece left its place. A drag that had to wait may be over by then.</summary>
    public double TakenUpAt { get; set; }

    /// <param name="time">The real time, like that of the press.</param>
    public void DragTo(PointerEvent e, double time)
    {
        IsDrag = true;
        Pointer.Position = e.Position;
        if (way.Count == 0)
            way.Add((time, Pointer.PressPosition));
        way.Add((time, e.Position));
    }

    /// <inheritdoc cref="DragTo"/>
    public void LetGo(double time)
    {
        // A slow frame may lie between the last movement and the release, so it is measured from there.
        var last = way[^1].Time;
        if (time - last <= LongestRest)
            fling = Pointer.Position - way.Find(point => point.Time >= last - TimeOfFling).Place;
    }

    /// <summary>True if what is let go would fly past the target.</summary>
    /// <param name="mustRise">True if only a steep fling counts.</param>
    public bool IsFlungAt(Vector2 target, Vector2 from, float radius, bool mustRise)
    {
        if (!IsFlung || (mustRise && -fling.Y < MathF.Abs(fling.X) * LeastSlope))
            return false;
        var part = Math.Clamp(Vector2.Dot(target - from, fling) / fling.LengthSquared(), 0, LengthOfFlight);
        return Vector2.Distance(from + fling * part, target) < radius;
    }
}
