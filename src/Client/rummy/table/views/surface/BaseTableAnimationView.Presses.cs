using common;
using Engine;
using rummy.comm;
using rummy.models;
using SkiaSharp;

namespace rummy.views;

// What the player's gestures do at a table, and which of them count now.
public abstract partial class BaseTableAnimationView : IPress, IDrag
{
    /// <summary>
    /// How far a press must go to be a drag, in units of the canvas. A hand that only clicks slips by up to 20 pixels, and they are 30 units in a
    /// window of 1280 pixels.
    /// </summary>
    public const float minDistanceForDrag = 32;

    public enum DragArea { None = 0, Deck = 1, Pile = 2, Hand = 3, Meld = 4, Button = 5 }

    /// <summary>Turns the pointer's events into clicks, holds and drags.</summary>
    public TableGestures Gestures => field ??= new(this);

    public DragArea dragStartArea => (Gestures.Carrying ?? Gestures.Press)?.Area ?? DragArea.None;

    /// <summary>Where the dragged piece would go now.</summary>
    public DropTarget Target { get => Gestures.Carrying == null ? new(DragArea.None) : field; private set; } = new(DragArea.None);

    /// <inheritdoc cref="Target"/>
    public DragArea currentDragArea => Target.Area;

    /// <summary>False while no press on the table counts, now or later.</summary>
    protected internal virtual bool TakesInput =>
        RummyGameServerManager.Instance.IsConnected && !Game.IsInReconnect && !PopupManager.Instance.IsPopupShown && CurrentTable != null;

    /// <summary>Seconds for both clicks that throw a piece.</summary>
    protected internal virtual double DoubleClickTime => .3;

    /// <summary>Where the dragged piece can go.</summary>
    protected virtual DropPlaces Places => new(HandView, OpenPile);

    /// <summary>What the player has taken from the pile can't go back there.</summary>
    protected SKRect OpenPile => dragStartArea == DragArea.Pile ? SKRect.Empty : PileView.PileArea.CanvasBounds;

    /// <summary>The player carries what he has just taken from the pile. He wants it in his hand or in a meld, and won't throw it.</summary>
    protected bool IsOpenCardCarried => dragStartArea == DragArea.Pile || Gestures.Carrying?.OpenCard != null;

    /// <summary>A move of the player is still under way.</summary>
    protected virtual bool IsBusy => IsCardInTransit() || table.State == RummyGameState.WaitingForAck;

    /// <summary>The player has drawn, but the server hasn't said so yet. What he does with a piece waits for that.</summary>
    protected bool IsDrawUnanswered => table.State == RummyGameState.WaitingForAck && transition != Transition.FromHandToPile;

    /// <summary>The opponent's card is about to lie on the pile.</summary>
    protected virtual bool IsDiscardInSight => ShuffleView is { IsDiscardInSight: true };

    /// <summary>The opponent's move is still being shown, so the deck is closed though the player's turn has begun.</summary>
    protected virtual bool IsOpponentsMoveShown => IsDiscardInSight;

    public virtual void OnPointerDown(PointerEvent e) => Gestures.OnPointerDown(e);

    public void OnBeginDrag(PointerEvent e) => Gestures.OnBeginDrag(e);

    public void OnDrag(PointerEvent e) => Gestures.OnDrag(e);

    public virtual void OnPointerUp(PointerEvent e) => Gestures.OnPointerUp(e);

    public void OnEndDrag(PointerEvent e) => Gestures.OnEndDrag(e);

    /// <summary>The area under the pointer.</summary>
    public abstract DragArea GetPointerArea(PointerEvent e);

    public bool OverHandArea(PointerEvent e) => PointingAreaView.Holds(HandView.handArea, e.Position);

    /// <summary>A full stack rises above its place.</summary>
    public bool OverDeckArea(PointerEvent e) => PointingAreaView.Holds(DeckView.DeckArea, e.Position) || PointingAreaView.Holds(DeckView.topCardHolder, e.Position);

    public bool OverPileArea(PointerEvent e) => PointingAreaView.Holds(PileView.PileArea, e.Position);

    public void ResetDrag() => Gestures.Reset();

    public void PreventClickThisFrame() => Gestures.Press?.IsSpent = true;

    public void BlockDiscard()
    {
        if (currentDragArea == DragArea.Pile)
            Target = new(DragArea.None);
    }

    protected override void OnUpdate() => Gestures.Update();

    /// <summary>The press has ended without a drag. Its pointer is where it began.</summary>
    protected internal abstract void Click(TablePress click);

    /// <summary>Takes up what is to be dragged, or says why not.</summary>
    protected abstract void BeginDrag(TablePress drag);

    /// <summary>The pointer has moved with the dragged piece.</summary>
    protected internal abstract void Carry(TablePress drag);

    protected abstract void Drop(TablePress drag);

    /// <summary>Asks where the carried piece would go now.</summary>
    protected void UpdateDragArea(TablePress drag) =>
        Target = TargetOf(drag, draggedCard!.BoundsAt(MiddleOfCarried(drag.Pointer)));

    protected virtual DropTarget TargetOf(TablePress drag, SKRect held) => drag.Area == DragArea.Hand
        ? Places.TargetOf(held, drag.Pointer.Position, drag.Fling)
        : Places.TargetOfDrawn(held, isSeen: drag.Area == DragArea.Pile || Host.Time.Real - drag.TakenUpAt >= TableGestures.TimeToSee);

    /// <summary>The piece of the hand that is pressed. Null if it is none.</summary>
    /// <param name="seen">What the player means by what he sees there.</param>
    protected internal virtual GamePieceView? PressedPiece(PointerEvent e, GamePieceView? seen) => seen?.Node.Parent == HandView.GetHolder() ? seen : null;

    /// <inheritdoc cref="TableGestures.Forget"/>
    protected virtual void ForgetPresses() => Gestures.Forget();

    /// <summary>To carry a piece of the hand changes nothing on the server, so only its drop waits for the move before it. A meld is taken when it can be laid.</summary>
    protected internal virtual bool MayTakeUp(TablePress drag) => drag is { Area: DragArea.Hand, IsHeld: false, Piece: { } piece } && piece != comingCard;

    /// <summary>Whoever sees the opponent's card fly reaches for deck or pile already, and his press counts when they are open.</summary>
    internal bool MustWait(TablePress? next) => IsBusy || (table.State == RummyGameState.PlayerTurnDraw && next?.Area switch
    {
        DragArea.Deck => IsOpponentsMoveShown,
        // Before it is in sight, the player means the card that lies there.
        DragArea.Pile => IsDiscardInSight,
        _ => false,
    });

    internal void TakeUp(TablePress drag)
    {
        Target = new(drag.Area);
        if (TakesInput && !drag.HasLostPiece)
            BeginDrag(drag);
    }

    /// <summary>Shows a drop that must wait where it is bound.</summary>
    internal void LieDown(TablePress drag)
    {
        if (Places.MiddleOf(Target) is { } place)
            GlideToPointer(drag.ComeToRest(place - grip), grip);
    }

    internal void PutDown(TablePress drag)
    {
        var piece = isDragging ? draggedCard : null;
        isDragging = IsDraggingInHand = false;
        // During a reconnect the piece is left to the refresh, which clears the table.
        if (piece == null || Game.IsInReconnect)
            return;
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
    }
}
