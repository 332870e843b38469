using System.Numerics;
using common;
using Engine;
using rummy.controllers;

namespace rummy.views;

// What all tables share of a gesture: where it began, the dragged piece, and how a drag is ended from outside.
public abstract partial class BaseTableAnimationView : IPress, IDrag
{
    public const float CLICK_WINDOW = .22f;
    public const double QUICK_TRANSFORM_TIME = .15;
    public const float CARD_Y_OFFSET_OF_POINTER = 10;

    private const double NoTap = -1;

    public enum DragArea { None = 0, Deck = 1, Pile = 2, Hand = 3, Meld = 4, Button = 5 }

    /// <summary>Seconds within which a release makes a press a tap.</summary>
    public float clickWindow = CLICK_WINDOW;

    protected double clickDownTime = NoTap;

    protected Tween? attachSeq;
    private Vector2 pointerPosition;

    /// <summary>How far the piece is still from the pointer while it attaches itself.</summary>
    private Vector2 attachOffset;

    public DragArea dragStartArea { get; set; }

    public DragArea currentDragArea { get; set; }

    public bool isDragging { get; set; }

    public bool IsDraggingInHand { get; set; }

    /// <summary>Null also when the piece has been destroyed, as by a refresh.</summary>
    public GamePieceView? draggedCard { get => field.IsAlive() ? field : null; set; }

    /// <summary>False while a card must not be discarded by its own double tap.</summary>
    public virtual bool TakesDoubleTap => true;

    protected bool IsWithinClickWindow => clickDownTime != NoTap && Host.Time.Game - clickDownTime <= clickWindow;

    public virtual void OnPointerDown(PointerEvent e) { }

    public virtual void OnBeginDrag(PointerEvent e) { }

    public virtual void OnDrag(PointerEvent e) { }

    public virtual void OnPointerUp(PointerEvent e) { }

    public virtual void OnEndDrag(PointerEvent e) { }

    public virtual bool OverHandArea(PointerEvent e) => PointingAreaView.Holds(HandView.handArea, e.Position);

    public virtual bool OverDeckArea(PointerEvent e) => PointingAreaView.Holds(DeckView.DeckArea, e.Position);

    public virtual bool OverPileArea(PointerEvent e) => PointingAreaView.Holds(PileView.PileArea, e.Position);

    public void ResetDrag() => dragStartArea = DragArea.None;

    public void PreventClickThisFrame() => clickDownTime = NoTap;

    public void BlockDiscard()
    {
        if (currentDragArea == DragArea.Pile)
            currentDragArea = DragArea.None;
    }

    public void CancelAllDragging()
    {
        attachSeq?.Cancel();
        IsDraggingInHand = isDragging = false;
        draggedCard = null;
    }

    /// <summary>Lifts <see cref="draggedCard"/> off the deck or the pile.</summary>
    public virtual void AttachCardToPointer(PointerEvent e, bool flip)
    {
        if (draggedCard is not { } piece)
            return;
        if (flip)
            FlipCardFromDeck(piece);
        HandView.auxiliryHand.Attach(piece.Node, keepPlace: true);
        GlideToPointer(piece, e);
    }

    public void FlipCardFromDeck(GamePieceView piece) => piece.TurnOver(QUICK_TRANSFORM_TIME);

    public void SetDraggedPosition(PointerEvent e)
    {
        pointerPosition = e.Position - new Vector2(0, CARD_Y_OFFSET_OF_POINTER);
        draggedCard?.Node.CanvasPosition = pointerPosition + attachOffset;
    }

    /// <summary>Ends a drag without making a move.</summary>
    /// <param name="returnCardToPlace">False destroys a piece of the pile instead of putting it back.</param>
    public virtual void StopActiveDragging(bool returnCardToPlace)
    {
        if (draggedCard is not { } piece || dragStartArea is not (DragArea.Hand or DragArea.Pile or DragArea.Deck))
            return;
        CancelAllDragging();
        if (dragStartArea == DragArea.Hand)
            HandView.SlideCardInToFan(piece);
        else if (dragStartArea == DragArea.Pile && returnCardToPlace)
            ReturnToPile(piece);
        else
            piece.Node.DestroyNow();
        if (dragStartArea == DragArea.Deck)
            DeckView.AdjustDeckHeight();
        // A piece that was held over the hand has been counted as part of it.
        HandView.DetectMelds();
    }

    /// <summary>Called when the server has passed for the player.</summary>
    public void HandleDragOnAutoPass()
    {
        if (draggedCard != null && dragStartArea == DragArea.Deck)
            LoggerController.Error("wait what? how did the player managed to draw card on pass turn?!");
        StopActiveDragging(returnCardToPlace: true);
        PassKnockView?.OnAutoPassPlayed();
        ReleaseGameQueue();
    }

    /// <summary>The player has seen a card that he drags from the deck, so he keeps it. Other pieces go back.</summary>
    protected virtual void CancelDragOnPopupShown(bool popupShown)
    {
        if (!popupShown || Game.GameEnded || !Enabled || draggedCard is not { } piece)
            return;
        if (dragStartArea == DragArea.Deck)
            KeepDraggedCard(piece, Game.SendDrawCardFromDeck, Transition.FromDeckToHand);
        else
            StopActiveDragging(returnCardToPlace: true);
        CancelAllDragging();
    }

    /// <summary>The player still holds what he has pressed, so its end is neither a tap nor a drop.</summary>
    private void CancelGesture()
    {
        PreventClickThisFrame();
        CancelDragOnPopupShown(popupShown: true);
    }

    /// <summary>Takes a piece from the deck or the pile into the hand. The move is sent when the piece is there.</summary>
    protected void KeepDraggedCard(GamePieceView piece, Action send, Transition kind)
    {
        CancelAllDragging();
        if (currentDragArea == DragArea.Hand)
        {
            Game.WaitForCommand();
            send();
            JoinHand(piece);
            return;
        }
        MoveCardToHand(piece, send, isWait: true);
        transition = kind;
    }

    /// <summary>Closes the gap between piece and pointer over a moment, while the pointer moves on.</summary>
    protected void GlideToPointer(GamePieceView piece, PointerEvent e)
    {
        piece.StopTravel();
        attachSeq?.Cancel();
        var node = piece.Node;
        var start = node.CanvasPosition;
        var startScale = node.Scale;
        var startTurn = node.Turn;
        SetDraggedPosition(e);
        var offset = start - pointerPosition;
        attachSeq = piece.Animate(1f, 0f, QUICK_TRANSFORM_TIME, left =>
        {
            attachOffset = offset * left;
            node.CanvasPosition = pointerPosition + attachOffset;
            node.Scale = Vector2.Lerp(Vector2.One, startScale, left);
            node.Turn = startTurn * left;
        }, Ease.Out).WhenEnded(_ =>
        {
            attachOffset = Vector2.Zero;
            attachSeq = null;
        });
    }

    /// <summary>The player has seen the card, so a reconnect must complete the draw.</summary>
    protected void RememberTopDeckCard()
    {
        if (table.TopDeckCard is { } card)
            RummyStateController.Instance.SetLastSeenTopDeckCard(card);
    }

    private void ReturnToPile(GamePieceView piece)
    {
        piece.ShowMeldIndication(false);
        PileView.GetCardsHolder().Attach(piece.Node);
        piece.Node.Scale = Vector2.One;
        SetDiscardCardPosition(piece, GetDiscardPileHeight(fromModel: false, -1));
    }
}
