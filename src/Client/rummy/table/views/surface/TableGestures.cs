using System.Numerics;
using Engine;
using rummy.controllers;
using static rummy.views.BaseTableAnimationView;

namespace rummy.views;

/// <summary>
/// The player's hand at a table. It makes exactly one click, hold or drag of each press, knows what he can have seen when he pressed, and keeps in its order
/// what must wait: while a piece of his flies or a move awaits its answer, no press is lost. What a gesture does is decided by the table.
/// </summary>
public sealed class TableGestures(BaseTableAnimationView table)
{
    /// <summary>As long as a meld must be held to be chosen.</summary>
    public const double HoldTime = .3;

    /// <summary>Seconds after which the player can have seen a drawn piece, and how the others have made room for it.</summary>
    public const double TimeToSee = .55;

    /// <summary>What couldn't be done yet, in its order, with the press that asks for it. See <see cref="DoWhenFree"/>.</summary>
    private readonly Queue<(TablePress? Finished, Action Action)> putOff = [];

    /// <summary>What the player has last taken by a click, the real time of that, and the hand before it. See <see cref="BaseHandView.RememberLook"/>.</summary>
    private (GamePieceView? Piece, double Time, Func<Vector2, float, GamePieceView?> PieceBefore) taken = (null, double.NegativeInfinity, (_, _) => null);

    /// <summary>The latest press, also when it is over.</summary>
    private TablePress? last;

    /// <summary>The press that is down.</summary>
    public TablePress? Press { get; private set; }

    /// <summary>The drag that has taken something up, until that is dropped. While a drawn piece still flies, that may be later than its release.</summary>
    public TablePress? Carrying { get; private set; }

    private double Now => table.Host.Time.Real;

    public void OnPointerDown(PointerEvent e)
    {
        // From 0, when he takes a piece, to 1, when he can have seen how the hand lies with it.
        var followed = (float)((e.Time - taken.Time) / TimeToSee);
        var isUnseen = followed < 1;
        var top = table.HandView.PieceAt(e.Position);
        // What has just been drawn takes no press from the pieces that it covers, since the player means them.
        var piece = PieceAt(e, (isUnseen ? taken.PieceBefore(e.Position, followed) : null) ?? top);
        // But the open card is known before it is taken, and may be carried on at once.
        var openCard = isUnseen && table.transition == Transition.FromPileToHand && PieceAt(e, top) == taken.Piece ? taken.Piece : null;
        Press = last = table.TakesInput ? new(e, table.GetPointerArea(e), piece, last, table.DoubleClickTime) { OpenCard = openCard } : null;
        // In a lesson its gate decides what is a double click.
        if (GameController.Instance.IsInTutorial)
            Press?.Clicks = e.ClickCount;
    }

    public void OnBeginDrag(PointerEvent e)
    {
        // A press on one of the table's buttons isn't the table's, and stays the button's when the pointer slips.
        if (Press?.Area is DragArea.Deck or DragArea.Pile or DragArea.Hand && Vector2.Distance(e.PressPosition, e.Position) >= minDistanceForDrag)
            Press.DragTo(e);
        else
            e.Pass();
    }

    public void OnDrag(PointerEvent e)
    {
        if (Press is not { IsDrag: true })
            return;
        Press.DragTo(e);
        FollowDrag(Press);
    }

    public void OnPointerUp(PointerEvent e)
    {
        if (Press is not { IsDrag: false } click)
            return;
        Press = null;
        if (click.Area == DragArea.Hand && e.Time - e.PressTime >= HoldTime)
        {
            // On a busy machine the table may not have noticed the hold yet.
            click.IsHeld = true;
            // Whoever holds his second press has thought better of the double click, which would throw the piece.
            click.Clicks = 1;
        }
        if (!click.IsSpent)
            Finish(click);
    }

    public void OnEndDrag(PointerEvent e)
    {
        if (Press is not { IsDrag: true } drag)
            return;
        drag.LetGo(e.Time);
        Press = null;
        Finish(drag);
        if (Carrying != drag)
            return;
        // A drop that must wait is seen already where it is bound.
        TakeAlong(drag);
        table.LieDown(drag);
    }

    /// <summary>Does now what the player has asked for, or when the table is free and has done what waits before it.</summary>
    /// <param name="finished">Null for a press on one of the table's buttons.</param>
    public void DoWhenFree(Action action, TablePress? finished = null)
    {
        if (putOff.Count == 0 && !table.MustWait(finished))
            action();
        // The second click of a double click on deck or pile belongs to the move that the first has made.
        else if (finished is not { Area: DragArea.Deck or DragArea.Pile, Clicks: > 1 })
            putOff.Enqueue((finished, action));
    }

    /// <summary>Called when he takes a piece by a click. One that he carries to his hand is known when it comes there.</summary>
    public void RememberLook(GamePieceView piece) => taken = (piece, Now, table.HandView.RememberLook());

    /// <summary>Called in each step.</summary>
    public void Update()
    {
        while (putOff.TryPeek(out var next) && !table.MustWait(next.Finished))
            putOff.Dequeue().Action();
        if (Press is { IsDrag: true, TakenUpAt: null } drag)
            FollowDrag(drag);
    }

    public void Reset() => Press = Carrying = null;

    /// <summary>A popup, a refresh or a move of the server comes between, and the player starts anew after it.</summary>
    public void Forget()
    {
        ForgetWhatWaits();
        if (Press is { TakenUpAt: null })
            Press = null;
    }

    /// <summary>A move has been refused, and what the player has pressed since counted on it.</summary>
    public void ForgetWhatWaits()
    {
        var isDropPutOff = Carrying != null && putOff.Any(waiting => waiting.Finished == Carrying);
        putOff.Clear();
        if (!isDropPutOff)
            return;
        table.StopActiveDragging(returnCardToPlace: true);
        Carrying = null;
    }

    /// <param name="seen">The piece that the player sees there.</param>
    private GamePieceView? PieceAt(PointerEvent e, GamePieceView? seen)
    {
        var hit = (e.PressTarget ?? e.Target)?.GetAbove<GamePieceView>();
        // Below a risen card the one beneath can be seen, and is meant. But whoever has just made a card rise, and still is there, means it again.
        var isMeantAgain = hit != null && hit == last?.Piece && last.IsNear(e.Position);
        return table.PressedPiece(e, isMeantAgain ? hit : seen ?? hit);
    }

    private void Finish(TablePress finished) => DoWhenFree(() => CarryOut(finished), finished);

    private void CarryOut(TablePress finished)
    {
        // What is being carried must come down somewhere.
        if (finished.TakenUpAt == null && (!table.TakesInput || finished.HasLostPiece))
            return;
        if (!finished.IsDrag)
        {
            table.Click(finished);
            return;
        }
        TakeAlong(finished);
        if (Carrying != finished)
            return;
        table.PutDown(finished);
        Carrying = null;
    }

    /// <summary>A drag that is still held waits until those before it are over.</summary>
    private void FollowDrag(TablePress drag)
    {
        if (drag.TakenUpAt != null || (putOff.Count == 0 && (table.MayTakeUp(drag) || !table.MustWait(drag))))
            TakeAlong(drag);
    }

    private void TakeAlong(TablePress drag)
    {
        if (drag.TakenUpAt == null)
        {
            drag.TakenUpAt = Now;
            Carrying = drag;
            table.TakeUp(drag);
        }
        if (Carrying == drag && table is { isDragging: true, draggedCard: not null })
            table.Carry(drag);
    }
}
