using System.Numerics;
using cardGames.models;
using common;
using Engine;
using rummy.comm;
using rummy.models;

namespace rummy.views;

// The flights of the player's pieces between deck, pile and hand. In a position the third value is the lift.
public abstract partial class BaseTableAnimationView
{
    public const double TRANSLATION_TIME = .35;

    public enum Transition { FromPileToHand = 0, FromDeckToHand = 1, FromHandToPile = 2 }

    protected Tween? currSequence;

    /// <summary>The piece that the server has taken for the player, until it has reached the hand.</summary>
    private GamePieceView? autoTakenCard;

    /// <summary>Flies to the hand.</summary>
    protected GamePieceView? comingCard { get => field.IsAlive() ? field : null; set; }

    /// <summary>The pieces of the hand may be moved, also while another one joins them.</summary>
    protected bool MayArrange => HandView.HandArrangementAllowed || comingCard != null;

    /// <summary>Raised when a piece that flew to the hand has joined it.</summary>
    public event Action? OnMoveCardToHand;

    /// <summary>The piece in flight. Null also when it has been destroyed, as by a refresh.</summary>
    public GamePieceView? CardInTransit { get => field.IsAlive() ? field : null; set; }

    /// <summary>The kind of the last flight that the player has started.</summary>
    public Transition transition { get; protected set; }

    public bool IsCardInTransit() => CardInTransit != null;

    public void ResetCardInTransit() => draggedCard = CardInTransit = null;

    public void StopPlayingTween() => currSequence?.Cancel();

    /// <summary>Cancels the tweens of the table screen. Popups and toasts lie elsewhere, and go on.</summary>
    public void StopAllTweens() => (TableView.Instance?.Node ?? Node).CancelTweens();

    /// <summary>Flies a piece to a place in another holder; without one, to the holder's middle.</summary>
    public virtual void TranslateCard(GamePieceView card, Node toHolder, Action? on_translation_complete,
        Vector3? positionOffset = null, Vector3? addRotation = null, Vector2? customScale = null)
    {
        attachSeq?.Cancel();
        CardInTransit = card;
        card.LeaveFor(toHolder);
        var flight = card.Travel(card, positionOffset ?? Vector3.Zero, addRotation ?? Vector3.Zero, customScale ?? Vector2.One, TRANSLATION_TIME, Ease.Sine.InOut);
        KeepAsCurrent(flight);
        flight.Then(() =>
        {
            // The completion may start the next flight, and the player may be dragging another piece by now.
            CardInTransit = null;
            if (draggedCard == card)
                draggedCard = null;
            on_translation_complete?.Invoke();
        });
    }

    public virtual void TranslateImmediately(GamePieceView card, Node toHolder, Action? on_translation_complete) =>
        TranslateCard(card, toHolder, on_translation_complete);

    /// <param name="isWait">The table waits for the server from now on.</param>
    /// <param name="translateCard">A flight of the caller's own, which then completes the move too.</param>
    public virtual void MoveCardToHand(GamePieceView card, Action? on_translation_complete, bool isWait, Action? translateCard = null)
    {
        attachSeq?.Cancel();
        if (isWait)
            Game.WaitForCommand();
        HandView.LockHand();
        comingCard = card;
        if (translateCard != null)
        {
            translateCard();
            return;
        }
        // In flight it lies over others, and takes no press of theirs.
        card.EnableRaycasting(false);
        var home = HandView.HomeOf(card);
        TranslateCard(card, HandView.GetHolder(), () =>
        {
            JoinHand(card);
            on_translation_complete?.Invoke();
            RaiseMoveCardToHand();
        }, new(GetInsertCardTargetPosition(card).Position, 0), GetInsertCardTargetRotation(card));
        card.Node.MoveTo(home);
        // The others make room while it comes, so that they lie still when the player reaches for them.
        HandView.ArrangeHand(ignoreCard: home, detectMeldsOnDone: false);
    }

    /// <summary>The slot of a piece that joins the hand: its old one, or for a new piece the one after the last.</summary>
    public virtual FanSlot GetInsertCardTargetPosition(GamePieceView? piece = null) =>
        HandView.GetTargetPositionAndRotationForIndex(HandView.NumOfCardsInHand + 1, HandView.HomeOf(piece));

    public virtual Vector3 GetInsertCardTargetRotation(GamePieceView? piece = null) => new(0, 0, GetInsertCardTargetPosition(piece).Angle);

    /// <summary>Discards a piece.</summary>
    /// <param name="releaseQueue">The landing releases the Game queue. Leave it false where the server's answer does, or two commands get through.</param>
    public virtual void ThrowCard(GamePieceView gamePiece, bool releaseQueue, bool sendDiscardCommand, Action? on_translation_complete = null, bool do_animation = true)
    {
        if (gamePiece is not CardView { CardModel: { } card } || !HandView.Enabled || RefreshIfOutOfTouch())
            return;
        Game.WaitForCommand();
        PassKnockView?.Hide();
        FlyToPile(gamePiece, () =>
        {
            on_translation_complete?.Invoke();
            if (releaseQueue)
                ReleaseGameQueue();
        });
        if (sendDiscardCommand)
            Game.SendDiscardCard(card);
    }

    /// <summary>Discards the hand's piece of a card. Another piece that is being dragged goes back first.</summary>
    public void ThrowCard(Card card, bool releaseQueue, bool sendDiscardCommand, Action? on_translation_complete)
    {
        var piece = draggedCard?.CardModel == card ? draggedCard : null;
        if (piece == null)
            StopActiveDragging(returnCardToPlace: true);
        CancelAllDragging();
        ThrowCard(piece ?? HandView.GetCardViewFromCard(card), releaseQueue, sendDiscardCommand, on_translation_complete);
    }

    /// <param name="autoDiscard">No discard is sent.</param>
    public void ThrowCardFromAnywhere(GamePieceView card, bool autoDiscard, bool releaseQueue, Action? onThrowDone = null)
    {
        // Nobody takes the open card to throw it back. He means the one that lay there before.
        if (Gestures.Carrying?.PieceToThrow is { } meant && meant != card)
        {
            HandView.BringHome(card);
            card = meant;
        }
        ThrowCard(card, releaseQueue, sendDiscardCommand: !autoDiscard, onThrowDone);
    }

    /// <summary>Shows a move that the server has made for the player as if he had made it, and sends nothing.</summary>
    public virtual void ShowAutoPlay(Move move, Card card)
    {
        ForgetPresses();
        StopActiveDragging(returnCardToPlace: true);
        ShuffleView?.FinishOpponentMove();
        // The card that the server has drawn may be the one that it throws in the next message. So it joins the hand now, and flies on from where it is.
        if (autoTakenCard is { } taken && taken.IsAlive())
        {
            var place = taken.Node.CanvasPosition;
            currSequence?.Finish();
            taken.Node.CanvasPosition = place;
            HandView.MoveCardToPosition(taken, -1, onMoveDone: null, BaseHandView.HAND_ARRANGEMENT_TIME);
        }
        switch (move)
        {
            case Move.Draw:
                TakeForPlayer(DeckView.InstantiateCard(card, doFlip: true));
                break;
            case Move.Pickup:
                Sounds.PlayPickUpCardFromPile();
                TakeForPlayer(PileView.LiftTopCard() ?? NewPiece(card, PileView.GetCardsHolder()));
                break;
            case Move.Discard:
                // His turn is over, so the hand that is left must not offer to go out.
                Game.WaitForCommand();
                FlyToPile(HandView.GetCardViewFromCard(card), landed: null);
                break;
            case Move.DrawDiscard:
                FlyToPile(DeckView.InstantiateCard(card, doFlip: true), landed: null);
                break;
        }
    }

    protected void RaiseMoveCardToHand() => Host.Raise(OnMoveCardToHand);

    /// <summary>Only until the flight ends: a tween that is kept keeps its piece in memory, long after the piece is destroyed.</summary>
    protected void KeepAsCurrent(Tween flight)
    {
        currSequence = flight;
        flight.WhenEnded(_ => currSequence = currSequence == flight ? null : currSequence);
    }

    /// <summary>Called when a piece from the deck or the pile lies in the hand.</summary>
    protected virtual void JoinHand(GamePieceView piece)
    {
        comingCard = null;
        piece.EnableRaycasting(piece.Node.Parent == HandView.GetHolder());
        HandView.UnlockHand();
        HandView.DetectMelds();
        HandView.ArrangeHand();
    }

    /// <returns>True if no discard can be sent now.</returns>
    protected bool RefreshIfOutOfTouch()
    {
        if (table.State != RummyGameState.WaitingForAck && RummyGameServerManager.Instance.IsConnected)
            return false;
        LoggerController.Error("discard refused: waiting for the server or not connected");
        Game.ReconnectForRefresh(fullRefresh: false);
        return true;
    }

    private void TakeForPlayer(GamePieceView piece)
    {
        autoTakenCard = piece;
        MoveCardToHand(piece, () =>
        {
            autoTakenCard = null;
            ReleaseGameQueue();
        }, isWait: false);
    }

    protected void FlyToPile(GamePieceView piece, Action? landed)
    {
        piece.EnableRaycasting(false);
        piece.ShowMeldIndication(false);
        piece.ShowAddIndication(false);
        TranslateCard(piece, PileView.GetCardsHolder(), landed, GetDiscardPileHeight(fromModel: false, -1), GetDiscardedRotation());
        piece.WhenLanded(Sounds.PlayPlayerPlacingCardOnTable);
        transition = Transition.FromHandToPile;
        HandView.DetectMelds();
        if (piece is CardView)
            HandView.ArrangeHand();
    }
}
