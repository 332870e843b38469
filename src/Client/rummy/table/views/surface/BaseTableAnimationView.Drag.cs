using System.Numerics;
using common;
using Engine;
using rummy.controllers;

namespace rummy.views;

// The dragged piece: how it follows the pointer, and how a drag is ended from outside.
public abstract partial class BaseTableAnimationView
{
    public const double QUICK_TRANSFORM_TIME = .15;
    public const float CARD_Y_OFFSET_OF_POINTER = 10;

    protected Tween? attachSeq;

    /// <summary>Where the piece's middle is while it is carried, measured from the pointer.</summary>
    protected Vector2 grip;

    /// <summary>The same on the canvas.</summary>
    private Vector2 carriedTo;

    /// <summary>How far the piece still is from that place while it glides to the pointer, in its parent's plane.</summary>
    private Vector2 attachOffset;

    public bool isDragging { get; set; }

    public bool IsDraggingInHand { get; set; }

    /// <summary>Null also when the piece has been destroyed, as by a refresh.</summary>
    public GamePieceView? draggedCard { get => field.IsAlive() ? field : null; set; }

    /// <summary>What moves with the pointer.</summary>
    protected virtual Node? Carried => draggedCard?.Node;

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
        GlideToPointer(e, new(0, -CARD_Y_OFFSET_OF_POINTER));
    }

    public void FlipCardFromDeck(GamePieceView piece) => piece.TurnOver(QUICK_TRANSFORM_TIME);

    /// <summary>Where the carried piece belongs, though it may still be on its way there.</summary>
    public Vector2 MiddleOfCarried(PointerEvent e) => e.Position + grip;

    public void SetDraggedPosition(PointerEvent e)
    {
        carriedTo = MiddleOfCarried(e);
        PlaceCarried();
    }

    /// <summary>Ends a drag without making a move.</summary>
    /// <param name="returnCardToPlace">False destroys a piece of the pile instead of putting it back.</param>
    public virtual void StopActiveDragging(bool returnCardToPlace)
    {
        var from = dragStartArea;
        if (draggedCard is not { } piece || from is not (DragArea.Hand or DragArea.Pile or DragArea.Deck))
            return;
        // While it is dragged, the hand still knows its old place.
        if (from == DragArea.Hand)
            HandView.BringHome(piece);
        else if (from == DragArea.Pile && returnCardToPlace)
            ReturnToPile(piece);
        else
            piece.Node.DestroyNow();
        CancelAllDragging();
        if (from == DragArea.Deck)
            DeckView.AdjustDeckHeight();
        // A piece that was held over the hand has been counted as part of it.
        HandView.ArrangeHand();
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
        if (!popupShown || Game.GameEnded || !Enabled)
            return;
        ForgetPresses();
        if (draggedCard is not { } piece)
            return;
        if (dragStartArea == DragArea.Deck)
            KeepDraggedCard(piece, Game.SendDrawCardFromDeck, Transition.FromDeckToHand);
        else
            StopActiveDragging(returnCardToPlace: true);
        CancelAllDragging();
    }

    /// <summary>Takes a piece from the deck or the pile into the hand. The move is sent when the piece is there.</summary>
    protected void KeepDraggedCard(GamePieceView piece, Action send, Transition kind)
    {
        CancelAllDragging();
        transition = kind;
        if (currentDragArea == DragArea.Hand)
        {
            Game.WaitForCommand();
            send();
            JoinHand(piece);
            return;
        }
        MoveCardToHand(piece, send, isWait: true);
    }

    /// <summary>Closes the gap between the dragged piece and the pointer over a moment, while the pointer moves on.</summary>
    /// <param name="heldAt">Where the piece is held then, measured from the pointer.</param>
    protected void GlideToPointer(PointerEvent e, Vector2 heldAt)
    {
        if (draggedCard is not { } piece || Carried is not { } node)
            return;
        piece.StopTravel();
        attachSeq?.Cancel();
        grip = heldAt;
        var (start, lift, angles, scale) = (node.Position, node.Lift, node.Angles, node.Scale);
        SetDraggedPosition(e);
        var offset = start - node.Position;
        attachSeq = piece.Animate(1f, 0f, QUICK_TRANSFORM_TIME, left =>
        {
            attachOffset = offset * left;
            PlaceCarried();
            node.Lift = lift * left;
            node.Angles = angles * left;
            node.Scale = Vector2.Lerp(Vector2.One, scale, left);
        }, Ease.Out).WhenEnded(_ =>
        {
            attachOffset = Vector2.Zero;
            attachSeq = null;
        });
    }

    /// <summary>A drop counts where the pointer is, also if the piece is still on its way there.</summary>
    protected virtual void ArriveAtPointer(PointerEvent e)
    {
        attachSeq?.Cancel();
        SetDraggedPosition(e);
    }

    /// <summary>The player has seen the card, so a reconnect must complete the draw.</summary>
    protected void RememberTopDeckCard()
    {
        if (table.TopDeckCard is { } card)
            RummyStateController.Instance.SetLastSeenTopDeckCard(card);
    }

    private void PlaceCarried()
    {
        if (Carried is not { } node)
            return;
        node.CanvasPosition = carriedTo;
        node.Position += attachOffset;
    }

    private void ReturnToPile(GamePieceView piece)
    {
        piece.ShowMeldIndication(false);
        PileView.GetCardsHolder().Attach(piece.Node);
        piece.Node.Scale = Vector2.One;
        SetDiscardCardPosition(piece, GetDiscardPileHeight(fromModel: false, -1));
    }
}
