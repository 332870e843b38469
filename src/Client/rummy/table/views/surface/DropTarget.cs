using System.Numerics;
using rummy.controllers;
using SkiaSharp;
using static rummy.views.BaseTableAnimationView;

namespace rummy.views;

/// <summary>Where a piece would go if it were let go now. This place lights up while the piece is carried, and gets it at its release.</summary>
/// <param name="Area">None for a drawn piece that is let go on its way. It joins the hand.</param>
/// <param name="Slot">The place in a meld that takes the piece.</param>
/// <param name="Meld">The meld that tells why it doesn't take the piece.</param>
public sealed record DropTarget(DragArea Area, Rummy51Highlight? Slot = null, ContractMeldView? Meld = null);

/// <summary>
/// Says at all tables where a piece goes that the player lets go: into the hand, to a meld, onto the table or onto the pile. It belongs to what it covers
/// most of. Of two that it covers, the one wins from which it can be taken back.
/// </summary>
/// <param name="meldArea">Null if there is none for the piece. The slots that it fits must be lit.</param>
/// <param name="cloth">The table on which the melds lie. Null if it doesn't take the piece, which then is thrown.</param>
public sealed class DropPlaces(BaseHandView hand, SKRect pile, EntireMeldView? meldArea = null, SKRect? cloth = null)
{
    private readonly List<ContractMeldView> melds = meldArea?.GetAllMeldViews() ?? [];

    /// <summary>A piece whose middle is below this line is level with the others. They rise so high themselves to make room for it.</summary>
    private float Level => hand.Bounds.Top - BaseHandView.NEIGHBORS_EXTRA_HEIGTH;

    private IEnumerable<Rummy51Highlight> LitSlots => melds.SelectMany(meld => meld.LitSlots);

    /// <summary>For a piece of the hand.</summary>
    /// <param name="pointer">Whoever holds a piece by its edge aims with the pointer at the pile.</param>
    public DropTarget TargetOf(SKRect held, Vector2 pointer, Fling fling)
    {
        // What is let go right on its slot isn't flung any further.
        if (SlotUnder(MiddleOf(held) - fling.WayLeft) is { } hit)
            return new(DragArea.Meld, hit);
        var under = MeldUnder(held);
        var slot = SlotFor(held, under);
        var (onPile, onHand) = (Covered(held, pile), Covered(held, hand.Bounds));
        // What is added by mistake can be taken back, and what is thrown can't.
        if (slot != null && !IsOnPile(held) && Covered(held, slot.meldView) > onHand)
            return new(DragArea.Meld, slot);
        if (onPile > MathF.Max(onHand, Covered(held, under)) || pile.Contains(pointer.X, pointer.Y) || IsFlungAtPile(held, fling))
            return new(DragArea.Pile);
        // What is level with the other pieces belongs to them, also beside the hand.
        if (onHand > 0 || held.MidY >= Level)
            return new(DragArea.Hand);
        if (under == null && cloth?.Contains(held.MidX, held.MidY) != true)
            return new(DragArea.Pile);
        return new(DragArea.Meld, slot, melds.Where(meld => Covered(held, meld) > 0).MaxBy(meld => Covered(held, meld)));
    }

    /// <summary>For a meld of the hand that is carried as a whole. It is laid more often than it is moved along the hand.</summary>
    public DropTarget TargetOfMeld(SKRect held, Vector2 pointer, Fling fling)
    {
        var release = pointer - fling.WayLeft;
        if (pile.Contains(release.X, release.Y))
            return new(DragArea.Pile);
        return new(held.MidY < Level || fling.IsUpwards ? DragArea.Meld : DragArea.Hand);
    }

    /// <summary>For a piece that comes from deck or pile. It may pass a meld or the pile on its way to the hand, so it must be let go right there.</summary>
    /// <param name="isSeen">The player knows what he carries.</param>
    public DropTarget TargetOfDrawn(SKRect held, bool isSeen)
    {
        if (isSeen && SlotUnder(MiddleOf(held)) is { } slot)
            return new(DragArea.Meld, slot);
        if (IsOnPile(held))
            return new(DragArea.Pile);
        return new(held.Bottom >= hand.Bounds.Top ? DragArea.Hand : DragArea.None);
    }

    /// <summary>For a click on the table, as if the chosen piece lay there.</summary>
    public DropTarget TargetOfClick(SKRect click) => new(DragArea.Meld, SlotFor(click, MeldUnder(click)), MeldUnder(click));

    /// <summary>Null in the hand, where the pieces make room, and for what will be refused.</summary>
    public Vector2? MiddleOf(DropTarget target) => target.Area == DragArea.Pile ? MiddleOf(pile) : target.Slot?.Node.CanvasPosition;

    /// <summary>The piece touches a lit slot.</summary>
    public bool TouchesSlot(SKRect held) => LitSlots.Any(slot => Covered(held, slot.Node.CanvasBounds) > 0);

    private static Vector2 MiddleOf(SKRect held) => new(held.MidX, held.MidY);

    private static float Covered(SKRect held, SKRect place)
    {
        var common = SKRect.Intersect(held, place);
        return common.Width * common.Height;
    }

    /// <summary>With more than half of it.</summary>
    private bool IsOnPile(SKRect held) => Covered(held, pile) > held.Width * held.Height / 2;

    private Rummy51Highlight? SlotUnder(Vector2 middle) => LitSlots.FirstOrDefault(slot => PointingAreaView.Holds(slot.Node, middle));

    /// <summary>A meld is meant also by a piece that misses it by a little.</summary>
    private static float Covered(SKRect held, ContractMeldView? meld) =>
        meld == null ? 0 : Covered(SKRect.Inflate(held, held.Width / 4, held.Height / 4), meld.Bounds);

    private ContractMeldView? MeldUnder(SKRect held) => melds.Find(meld => meld.CardViews.Exists(piece => PointingAreaView.Holds(piece.Node, MiddleOf(held))));

    /// <summary>The nearest slot that it fits. But a piece that lies on a meld is meant for that one.</summary>
    private Rummy51Highlight? SlotFor(SKRect held, ContractMeldView? under) => Rummy51MeldManager.GetClosestHighlight(MiddleOf(held), under?.LitSlots ?? LitSlots);

    /// <summary>Pieces are flung along the hand too, so one that is let go there must be on its way out.</summary>
    private bool IsFlungAtPile(SKRect held, Fling fling)
    {
        held.Offset(-fling.WayLeft.X, -fling.WayLeft.Y);
        var middle = MiddleOf(held);
        return !hand.Bounds.Contains(middle.X, middle.Y) && fling.IsAimedAt(MiddleOf(pile), middle, pile.Width, isFromHand: held.Bottom >= hand.Bounds.Top);
    }
}
