using System.Numerics;
using Engine;
using rummy.comm;
using rummy.models;

namespace rummy.views;

// Drags. What is dragged is always the selection, and draggedCard is its piece under the pointer.
public partial class TableAnimationsViewRummy51
{
    private const int NoIndex = -1;
    private const float DraggedPiecesDistance = 76;
    private const float OpacityOverSlot = .4f;

    /// <summary>A card that is only just leaving the deck must not count as dropped on the pile.</summary>
    private const float DiscardBoxPause = .2f;

    /// <summary>How far a press on the hand must move to become a drag, as a part of the screen's diagonal.</summary>
    public float minDistanceForDrag = 3f / 440;

    /// <summary>Where the engine reported a drag on the hand that has not yet moved far enough.</summary>
    private Vector2? beginDragStart;

    private Vector2 offsetBetweenMeldAndPointer;
    private int draggedCardOldHandPos = NoIndex;

    /// <summary>The single selected piece has been taken out of a meld of the hand.</summary>
    private bool isDraggedCardPartOfMeld;

    /// <summary>Carries the pieces while several are dragged; null otherwise.</summary>
    protected Node? draggedCardsHolder { get => field.IsAlive() ? field : null; set; }

    /// <summary>
    /// From where a reported drag must move on to count: from where it is, or from its press, if it has come far at once.
    /// In a long step a whole quick gesture is a single move, and none follows.
    /// </summary>
    public Vector2 StartOfDrag(PointerEvent e) => IsDragged(e.PressPosition, e, times: 2) ? e.PressPosition : e.Position;

    public bool IsDragged(Vector2 start, PointerEvent e, int times = 1) =>
        Vector2.Distance(start, e.Position) / Host.Root.Size.Length() > minDistanceForDrag * times;

    public override void OnBeginDrag(PointerEvent e)
    {
        // A press on one of the table's buttons stays the button's when the pointer slips.
        if (dragStartArea == DragArea.None || !TakesInput || e.PressTarget?.GetAbove<Button>() != null)
            e.Pass();
        else if (pointingAreaView.IsPointerOverHandArea(e))
            beginDragStart = StartOfDrag(e);
        else
            OnActuallyBeginDrag(e);
    }

    public override void OnDrag(PointerEvent e)
    {
        if (beginDragStart is { } start && IsDragged(start, e))
        {
            beginDragStart = null;
            OnActuallyBeginDrag(e);
        }
        if (!isDragging || draggedCard is not { } piece || isHuntWorking || isGoingOutWorking)
        {
            IsDraggingInHand = false;
            return;
        }
        MoveDraggedPieces(e, piece);
        HandleDragState(e, piece);
        ShowPotentialhighlights(e);
        var isOverPile = Selected.Count == 1 && currentDragArea == DragArea.Pile && table.HasPlayerTaken;
        deckIndicationsView.SetDragOverDiscard(isOverPile);
        if (isOverPile)
            deckIndicationsView.StopDiscardHelpAnimation();
    }

    public override void OnEndDrag(PointerEvent e)
    {
        beginDragStart = null;
        var wasDragging = isDragging;
        isDragging = IsDraggingInHand = false;
        // During a reconnect the pieces are left to the refresh, which clears the table.
        if (!wasDragging || draggedCard is not { } piece || IsInMeldingAnimation() || Game.IsInReconnect)
            return;
        attachSeq?.Cancel();
        ShowFaint(piece, false);
        if (dragStartArea == DragArea.Hand)
            DropFromHand(e);
        else if (table.State == RummyGameState.PlayerTurnDrawToDiscard)
            HandleDrawToDiscardDone(e, fromDeck: dragStartArea == DragArea.Deck);
        HideHighlights();
    }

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
            piece.ShowAddIndication(false);
            HandView.SlideCardOufOfFan(piece);
        }
        if (Selected.Count > 1)
            SetupDraggedCardHolder(draggedCard);
    }

    /// <summary>A draw or pick-up is sent when its drag begins, so whatever ends a drag, all its pieces belong in the hand.</summary>
    public override void StopActiveDragging(bool returnCardToPlace)
    {
        beginDragStart = null;
        if (!isDragging || draggedCard == null)
            return;
        ShowFaint(draggedCard, false);
        CancelAllDragging();
        if (table.State == RummyGameState.PlayerTurnDrawToDiscard)
            Game.PhaseToDiscard();
        deckIndicationsView.SetDragOverDiscard(false);
        ReturnCardsBackToHand();
    }

    /// <summary>Lights the slots that the one selected piece fits, and marks the one under the pointer.</summary>
    public void ShowPotentialhighlights(PointerEvent e)
    {
        var isDiscardPhase = table.State == RummyGameState.PlayerTurnDiscard;
        var piece = isDiscardPhase && Selected is [var only] && !IsLastCard(only) && IsContractMet() ? only : null;
        // This runs on every move of the pointer. Lighting the slots anew would restart their pulse.
        if (piece != TableMelds.HighlightedPiece)
            TableMelds.DisableAllHighlights();
        if (!isDiscardPhase)
            return;
        if (piece != TableMelds.HighlightedPiece)
            TableMelds.HighlightAllMelds(piece!);

        var slots = TableMelds.GetAllHighlights();
        if (!isDragging)
            deckIndicationsView.StopDiscardHelpAnimation();
        if (IsSelectedCardCanOnlyBeDiscarded())
            deckIndicationsView.StartDiscardHelpAnimation();
        if (Selected.Count <= 1)
            TableMelds.entireMeldView.SetMeldAreaGlow(slots.Count > 0 && currentDragArea == DragArea.Meld);
        foreach (var slot in slots)
        {
            if (slot.IsOverHighlight(e))
                slot.EnableHighlightIndication();
            else
                slot.DisableHighlightIndication();
        }
        // A tile is carried above the pointer, where it hides no slot.
        if (draggedCard is CardView dragged)
            ShowFaint(dragged, slots.Exists(slot => slot.indication.Active));
    }

    /// <summary>Switches off the slots and the pile's pulse.</summary>
    public void HideHighlights()
    {
        TableMelds.DisableAllHighlights();
        deckIndicationsView.StopDiscardHelpAnimation();
    }

    protected override void CancelDragOnPopupShown(bool popupShown)
    {
        if (popupShown && !Game.GameEnded && Enabled)
            StopActiveDragging(returnCardToPlace: true);
    }

    /// <summary>Lets the slot under a dragged piece be seen.</summary>
    private static void ShowFaint(GamePieceView piece, bool isFaint)
    {
        if (isFaint)
            piece.Node.GetOrAdd<Group>().Opacity = OpacityOverSlot;
        else
            piece.Node.Get<Group>()?.Opacity = 1;
    }

    private bool IsSelectedCardCanOnlyBeDiscarded() => table.HasPlayerTaken && Selected.Count == 1
        && (tableContentsView.PlayerContractValue == 0 || IsContractMet()) && TableMelds.GetAllHighlights().Count == 0;

    private void OnActuallyBeginDrag(PointerEvent e)
    {
        SetTapAndHoldOff();
        // The release comes before the end of the drag, so a quick flick would count as a tap too.
        PreventClickThisFrame();
        switch (dragStartArea)
        {
            case DragArea.Deck when IsTimeToTake(DeckView) && IsOppoDiscardingAnim():
                BeginDeckDrag(e);
                break;
            case DragArea.Pile when IsTimeToTake(PileView):
                BeginPileDrag(e);
                break;
            case DragArea.Hand when HandView.HandArrangementAllowed && !IsCardInTransit() && (table.IsPlayerTurn || table.IsOpponentTurn):
                StartDraggingCardOrMeld(e);
                break;
        }
    }

    private void BeginDeckDrag(PointerEvent e)
    {
        pointingAreaView.DisableDiscardBox();
        Delay(DiscardBoxPause, pointingAreaView.EnableDiscardBox, Clock.Real);
        draggedCard = DeckView.InstantiateCard(card: null, doFlip: false);
        AttachCardToPointer(e, flip: true);
        RememberTopDeckCard();
        StartDrawToDiscardPhase(e, isPickedFromDiscard: false);
    }

    private void BeginPileDrag(PointerEvent e)
    {
        if (!PileView.Interactable || !IsOppoDiscardingAnim() || PileView.LiftTopCard() is not { } top)
        {
            Hint(ErrorsConsts.AlmostYourTurn);
            return;
        }
        draggedCard = top;
        AttachCardToPointer(e, flip: false);
        Sounds.PlayPickUpCardFromPile();
        StartDrawToDiscardPhase(e, isPickedFromDiscard: true);
    }

    private void StartDraggingCardOrMeld(PointerEvent e)
    {
        var piece = PressedPiece(e);
        if (piece == null || !Selected.Contains(piece))
        {
            Selection.ClearCurrSelectedCards();
            HideHighlights();
        }
        if (piece == null)
            return;
        if (Selected.Count == 0)
        {
            SaveDraggedCardPartOfMeldState(piece);
            Selected.Add(piece);
        }
        SaveSingleCardIndexInHand(piece);
        draggedCard = piece;
        isDragging = piece.isSelected = true;
        // A whole meld has sounded when it was selected.
        if (Selected.Count == 1)
            Sounds.PlayPlayerPickCardFromHand();
        offsetBetweenMeldAndPointer = piece.Node.CanvasPosition - e.Position;
        piece.StopTravel();
        if (Selected.Count == 1)
            return;
        StartDraggingCards();
        HandView.ArrangeHand();
    }

    private void SaveSingleCardIndexInHand(GamePieceView piece)
    {
        if (Selected.Count == 1 && piece.Node.Parent == HandView.GetHolder())
            draggedCardOldHandPos = piece.Node.Index;
    }

    private void SaveDraggedCardPartOfMeldState(GamePieceView piece) => isDraggedCardPartOfMeld =
        Selected.Count == 0 && HandView.NumOfCardsInHand > Meld.MIN_MATCHED_SIZE && piece.CardModel?.PartOfMeld != null;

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

    private void MoveDraggedPieces(PointerEvent e, GamePieceView piece)
    {
        if (dragStartArea == DragArea.Hand)
            (draggedCardsHolder ?? piece.Node).CanvasPosition = e.Position + offsetBetweenMeldAndPointer;
        else
            SetDraggedPosition(e);
        Buttons.SetHuntButton(false);
    }

    /// <summary>Lets a single piece into the fan, where it finds a new place, and out of it.</summary>
    private void HandleDragState(PointerEvent e, GamePieceView piece)
    {
        var area = GetPointerArea(e);
        currentDragArea = area == DragArea.Deck ? DragArea.None : area;
        IsDraggingInHand = currentDragArea == DragArea.Hand;
        var isInFan = piece.Node.Parent == HandView.GetHolder();
        if (Selected.Count > 1 || isInFan == IsDraggingInHand)
            return;
        if (IsDraggingInHand)
            HandView.SlideCardInToFan(piece);
        else
            StartDraggingCards();
        HandView.DetectMelds();
    }

    private void DropFromHand(PointerEvent e)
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
            case DragArea.Hand when Selected.Count < Meld.MIN_MATCHED_SIZE:
                ReturnCardsBackToHand();
                break;
            case DragArea.Hand or DragArea.Meld:
                AddCardsOnTable(e, isDrag: true, DiscardCardOnPile);
                break;
            default:
                DiscardCardOnPile();
                break;
        }
    }
}
