using cardGames.models;
using Engine;
using rummy.comm;
using rummy.models;

namespace rummy.views;

// Drawing, picking up and discarding, and the way of selected pieces back into the hand.
public partial class TableAnimationsViewRummy51
{
    /// <summary>What undo could have taken back when the last discard was sent, in case the server refuses that.</summary>
    private List<GamePieceView> undoCardsAtDiscard = [];

    /// <summary>In spite of its name it is true while no discard of the opponent is being shown, so that deck and pile may be used.</summary>
    public virtual bool IsOppoDiscardingAnim() => ShuffleView is not ({ InOpponentDiscardAnimation: true } or { InForecedOpponentDiscardAnimation: true });

    /// <summary>Tells the model. The caller brings the piece to the hand on screen.</summary>
    public virtual void AddCardToHand(GamePieceView card, bool fromDeck)
    {
        IsDraggingInHand = false;
        Game.GetClientPlayer().AddCardToHand(card.CardModel!, fromDeck);
    }

    /// <summary>Called when <see cref="BaseTableAnimationView.draggedCard"/> has left deck or pile. The move is sent now, wherever the piece is dropped.</summary>
    public virtual void StartDrawToDiscardPhase(PointerEvent e, bool isPickedFromDiscard)
    {
        table.State = RummyGameState.PlayerTurnDrawToDiscard;
        isDragging = true;
        IsDraggingInHand = false;
        Selection.Hold([draggedCard!]);
        if (isPickedFromDiscard)
            Game.SendPickUpCardFromDiscardPile();
        else
            Game.SendDrawCardFromDeck();
    }

    public void HandleDrawToDiscardDone(bool fromDeck)
    {
        var piece = draggedCard!;
        Game.PhaseToDiscard();
        if (currentDragArea == DragArea.Meld && AddCardsOnTable(Target))
            return;
        if (currentDragArea == DragArea.Pile)
        {
            DiscardCardOnPile();
            return;
        }
        ReturnCardsBackToHand();
        AddCardToHand(piece, fromDeck);
    }

    /// <summary>Discards the selected piece. Several pieces go back to the hand.</summary>
    public void DiscardCardOnPile()
    {
        if (Selected is [var piece])
            ThrowCardFromAnywhere(piece, autoDiscard: false, releaseQueue: true);
        else
            ShowDrawDuringDiscardPhaseErrors();
        // What has not been thrown must not stay where it was dropped.
        if (Selected.Count > 0)
            ReturnCardsBackToHand();
    }

    public override void ThrowCard(GamePieceView gamePiece, bool releaseQueue, bool sendDiscardCommand, Action? on_translation_complete = null, bool do_animation = true)
    {
        if (gamePiece.CardModel is not { } card || !HandView.Enabled || RefreshIfOutOfTouch())
            return;
        var isLastCard = IsLastCard(gamePiece);
        if (!isLastCard && table.State == RummyGameState.PlayerTurnDiscard && !IsContractMet() && TableMelds.IsHasUndoCards())
        {
            PlayIllegalContractAnimation();
            HandleIllegalDiscardedCard(gamePiece, on_translation_complete);
            return;
        }
        lastCardShown = isLastCard ? LastCard.UnderWay : LastCard.None;
        if (isLastCard)
            on_translation_complete += () => PlayLastCardAnimation(lastCard: null, playHuntFromCenter: true);
        if (releaseQueue)
            on_translation_complete += () => ReleaseGameQueue();
        Game.WaitForCommand();
        lastCardDiscarded = gamePiece;
        undoCardsAtDiscard = [.. TableMelds.UndoCards];
        EnableUndoBtn(false);
        ForgetAttempt();
        if (sendDiscardCommand)
            Game.SendDiscardCard(card);
        FlyToPile(gamePiece, on_translation_complete);
    }

    /// <summary>Brings back the discard that the server has refused.</summary>
    /// <param name="showUndo">Shows undo even if no piece is marked for it.</param>
    public void RevertDiscard(bool showUndo)
    {
        Gestures.ForgetWhatWaits();
        if (!lastCardDiscarded.IsAlive())
        {
            // The table still waits for the end of that discard, and only the server knows where its card is.
            if (table.State == RummyGameState.WaitingForAck)
                Game.ReconnectForRefresh(fullRefresh: false);
            return;
        }
        TableMelds.MarkForUndo(undoCardsAtDiscard);
        EnableUndoBtn(showUndo || TableMelds.IsHasUndoCards());
        FlyBackToHand(lastCardDiscarded);
        lastCardDiscarded = null;
        ContractHand.SetJokersCardCount();
    }

    /// <summary>Whatever the player was about to do goes back into his hand first, so that the server's card is found there.</summary>
    public override void ShowAutoPlay(Move move, Card card)
    {
        // His time has run out while he goes out: the card is the last one, which is shown when all melds lie on the table.
        if (wayOut != WayOut.None)
            return;
        StopActiveDragging(returnCardToPlace: true);
        RevertMeld();
        ForgetAttempt();
        if (move is Move.Discard or Move.DrawDiscard)
            EnableUndoBtn(false);
        if (move == Move.Discard && GetGamePieceViews().Count == 1)
            AwaitLastCardOfServer();
        base.ShowAutoPlay(move, card);
    }

    public virtual void MoveCardsBackToHandView() => Selected.Where(piece => piece.IsAlive()).ToList().ForEach(DeselectAndPutBackCardInHand);

    /// <summary>A piece that is out of the hand gets its old place again; one that was dropped inside the hand keeps its new one.</summary>
    public virtual void DeselectAndPutBackCardInHand(GamePieceView gamePiece)
    {
        gamePiece.EnableRaycasting(true);
        if (gamePiece.Node.Parent != HandView.GetHolder())
            HandView.BringHome(gamePiece);
    }

    /// <summary>A piece that lands in the hand lowers the others, also those that the player has chosen meanwhile. But what he carries is still chosen.</summary>
    protected void LowerAll()
    {
        if (!isDragging)
            Selection.ClearCurrSelectedCards();
    }

    /// <summary>The melds on the table are below the contract. A piece that was dragged off the hand touches the pile before it comes back.</summary>
    private void HandleIllegalDiscardedCard(GamePieceView card, Action? on_translation_complete)
    {
        var wasDropped = card == draggedCard && currentDragArea is not (DragArea.Hand or DragArea.Meld);
        if (wasDropped)
        {
            ForgetAttempt();
            Game.WaitForCommand();
            var top = GetDiscardPileHeight(fromModel: false, -1);
            TranslateCard(card, PileView.GetCardsHolder(), on_translation_complete + (() => FlyBackToHand(card)), top, GetDiscardedRotation());
            return;
        }
        card.EnableRaycasting(true);
        ReturnCardsBackToHand();
    }

    private void FlyBackToHand(GamePieceView card)
    {
        MoveCardToHand(card, LowerAll, isWait: true);
        Game.PhaseToDiscard();
    }
}
