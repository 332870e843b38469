using common;
using Engine;
using rummy.comm;
using rummy.models;
using SkiaSharp;

namespace rummy.views;

// Drags. What is dragged is always the selection, and draggedCard is its piece under the pointer.
public partial class TableAnimationsViewRummy51
{
    private const float DraggedPiecesDistance = 76;
    private const float OpacityOverSlot = .4f;

    /// <summary>How long the pile takes no press after a card has left the deck.</summary>
    private const float DiscardBoxPause = .2f;

    /// <summary>The single selected piece has been taken out of a meld of the hand.</summary>
    private bool isDraggedCardPartOfMeld;

    /// <summary>Carries the pieces while several are dragged; null otherwise.</summary>
    protected Node? draggedCardsHolder { get => field.IsAlive() ? field : null; set; }

    protected override Node? Carried => draggedCardsHolder ?? base.Carried;

    /// <summary>A loose card is thrown from the table, and the last one also from a meld.</summary>
    protected override DropPlaces Places
    {
        get
        {
            var isLast = Selected is [var piece] && IsLastCard(piece);
            var isLoose = !isDraggedCardPartOfMeld && IsSelectedCardCanOnlyBeDiscarded();
            return new(HandView, OpenPile, isLast ? null : TableMelds.entireMeldView, isLoose ? null : Cloth);
        }
    }

    /// <summary>In a high window there is room between the melds and the hand. That belongs to the table, too.</summary>
    protected SKRect Cloth => SKRect.Union(pointingAreaView.meldAreaBox.CanvasBounds, HandView.Bounds);

    /// <summary>Takes the selection out of the hand.</summary>
    public virtual void StartDraggingCards()
    {
        if (Selected.Count == 0)
            return;
        if (draggedCard == null || !Selected.Contains(draggedCard))
            draggedCard = Selected[0];
        foreach (var piece in Selected)
        {
            piece.StopTravel();
            // What a click lays down keeps its edge, which then says that undo can take it back.
            if (isDragging)
                piece.ShowAddIndication(false);
            HandView.SlideCardOufOfFan(piece);
        }
        if (Selected.Count > 1)
            SetupDraggedCardHolder(draggedCard);
    }

    /// <summary>A draw or pick-up is sent when its drag begins, so whatever ends a drag, all its pieces belong in the hand.</summary>
    public override void StopActiveDragging(bool returnCardToPlace)
    {
        if (!isDragging || draggedCard is not { } piece)
            return;
        ShowFaint(piece, false);
        if (dragStartArea == DragArea.Hand)
            HandView.BringHome(piece);
        CancelAllDragging();
        if (table.State == RummyGameState.PlayerTurnDrawToDiscard)
            Game.PhaseToDiscard();
        ReturnCardsBackToHand();
    }

    /// <summary>Lights the slots that the one selected piece fits, and marks the one that takes it if it is let go now.</summary>
    public void ShowPotentialhighlights()
    {
        LightSlots();
        if (table.State != RummyGameState.PlayerTurnDiscard)
            return;
        if (!isDragging)
            deckIndicationsView.StopDiscardHelpAnimation();
        if (IsSelectedCardCanOnlyBeDiscarded())
            deckIndicationsView.StartDiscardHelpAnimation();
        var slots = TableMelds.GetAllHighlights();
        if (Selected.Count <= 1)
            TableMelds.entireMeldView.SetMeldAreaGlow(Target.Slot != null);
        slots.ForEach(slot => slot.ShowIndication(slot == Target.Slot));
        if (draggedCard is { } dragged)
            ShowFaint(dragged, Target.Slot != null);
    }

    /// <summary>Switches off the slots, the pile's edge and its pulse.</summary>
    public void HideHighlights()
    {
        deckIndicationsView.SetDragOverDiscard(false);
        TableMelds.DisableAllHighlights();
        deckIndicationsView.StopDiscardHelpAnimation();
    }

    protected override void CancelDragOnPopupShown(bool popupShown)
    {
        if (!popupShown || Game.GameEnded || !Enabled)
            return;
        ForgetPresses();
        StopActiveDragging(returnCardToPlace: true);
    }

    protected override void BeginDrag(TablePress drag)
    {
        ClearTheWay(drag);
        switch (drag.Area)
        {
            case DragArea.Deck or DragArea.Pile when TakeByDrag(SourceOf(drag)!, drag.Pointer) != null:
                if (drag.Area == DragArea.Deck)
                    CloseDiscardBox();
                StartDrawToDiscardPhase(drag.Pointer, isPickedFromDiscard: drag.Area == DragArea.Pile);
                break;
            case DragArea.Hand when MayArrange && table.State is >= RummyGameState.WaitingForAck and < RummyGameState.EndRound:
                TakeHeldMeld(drag);
                StartDraggingCardOrMeld(drag);
                break;
        }
    }

    protected internal override void Carry(TablePress drag)
    {
        var e = drag.Pointer;
        SetDraggedPosition(e);
        Buttons.SetHuntButton(false);
        LightSlots();
        HandleDragState(drag, draggedCard!);
        ShowPotentialhighlights();
        LightPile();
    }

    protected override void Drop(TablePress drag)
    {
        var piece = draggedCard!;
        ShowFaint(piece, false);
        if (piece.Node.Parent == HandView.GetHolder())
            HandView.DragCardInHand(piece);
        if (drag.Area == DragArea.Hand)
            DropFromHand(drag);
        else if (table.State == RummyGameState.PlayerTurnDrawToDiscard)
            HandleDrawToDiscardDone(fromDeck: drag.Area == DragArea.Deck);
        HideHighlights();
    }

    protected override DropTarget TargetOf(TablePress drag, SKRect held) =>
        Selected.Count >= Meld.MIN_MATCHED_SIZE ? Places.TargetOfMeld(held, drag.Pointer.Position, drag.Fling) : base.TargetOf(drag, held);

    /// <summary>Whoever takes up the next piece has read what was wrong with the last one, and the large notice would lie over what he carries.</summary>
    protected void ClearTheWay(TablePress drag)
    {
        // A drag that had to wait may begin while the next press is held already.
        if (drag == Gestures.Press)
            SetTapAndHoldOff();
        ToastManager.Instance.HideToast(ErrorsConsts.PartOfMeld);
    }

    /// <summary>Several pieces are never thrown.</summary>
    protected void LightPile()
    {
        var isThrown = currentDragArea == DragArea.Pile && Selected.Count == 1 && table.HasPlayerTaken;
        deckIndicationsView.SetDragOverDiscard(isThrown);
        if (isThrown)
            deckIndicationsView.StopDiscardHelpAnimation();
    }

    /// <summary>Lets the slot under a dragged piece be seen.</summary>
    protected static void ShowFaint(GamePieceView piece, bool isFaint)
    {
        if (isFaint)
            piece.Node.GetOrAdd<Group>().Opacity = OpacityOverSlot;
        else
            piece.Node.Get<Group>()?.Opacity = 1;
    }

    /// <summary>This runs on every move of the pointer. Lighting the slots anew would restart their pulse.</summary>
    protected void LightSlots()
    {
        var piece = (table.HasPlayerTaken || IsDrawUnanswered) && Selected is [var only] && !IsLastCard(only) && IsContractMet() ? only : null;
        if (piece == TableMelds.HighlightedPiece)
            return;
        TableMelds.DisableAllHighlights();
        if (piece != null)
            TableMelds.HighlightAllMelds(piece);
    }

    private bool IsSelectedCardCanOnlyBeDiscarded() => table.HasPlayerTaken && !IsOpenCardCarried && Selected.Count == 1
        && (tableContentsView.PlayerContractValue == 0 || IsContractMet()) && TableMelds.GetAllHighlights().Count == 0;

    private void CloseDiscardBox()
    {
        pointingAreaView.DisableDiscardBox();
        Delay(DiscardBoxPause, pointingAreaView.EnableDiscardBox, Clock.Real);
    }

    private void StartDraggingCardOrMeld(TablePress drag)
    {
        if (drag.Piece is not { } piece || !Selected.Contains(piece))
        {
            Selection.ClearCurrSelectedCards();
            HideHighlights();
        }
        if (drag.Piece is not CardView held)
            return;
        if (Selected.Count == 0)
        {
            SaveDraggedCardPartOfMeldState(held);
            Selection.Hold([held]);
        }
        // A selected card has risen, and comes down as it is taken.
        var risen = held.body.CanvasPosition - held.Node.CanvasPosition;
        draggedCard = held;
        isDragging = true;
        // A whole meld has sounded when it was selected.
        if (Selected.Count == 1)
            Sounds.PlayPlayerPickCardFromHand();
        else
            StartDraggingCards();
        held.Rise(QUICK_TRANSFORM_TIME);
        GlideToPointer(drag.Pointer, drag.GripOf(held) + risen);
        if (Selected.Count > 1)
            HandView.ArrangeHand();
    }

    private void SaveDraggedCardPartOfMeldState(GamePieceView piece) => isDraggedCardPartOfMeld =
        HandView.NumOfCardsInHand > Meld.MIN_MATCHED_SIZE && ContractHand.FindMelds().Exists(meld => meld.Contains(piece));

    /// <summary>Lines the selection up around the piece that the player holds.</summary>
    private void SetupDraggedCardHolder(GamePieceView held)
    {
        var holder = draggedCardsHolder ??= new Node(HandView.auxiliryHand, "SelectedCards");
        holder.CanvasPosition = held.Node.CanvasPosition;
        var heldAt = Selected.IndexOf(held);
        for (var i = 0; i < Selected.Count; i++)
        {
            holder.Attach(Selected[i].Node);
            Selected[i].PlaceAt(new((i - heldAt) * DraggedPiecesDistance, 0, 0));
        }
    }

    /// <summary>Lets a single piece into the fan, where it finds a new place, and out of it.</summary>
    private void HandleDragState(TablePress drag, GamePieceView piece)
    {
        UpdateDragArea(drag);
        IsDraggingInHand = currentDragArea == DragArea.Hand;
        var isInFan = piece.Node.Parent == HandView.GetHolder();
        if (Selected.Count > 1 || isInFan == IsDraggingInHand)
            return;
        if (IsDraggingInHand)
            HandView.SlideCardInToFan(piece);
        else
            StartDraggingCards();
        HandView.DetectMeldsAtRest();
    }

    private void DropFromHand(TablePress drag)
    {
        if (table.State != RummyGameState.PlayerTurnDiscard)
        {
            if (table.State == RummyGameState.PlayerTurnDraw && currentDragArea != DragArea.Hand)
                ShowDrawOrPickupCardErrorToast();
            else if (table.IsOpponentTurn && currentDragArea is DragArea.Pile or DragArea.Meld)
                Hint(ErrorsConsts.AlmostYourTurn);
            ReturnCardsBackToHand();
            return;
        }
        switch (currentDragArea)
        {
            case DragArea.Hand:
                if (Selected.Count > 1)
                    HandView.TakeIn(Selected);
                ReturnCardsBackToHand();
                break;
            case DragArea.Meld:
                AddCardsOnTable(Target);
                break;
            default:
                DiscardCardOnPile();
                break;
        }
    }
}
