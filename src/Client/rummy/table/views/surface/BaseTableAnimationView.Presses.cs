using System.Numerics;
using common;
using Engine;
using rummy.comm;
using rummy.models;
using SkiaSharp;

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

    /// <summary>As long as a meld must be held to be chosen.</summary>
    protected const double HoldTime = .3;

    /// <summary>Seconds after which the player can have seen a drawn piece, and how the others have made room for it.</summary>
    private const double TimeToSee = .55;

    /// <summary>What couldn't be done yet, in its order, with the press that asks for it. See <see cref="DoWhenFree"/>.</summary>
    private readonly Queue<(TablePress? Finished, Action Action)> putOff = [];

    /// <summary>What the player has last taken by a click, the real time of that, and the hand before it. See <see cref="BaseHandView.RememberLook"/>.</summary>
    private (GamePieceView? Piece, double Time, Func<Vector2, float, GamePieceView?> PieceBefore) taken = (null, double.NegativeInfinity, (_, _) => null);

    /// <summary>The latest press, also when it is over.</summary>
    private TablePress? lastPress;

    public enum DragArea { None = 0, Deck = 1, Pile = 2, Hand = 3, Meld = 4, Button = 5 }

    public DragArea dragStartArea => (carrying ?? press)?.Area ?? DragArea.None;

    /// <summary>Where the dragged piece would go now.</summary>
    public DropTarget Target { get => carrying == null ? new(DragArea.None) : field; private set; } = new(DragArea.None);

    /// <inheritdoc cref="Target"/>
    public DragArea currentDragArea => Target.Area;

    /// <summary>The press that is down.</summary>
    protected TablePress? press { get; private set; }

    /// <summary>The drag that has taken something up, until that is dropped. While a drawn piece still flies, that may be later than its release.</summary>
    private TablePress? carrying;

    /// <summary>False while no press on the table counts, now or later.</summary>
    protected virtual bool TakesInput =>
        RummyGameServerManager.Instance.IsConnected && !Game.IsInReconnect && !PopupManager.Instance.IsPopupShown && CurrentTable != null;

    /// <summary>Seconds for both clicks that throw a piece.</summary>
    protected virtual double DoubleClickTime => .3;

    /// <summary>Where the dragged piece can go.</summary>
    protected virtual DropPlaces Places => new(HandView, OpenPile);

    /// <summary>What the player has taken from the pile can't go back there.</summary>
    protected SKRect OpenPile => dragStartArea == DragArea.Pile ? SKRect.Empty : PileView.PileArea.CanvasBounds;

    /// <summary>The player carries what he has just taken from the pile. He wants it in his hand or in a meld, and won't throw it.</summary>
    protected bool IsOpenCardCarried => dragStartArea == DragArea.Pile || carrying?.OpenCard != null;

    /// <summary>A move of the player is still under way.</summary>
    protected virtual bool IsBusy => IsCardInTransit() || table.State == RummyGameState.WaitingForAck;

    /// <summary>The player has drawn, but the server hasn't said so yet. What he does with a piece waits for that.</summary>
    protected bool IsDrawUnanswered => table.State == RummyGameState.WaitingForAck && transition != Transition.FromHandToPile;

    /// <summary>The opponent's card is about to lie on the pile.</summary>
    protected virtual bool IsDiscardInSight => ShuffleView is { IsDiscardInSight: true };

    /// <summary>The opponent's move is still being shown, so the deck is closed though the player's turn has begun.</summary>
    protected virtual bool IsOpponentsMoveShown => IsDiscardInSight;

    public virtual void OnPointerDown(PointerEvent e)
    {
        // From 0, when he takes a piece, to 1, when he can have seen how the hand lies with it.
        var followed = (float)((e.Time - taken.Time) / TimeToSee);
        var isUnseen = followed < 1;
        var top = HandView.PieceAt(e.Position);
        // What has just been drawn takes no press from the pieces that it covers, since the player means them.
        var piece = PressedPiece(e, (isUnseen ? taken.PieceBefore(e.Position, followed) : null) ?? top);
        // But the open card is known before it is taken, and may be carried on at once.
        var openCard = isUnseen && transition == Transition.FromPileToHand && PressedPiece(e, top) == taken.Piece ? taken.Piece : null;
        press = lastPress = TakesInput ? new(e, GetPointerArea(e), piece, lastPress, DoubleClickTime) { OpenCard = openCard } : null;
        // In a lesson its gate decides what is a double click.
        if (Game.IsInTutorial)
            press?.Clicks = e.ClickCount;
    }

    public void OnBeginDrag(PointerEvent e)
    {
        // A press on one of the table's buttons isn't the table's, and stays the button's when the pointer slips.
        if (press?.Area is DragArea.Deck or DragArea.Pile or DragArea.Hand && Vector2.Distance(e.PressPosition, e.Position) >= minDistanceForDrag)
            press.DragTo(e);
        else
            e.Pass();
    }

    public void OnDrag(PointerEvent e)
    {
        if (press is not { IsDrag: true })
            return;
        press.DragTo(e);
        FollowDrag(press);
    }

    public virtual void OnPointerUp(PointerEvent e)
    {
        if (press is not { IsDrag: false } click)
            return;
        press = null;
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
        if (press is not { IsDrag: true } drag)
            return;
        drag.LetGo(e.Time);
        press = null;
        Finish(drag);
        if (carrying == drag)
            LieDown(drag);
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
        else if (finished is not { Area: DragArea.Deck or DragArea.Pile, Clicks: > 1 })
            putOff.Enqueue((finished, action));
    }

    /// <summary>Called when he takes a piece by a click. One that he carries to his hand is known when it comes there.</summary>
    public void RememberLook(GamePieceView piece) => taken = (piece, Host.Time.Real, HandView.RememberLook());

    public void ResetDrag() => press = carrying = null;

    public void PreventClickThisFrame() => press?.IsSpent = true;

    public void BlockDiscard()
    {
        if (currentDragArea == DragArea.Pile)
            Target = new(DragArea.None);
    }

    protected override void OnUpdate()
    {
        while (putOff.TryPeek(out var next) && !MustWait(next.Finished))
            putOff.Dequeue().Action();
        if (press is { IsDrag: true, TakenUpAt: null } drag)
            FollowDrag(drag);
    }

    /// <summary>The press has ended without a drag. Its pointer is where it began.</summary>
    protected abstract void Click(TablePress click);

    /// <summary>Takes up what is to be dragged, or says why not.</summary>
    protected abstract void BeginDrag(TablePress drag);

    /// <summary>The pointer has moved with the dragged piece.</summary>
    protected abstract void Carry(TablePress drag);

    protected abstract void Drop(TablePress drag);

    /// <summary>Asks where the carried piece would go now.</summary>
    protected void UpdateDragArea(TablePress drag) =>
        Target = TargetOf(drag, draggedCard!.BoundsAt(MiddleOfCarried(drag.Pointer)));

    protected virtual DropTarget TargetOf(TablePress drag, SKRect held) => drag.Area == DragArea.Hand
        ? Places.TargetOf(held, drag.Pointer.Position, drag.Fling)
        : Places.TargetOfDrawn(held, isSeen: drag.Area == DragArea.Pile || Host.Time.Real - drag.TakenUpAt >= TimeToSee);

    /// <summary>The piece of the hand that is pressed.</summary>
    /// <param name="seen">The one that the player sees there.</param>
    protected virtual GamePieceView? PressedPiece(PointerEvent e, GamePieceView? seen)
    {
        var piece = (e.PressTarget ?? e.Target)?.GetAbove<GamePieceView>();
        // Below a risen card the one beneath can be seen, and is meant. But whoever has just made a card rise, and still is there, means it again.
        if (piece == null || piece != lastPress?.Piece || !lastPress.IsNear(e.Position))
            piece = seen ?? piece;
        return piece?.Node.Parent == HandView.GetHolder() ? piece : null;
    }

    /// <summary>A popup, a refresh or a move of the server comes between, and the player starts anew after it.</summary>
    protected virtual void ForgetPresses()
    {
        ForgetWhatWaits();
        if (press is { TakenUpAt: null })
            press = null;
    }

    /// <summary>A move has been refused, and what the player has pressed since counted on it.</summary>
    protected void ForgetWhatWaits()
    {
        var isDropPutOff = carrying != null && putOff.Any(waiting => waiting.Finished == carrying);
        putOff.Clear();
        if (!isDropPutOff)
            return;
        StopActiveDragging(returnCardToPlace: true);
        carrying = null;
    }

    /// <summary>To carry a piece of the hand changes nothing on the server, so only its drop waits for the move before it. A meld is taken when it can be laid.</summary>
    protected virtual bool MayTakeUp(TablePress drag) => drag is { Area: DragArea.Hand, IsHeld: false, Piece: { } piece } && piece != comingCard;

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
        // What is being carried must come down somewhere.
        if (finished.TakenUpAt == null && (!TakesInput || finished.HasLostPiece))
            return;
        if (finished.IsDrag)
            EndDrag(finished);
        else
            Click(finished);
    }

    /// <summary>A drag that is still held waits until those before it are over.</summary>
    private void FollowDrag(TablePress drag)
    {
        if (drag.TakenUpAt != null || (putOff.Count == 0 && (MayTakeUp(drag) || !MustWait(drag))))
            TakeAlong(drag);
    }

    private void TakeAlong(TablePress drag)
    {
        if (drag.TakenUpAt == null)
        {
            drag.TakenUpAt = Host.Time.Real;
            carrying = drag;
            Target = new(drag.Area);
            if (TakesInput && !drag.HasLostPiece)
                BeginDrag(drag);
        }
        if (carrying == drag && draggedCard != null && isDragging)
            Carry(drag);
    }

    /// <summary>A drop that must wait is seen already where it is bound.</summary>
    private void LieDown(TablePress drag)
    {
        TakeAlong(drag);
        if (Places.MiddleOf(Target) is { } place)
            GlideToPointer(drag.ComeToRest(place - grip), grip);
    }

    private void EndDrag(TablePress drag)
    {
        TakeAlong(drag);
        if (carrying != drag)
            return;
        var piece = isDragging ? draggedCard : null;
        isDragging = IsDraggingInHand = false;
        // During a reconnect the piece is left to the refresh, which clears the table.
        if (piece == null || Game.IsInReconnect)
        {
            carrying = null;
            return;
        }
        ArriveAtPointer(drag.Pointer);
        var home = HandView.HomeOf(piece);
        var isAlone = Carried == piece.Node;
        Drop(drag);
        // Whoever flings a card up out of its place doesn't arrange his hand. If it hasn't got out, he finds it where it was.
        if (isAlone && drag.Area == DragArea.Hand && drag.Fling.IsUpwards && piece is CardView && piece.Node.Parent == HandView.GetHolder())
        {
            HandView.GetHolder().Attach(piece.Node, home, keepPlace: true);
            HandView.ArrangeHand();
        }
        // Tiles have a sound for each move on the rack.
        if (drag.Area == DragArea.Hand && piece is CardView && piece.Node.Parent == HandView.GetHolder())
            piece.WhenLanded(Sounds.PlayCardPutBack);
        carrying = null;
    }
}
