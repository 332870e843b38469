using System.Numerics;
using common;
using Engine;
using rummy.comm;
using rummy.models;

namespace rummy.views;

// Each press of the player gets to exactly one click, hold or drag here, and the tables say what that does. While a piece of his flies or a move
// awaits its answer, his presses are put off and not lost.
public abstract partial class BaseTableAnimationView : IPress, IDrag
{
    /// <summary>
    /// How far a press must go to be a drag, in units of the canvas. A hand that only clicks slips by up to 20 pixels, and they are 30 units in a
    /// window of 1280 pixels.
    /// </summary>
    public const float minDistanceForDrag = 32;

    /// <summary>How far beside the pile a piece of the hand may be dropped that is meant for it.</summary>
    public const float RoomAroundPile = 90;

    /// <summary>A card that is flung out of the hand may still be so far below its level when it is let go. So far above it, it counts as well lifted.</summary>
    private const float RoomAtLevel = 40;

    /// <summary>How far a card must rise that is flung there, as a part of its way to the side. The higher it is, the surer it is on its way out.</summary>
    private const float SlopeAtHand = .6f, SlopeAboveHand = .3f;

    /// <summary>As long as a meld must be held to be chosen.</summary>
    protected const double HoldTime = .3;

    /// <summary>What couldn't be done yet, in its order, with the press that asks for it. See <see cref="DoWhenFree"/>.</summary>
    private readonly Queue<(TablePress? Finished, Action Action)> putOff = [];

    /// <summary>Where the pointer went down last.</summary>
    private Vector2 lastPlace;

    public enum DragArea { None = 0, Deck = 1, Pile = 2, Hand = 3, Meld = 4, Button = 5 }

    public DragArea dragStartArea => press?.Area ?? DragArea.None;

    /// <summary>Where the dragged piece would be dropped now.</summary>
    public DragArea currentDragArea { get; set; }

    /// <summary>The press that is down, or that is being carried out.</summary>
    protected TablePress? press { get; private set; }

    /// <summary>False while no press on the table counts, now or later.</summary>
    protected virtual bool TakesInput =>
        RummyGameServerManager.Instance.IsConnected && !Game.IsInReconnect && !PopupManager.Instance.IsPopupShown && CurrentTable != null;

    /// <summary>A move of the player is still under way.</summary>
    protected virtual bool IsBusy => IsCardInTransit() || table.State == RummyGameState.WaitingForAck;

    /// <summary>The opponent's card is about to lie on the pile.</summary>
    protected virtual bool IsDiscardInSight => ShuffleView is { IsDiscardInSight: true };

    /// <summary>The opponent's move is still being shown, so the deck is closed though the player's turn has begun.</summary>
    protected virtual bool IsOpponentsMoveShown => IsDiscardInSight;

    public virtual void OnPointerDown(PointerEvent e)
    {
        press = TakesInput ? new(e, GetPointerArea(e), PressedPiece(e)) : null;
        lastPlace = e.Position;
        currentDragArea = dragStartArea;
    }

    public void OnBeginDrag(PointerEvent e)
    {
        // A press on one of the table's buttons isn't the table's, and stays the button's when the pointer slips.
        if (dragStartArea is DragArea.Deck or DragArea.Pile or DragArea.Hand && Vector2.Distance(e.PressPosition, e.Position) >= minDistanceForDrag)
            press!.DragTo(e, Host.Time.Real);
        else
            e.Pass();
    }

    public void OnDrag(PointerEvent e)
    {
        if (press is not { IsDrag: true })
            return;
        press.DragTo(e, Host.Time.Real);
        FollowDrag(press);
    }

    public virtual void OnPointerUp(PointerEvent e)
    {
        if (press is not { IsDrag: false } click)
            return;
        press = null;
        if (click.Area == DragArea.Hand && Host.Time.Real - e.PressTime >= HoldTime)
        {
            // On a busy machine the table may not have noticed the hold yet.
            click.IsHeld = true;
            // Whoever holds his second press has thought better of the double click, which would throw the piece.
            click.Pointer.ClickCount = 1;
        }
        if (!click.IsSpent)
            Finish(click);
    }

    public void OnEndDrag(PointerEvent e)
    {
        if (press is not { IsDrag: true } drag)
            return;
        drag.Fling.LetGo(Host.Time.Real);
        if (drag.HasBegun)
            EndDrag(drag);
        press = null;
        if (!drag.HasBegun)
            Finish(drag);
    }

    /// <summary>The area under the pointer.</summary>
    public abstract DragArea GetPointerArea(PointerEvent e);

    public bool OverHandArea(PointerEvent e) => PointingAreaView.Holds(HandView.handArea, e.Position);

    /// <summary>A full stack rises above its place.</summary>
    public bool OverDeckArea(PointerEvent e) => PointingAreaView.Holds(DeckView.DeckArea, e.Position) || PointingAreaView.Holds(DeckView.topCardHolder, e.Position);

    public bool OverPileArea(PointerEvent e) => PointingAreaView.Holds(PileView.PileArea, e.Position);

    /// <summary>Does now what the player has asked for, or when the table is free and has done what waits before it.</summary>
    /// <param name="finished">Null for a press on one of the table's buttons.</param>
    public void DoWhenFree(Action action, TablePress? finished = null)
    {
        if (putOff.Count == 0 && !MustWait(finished))
            action();
        // The second click of a double click on deck or pile belongs to the move that the first has made.
        else if (finished is not { Area: DragArea.Deck or DragArea.Pile, Pointer.ClickCount: > 1 })
            putOff.Enqueue((finished, action));
    }

    public void ResetDrag() => press = null;

    public void PreventClickThisFrame() => press?.IsSpent = true;

    public void BlockDiscard()
    {
        if (currentDragArea == DragArea.Pile)
            currentDragArea = DragArea.None;
    }

    protected override void OnUpdate()
    {
        while (putOff.TryPeek(out var next) && !MustWait(next.Finished))
            putOff.Dequeue().Action();
        if (press is { IsDrag: true, HasBegun: false } drag)
            FollowDrag(drag);
    }

    /// <summary>The press has ended without a drag. Its pointer is where it began.</summary>
    protected abstract void Click(TablePress click);

    /// <summary>Takes up what is to be dragged, or says why not.</summary>
    protected abstract void BeginDrag(TablePress drag);

    /// <summary>The pointer has moved with the dragged piece.</summary>
    protected abstract void Carry(TablePress drag);

    protected abstract void Drop(TablePress drag);

    /// <summary>The piece of the hand under the pointer. In the gap that the fan leaves for a card on its way, that card.</summary>
    protected virtual GamePieceView? PressedPiece(PointerEvent e)
    {
        var piece = (e.PressTarget ?? e.Target)?.GetAbove<GamePieceView>();
        // In flight a card takes no press itself, or it would take those on the cards that it passes.
        if (piece == null && CardInTransit is CardView card && GetPointerArea(e) == DragArea.Hand)
            piece = card;
        // Below a risen card the one beneath can be seen, and is meant. But whoever has made it rise, and still is there, means it again.
        if (piece is CardView { body: var body } && !PointingAreaView.Holds(body, e.Position) && Vector2.Distance(e.Position, lastPlace) >= minDistanceForDrag)
            piece = HandView.Pieces.FindLast(beneath => beneath is CardView { body: var seen } && PointingAreaView.Holds(seen, e.Position)) ?? piece;
        return piece?.Node.Parent == HandView.GetHolder() ? piece : null;
    }

    /// <summary>The area in which the dragged piece would be dropped. Players look at the piece more than at the pointer, which may hold it by a corner.</summary>
    protected DragArea GetDropArea(PointerEvent e)
    {
        // Whoever only flicks the deck's top piece wants to draw it.
        if (dragStartArea == DragArea.Deck && OverDeckArea(e))
            return DragArea.Deck;
        var middle = MiddleOfCarried(e);
        // Whoever flicks a piece to an end of his hand overshoots, so what is level with the other pieces belongs to them, also beside the hand.
        var landing = middle.Y + press!.Fling.Fall;
        var isLevel = landing >= HandView.Level;
        if (IsMeantForMeld(e, isLevel))
            return DragArea.Meld;
        if (IsFlungAtPile(middle) || IsMeantForPile(e, middle, isLevel))
            return DragArea.Pile;
        if (landing >= HandView.Top)
            return DragArea.Hand;
        return IsOverTable(e) ? DragArea.Meld : DragArea.None;
    }

    /// <summary>Cards are flung along the hand too. So close to it only a steep fling counts, and over it only one that has lifted the card well.</summary>
    protected virtual bool IsFlungAtPile(Vector2 middle)
    {
        if (dragStartArea != DragArea.Hand || (middle.Y >= HandView.Level + RoomAtLevel && middle.X <= HandView.End))
            return false;
        var height = Math.Clamp((HandView.Level - middle.Y) / RoomAtLevel, 0, 1);
        float? slope = middle.Y >= HandView.Top ? float.Lerp(SlopeAtHand, SlopeAboveHand, height) : null;
        return press!.Fling.IsAimedAt(PileView.PileArea.Middle, middle, PileView.PileArea.CanvasBounds.Height, slope);
    }

    /// <summary>True if the carried piece would be laid or added.</summary>
    protected virtual bool IsMeantForMeld(PointerEvent e, bool isLevel) => false;

    /// <summary>
    /// Many throws fall short, so all around the pile is meant for it, and so is the way there from the end of the hand, but for a piece that flies elsewhere.
    /// What has only just been drawn may pass the pile on its way to the hand, and hasn't been seen yet, so it must lie in the pile's middle.
    /// </summary>
    protected virtual bool IsMeantForPile(PointerEvent e, Vector2 middle, bool isLevel)
    {
        var pile = PileView.PileArea.CanvasBounds;
        if (dragStartArea != DragArea.Hand)
            return Vector2.Distance(e.Position, PileView.PileArea.Middle) < pile.Height / 3;
        if (OverPileArea(e) || LiesOnPile(middle))
            return true;
        var fliesElsewhere = press!.Fling.IsInMotion && !press.Fling.Rises(SlopeAboveHand);
        var isOnWay = middle.Y >= HandView.Top && middle.X > HandView.End && pile.MidX > HandView.End && !fliesElsewhere;
        // Gin's pile lies close above the hand. Whoever lifts a card a little too high, to move it along, still has his own hand there.
        var isNearerToHand = e.Position.Y >= HandView.Top && HandView.Level - middle.Y < middle.Y - pile.Bottom;
        pile.Inflate(RoomAroundPile, RoomAroundPile);
        return !isLevel && (isOnWay || (pile.Contains(middle.X, middle.Y) && !isNearerToHand));
    }

    protected bool LiesOnPile(Vector2 middle) => PileView.PileArea.CanvasBounds.Contains(middle.X, middle.Y);

    /// <summary>True over the melds and the bare table around them.</summary>
    protected virtual bool IsOverTable(PointerEvent e) => false;

    /// <summary>A popup, a refresh or a move of the server comes between, and the player starts anew after it.</summary>
    protected virtual void ForgetPresses()
    {
        ForgetWhatWaits();
        if (press is { HasBegun: false })
            press = null;
    }

    /// <summary>A move has been refused, and what the player has pressed since counted on it.</summary>
    protected void ForgetWhatWaits() => putOff.Clear();

    /// <summary>Whoever sees the opponent's card fly reaches for deck or pile already, and his press counts when they are open.</summary>
    private bool MustWait(TablePress? next) => IsBusy || (table.State == RummyGameState.PlayerTurnDraw && next?.Area switch
    {
        DragArea.Deck => IsOpponentsMoveShown,
        // Before it is in sight, the player means the card that lies there.
        DragArea.Pile => IsDiscardInSight,
        _ => false,
    });

    private void Finish(TablePress finished) => DoWhenFree(() => CarryOut(finished), finished);

    private void CarryOut(TablePress finished)
    {
        if (!TakesInput || finished.HasLostPiece)
            return;
        if (!finished.IsDrag)
        {
            Click(finished);
            return;
        }
        var down = press;
        press = finished;
        EndDrag(finished);
        press = down;
    }

    /// <summary>A drag that is still held waits until those before it are over.</summary>
    private void FollowDrag(TablePress drag)
    {
        if (drag.HasBegun || (putOff.Count == 0 && !MustWait(drag)))
            TakeAlong(drag);
    }

    private void TakeAlong(TablePress drag)
    {
        if (!drag.HasBegun)
        {
            drag.HasBegun = true;
            drag.TakenUpAt = Host.Time.Real;
            currentDragArea = drag.Area;
            if (TakesInput && !drag.HasLostPiece)
                BeginDrag(drag);
        }
        if (draggedCard != null && isDragging)
            Carry(drag);
    }

    private void EndDrag(TablePress drag)
    {
        TakeAlong(drag);
        var piece = isDragging ? draggedCard : null;
        isDragging = IsDraggingInHand = false;
        // During a reconnect the piece is left to the refresh, which clears the table.
        if (piece == null || Game.IsInReconnect)
            return;
        // Whoever is in a hurry lets go before he is there.
        if (currentDragArea != DragArea.Pile)
            drag.Pointer.Position += drag.Fling.Rest;
        ArriveAtPointer(drag.Pointer);
        var home = HandView.HomeOf(piece);
        var isAlone = Carried == piece.Node;
        Drop(drag);
        // Whoever flings a card up out of its place doesn't arrange his hand. If it hasn't got out, he finds it where it was.
        var isUp = drag.Fling.IsUpwards && drag.Pointer.Position.Y < drag.Pointer.PressPosition.Y;
        if (isAlone && drag.Area == DragArea.Hand && isUp && piece is CardView && piece.Node.Parent == HandView.GetHolder())
        {
            HandView.GetHolder().Attach(piece.Node, home, keepPlace: true);
            HandView.ArrangeHand();
        }
        // Tiles have a sound for each move on the rack.
        if (drag.Area == DragArea.Hand && piece is CardView && piece.Node.Parent == HandView.GetHolder())
            piece.WhenLanded(Sounds.PlayCardPutBack);
    }
}
