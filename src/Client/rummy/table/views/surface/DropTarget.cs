using System.Numerics;
using Engine;
using rummy.controllers;
using SkiaSharp;
using static rummy.views.BaseTableAnimationView;

namespace rummy.views;

/// <summary>Where a piece would go if it were let go now. This place lights up while the piece is carried, and gets it at its release.</summary>
/// <param name="Area">None for a drawn piece that is let go on its way. It joins the hand.</param>
/// <param name="Slot">The place in a meld that takes the piece.</param>
/// <param name="Meld">The meld on which the piece lies though it doesn't fit there.</param>
public sealed record DropTarget(DragArea Area, Rummy51Highlight? Slot = null, ContractMeldView? Meld = null);

/// <summary>A piece that the player carries. He looks at it more than at the pointer, which may hold it by a corner, so it lies where either of them is.</summary>
public readonly record struct HeldPiece(Vector2 Pointer, Vector2 Middle, float Width)
{
    /// <summary>The upper one of its two places.</summary>
    public float Top => MathF.Min(Pointer.Y, Middle.Y);

    public bool LiesOn(Node place) => PointingAreaView.Holds(place, Pointer) || PointingAreaView.Holds(place, Middle);

    public bool LiesOn(SKRect place) => place.Contains(Pointer.X, Pointer.Y) || place.Contains(Middle.X, Middle.Y);

    /// <summary>True also if it covers only the edge.</summary>
    public bool Touches(Node place) => LiesOn(SKRect.Inflate(place.CanvasBounds, Width / 2, Width / 2));

    public float WayTo(ContractMeldView meld)
    {
        var (pointer, middle) = (Pointer, Middle);
        return meld.Places.Min(place => MathF.Min(Vector2.Distance(place.Middle, pointer), Vector2.Distance(place.Middle, middle)));
    }
}

/// <summary>Says at all tables where a piece goes that the player lets go: into the hand, to a meld, onto the table or onto the pile.</summary>
/// <param name="meldArea">Null at Gin, like the cloth on which the melds lie. The slots that the piece fits must be lit.</param>
public sealed class DropPlaces(BaseHandView hand, SKRect pile, EntireMeldView? meldArea = null, SKRect? cloth = null)
{
    /// <summary>How far beside the pile a piece of the hand may be dropped that is meant for it.</summary>
    public const float RoomAroundPile = 90;

    /// <summary>From the middle of a piece in a meld to that of the carried one, in widths of a piece. What fits is taken from further away than what doesn't.</summary>
    private const float ReachOfMeld = 1.25f;

    private readonly List<ContractMeldView> melds = meldArea?.GetAllMeldViews() ?? [];

    private readonly Vector2 middleOfPile = new(pile.MidX, pile.MidY);

    private IEnumerable<Rummy51Highlight> LitSlots => melds.SelectMany(meld => meld.LitSlots);

    /// <summary>For a piece of the hand. The places are asked in turn.</summary>
    public DropTarget TargetOf(HeldPiece held, Fling fling)
    {
        // What is level with the other pieces belongs to them, also beside the hand.
        var isLevel = held.Middle.Y >= hand.Level;
        var isAboveHand = held.Middle.Y < hand.Top;
        var isBesideHand = !isLevel && !isAboveHand && held.Middle.X > hand.End;
        // A piece that lies on another meld is meant for that one.
        var under = MeldUnder(held);
        var fitting = melds.Where(meld => meld.LitSlots.Any() && (under ?? meld) == meld).MinBy(held.WayTo);
        var slot = Nearest(fitting?.LitSlots, held.Middle);
        // A meld may lie close to the pile. What is added by mistake can be taken back, and what is thrown can't.
        if (held.LiesOn(pile) && fitting?.Places.Any(held.LiesOn) != true)
            return new(DragArea.Pile);
        if (!isLevel && (held.Top < hand.Top || isBesideHand) && fitting != null && IsNear(fitting, held, MathF.Max(held.Width, WidthIn(fitting))))
            return new(DragArea.Meld, slot);
        // Many throws fall short, so the way to the pile from the end of the hand is meant for it, and so is all around it.
        if (IsFlungAtPile(held, fling) || (isBesideHand && pile.MidX > hand.End))
            return new(DragArea.Pile);
        if (isLevel)
            return new(DragArea.Hand);
        if (isAboveHand && melds.MinBy(held.WayTo) is { } nearest && IsNear(nearest, held, MathF.Min(held.Width, WidthIn(nearest))))
            return new(DragArea.Meld, Meld: nearest);
        // Gin's pile lies close above the hand.
        var isNearerToHand = hand.Level - held.Top < held.Top - pile.Bottom;
        if (!isNearerToHand && held.LiesOn(SKRect.Inflate(pile, RoomAroundPile, RoomAroundPile)))
            return new(DragArea.Pile);
        if (!isAboveHand)
            return new(DragArea.Hand);
        return cloth is { } table && held.LiesOn(table) ? new(DragArea.Meld, Nearest(LitSlots, held.Middle)) : new(DragArea.Pile);
    }

    /// <summary>For a meld of the hand that is carried as a whole. It is laid more often than it is moved along the hand.</summary>
    public DropTarget TargetOfMeld(HeldPiece held, Fling fling)
    {
        var release = held.Pointer - fling.WayLeft;
        if (pile.Contains(release.X, release.Y))
            return new(DragArea.Pile);
        return new(held.Middle.Y < hand.Level || fling.IsUpwards ? DragArea.Meld : DragArea.Hand);
    }

    /// <summary>For a piece that comes from deck or pile. It may pass a meld or the pile on its way to the hand, so it must be let go right there.</summary>
    /// <param name="isSeen">The player knows what he carries.</param>
    public DropTarget TargetOfDrawn(HeldPiece held, bool isSeen)
    {
        if (isSeen && LitSlots.FirstOrDefault(slot => PointingAreaView.Holds(slot.Node, held.Pointer)) is { } slot)
            return new(DragArea.Meld, slot);
        if (Vector2.Distance(held.Pointer, middleOfPile) < pile.Height / 3)
            return new(DragArea.Pile);
        return new(held.Middle.Y >= hand.Top ? DragArea.Hand : DragArea.None);
    }

    /// <summary>For a click on the table, as if the chosen piece lay there. On the bare table the nearest slot is meant, however far that is.</summary>
    public DropTarget TargetOfClick(HeldPiece click)
    {
        var under = MeldUnder(click);
        return new(DragArea.Meld, SlotBeside(click) ?? (under == null ? Nearest(LitSlots, click.Middle) : null), under);
    }

    /// <summary>Null in the hand, where the pieces make room, and for what will be refused.</summary>
    public Vector2? MiddleOf(DropTarget target) => target.Area == DragArea.Pile ? middleOfPile : target.Slot?.Node.CanvasPosition;

    /// <summary>The lit slot that the piece touches.</summary>
    public Rummy51Highlight? SlotBeside(HeldPiece held) => Nearest(LitSlots.Where(slot => held.Touches(slot.Node)), held.Middle);

    private ContractMeldView? MeldUnder(HeldPiece held) => melds.Find(meld => meld.CardViews.Exists(piece => PointingAreaView.Holds(piece.Node, held.Middle)));

    private static Rummy51Highlight? Nearest(IEnumerable<Rummy51Highlight>? slots, Vector2 point) => Rummy51MeldManager.GetClosestHighlight(point, slots ?? []);

    /// <param name="width">That of the piece by which the meld's reach is measured.</param>
    private static bool IsNear(ContractMeldView meld, HeldPiece held, float width) => held.WayTo(meld) < ReachOfMeld * width;

    private static float WidthIn(ContractMeldView meld) => meld.CardViews[0].Node.CanvasBounds.Width;

    /// <summary>Pieces are flung along the hand too, so one that is let go there must be on its way out.</summary>
    private bool IsFlungAtPile(HeldPiece held, Fling fling)
    {
        var release = held.Middle - fling.WayLeft;
        return (release.Y < hand.Level || release.X > hand.End) && fling.IsAimedAt(middleOfPile, release, pile.Height, mustRise: release.Y >= hand.Top);
    }
}
