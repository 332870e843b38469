using System.Numerics;
using common;
using Engine;
using rummy.comm;
using rummy.models;

namespace rummy.views;

// Drags. What is dragged is always the selection, and draggedCard is its piece under the pointer.
public partial class TableAnimationsViewRummy51
{
    private const float DraggedPiecesDistance = 76;
    private const float OpacityOverSlot = .4f;

    /// <summary>From the middle of a piece in a meld to that of another one beside it, in widths of a piece. One that fits may leave a gap.</summary>
    private const float ReachOfMeld = 1.25f, ReachOfFittingMeld = 1.8f;

    /// <summary>Where a meld lies beside the pile, this part of the way between the piece and the pile counts as one width.</summary>
    private const float WidthBesidePile = .64f;

    /// <summary>How long a piece from the deck must be carried before it can be played at once.</summary>
    private const double TimeToSee = .6;

    /// <summary>How long the pile takes no press after a card has left the deck.</summary>
    private const float DiscardBoxPause = .2f;

    /// <summary>The single selected piece has been taken out of a meld of the hand.</summary>
    private bool isDraggedCardPartOfMeld;

    /// <summary>Carries the pieces while several are dragged; null otherwise.</summary>
    protected Node? draggedCardsHolder { get => field.IsAlive() ? field : null; set; }

    protected override Node? Carried => draggedCardsHolder ?? base.Carried;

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
        if (draggedCard is { } dragged)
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
        if (!popupShown || Game.GameEnded || !Enabled)
            return;
        ForgetPresses();
        StopActiveDragging(returnCardToPlace: true);
    }

    protected override void BeginDrag(TablePress drag)
    {
        ClearTheWay();
        switch (drag.Area)
        {
            case DragArea.Deck when IsTimeToTake(DeckView) && IsOppoDiscardingAnim():
                BeginDeckDrag(drag.Pointer);
                break;
            case DragArea.Pile when IsTimeToTake(PileView):
                BeginPileDrag(drag.Pointer);
                break;
            case DragArea.Hand when HandView.HandArrangementAllowed && (table.IsPlayerTurn || table.IsOpponentTurn):
                TakeHeldMeld(drag);
                StartDraggingCardOrMeld(drag);
                break;
        }
    }

    protected override void Carry(TablePress drag)
    {
        var e = drag.Pointer;
        SetDraggedPosition(e);
        Buttons.SetHuntButton(false);
        HandleDragState(drag, draggedCard!);
        ShowPotentialhighlights(AimOf(e));
        var isOverPile = Selected.Count == 1 && currentDragArea == DragArea.Pile && table.HasPlayerTaken;
        deckIndicationsView.SetDragOverDiscard(isOverPile);
        if (isOverPile)
            deckIndicationsView.StopDiscardHelpAnimation();
    }

    protected override void Drop(TablePress drag)
    {
        var piece = draggedCard!;
        ShowFaint(piece, false);
        deckIndicationsView.SetDragOverDiscard(false);
        if (piece.Node.Parent == HandView.GetHolder())
            HandView.DragCardInHand(piece);
        if (drag.Area == DragArea.Hand)
            DropFromHand(drag);
        else if (table.State == RummyGameState.PlayerTurnDrawToDiscard)
            HandleDrawToDiscardDone(drag.Pointer, fromDeck: drag.Area == DragArea.Deck);
        HideHighlights();
    }

    protected override bool IsMeantForMeld(PointerEvent e, bool isLevel)
    {
        // A meld is moved along the hand more seldom than it is laid, and what is laid can be taken back.
        if (Selected.Count >= Meld.MIN_MATCHED_SIZE)
            return (!isLevel || press!.Fling.IsUpwards) && !OverPileArea(e);
        // What comes down right on a meld that it fits doesn't fall on into the hand.
        if (isLevel)
            return dragStartArea == DragArea.Hand && press!.Fling.Fall > 0 && IsOnFittingMeld(new() { Position = MiddleOfCarried(e) });
        if (dragStartArea == DragArea.Hand)
        {
            // A slot may reach to the pile, or lie on the way there, so it counts where the hand was bound.
            var aim = new PointerEvent { Position = e.Position + press!.Fling.Rest };
            var isThrown = press.Fling.IsFast && (OverPileArea(aim) || LiesOnPile(MiddleOfCarried(aim)));
            return !isThrown && (IsBesideSlot(aim) || PieceBeside(FittingMelds, aim, ReachOfFittingMeld) != null);
        }
        // What has only just been drawn may pass a meld that it fits on its way to the hand, before the player has seen what it is.
        return (dragStartArea == DragArea.Pile || Host.Time.Real - press!.TakenUpAt >= TimeToSee)
            && TableMelds.GetAllMatchingHighlights(draggedCard!).Exists(slot => PointingAreaView.Holds(slot.Node, e.Position));
    }

    protected override bool IsOverTable(PointerEvent e) => dragStartArea == DragArea.Hand && pointingAreaView.IsPointerOverMeldArea(AimOf(e));

    /// <summary>Whoever takes up the next piece has read what was wrong with the last one, and the large notice would lie over what he carries.</summary>
    protected void ClearTheWay()
    {
        SetTapAndHoldOff();
        ToastManager.Instance.HideToast(ErrorsConsts.PartOfMeld);
    }

    /// <summary>Where the carried piece would be laid: at its own middle, unless only the pointer is at a meld, or the piece only touches one.</summary>
    protected PointerEvent AimOf(PointerEvent e)
    {
        var middle = new PointerEvent { Position = MiddleOfCarried(e) };
        if (IsAtMeld(middle))
            return middle;
        if (IsAtMeld(e))
            return e;
        return TouchedPiece(e) is { } piece ? new() { Position = piece.Middle } : middle;
    }

    /// <summary>Lets the slot under a dragged piece be seen.</summary>
    protected static void ShowFaint(GamePieceView piece, bool isFaint)
    {
        if (isFaint)
            piece.Node.GetOrAdd<Group>().Opacity = OpacityOverSlot;
        else
            piece.Node.Get<Group>()?.Opacity = 1;
    }

    /// <summary>The melds with a lit slot for the dragged piece.</summary>
    private IEnumerable<ContractMeldView> FittingMelds => TableMelds.GetAllHighlights().Select(slot => slot.meldView);

    private bool IsOnFittingMeld(PointerEvent e) =>
        TableMelds.GetAllHighlights().Exists(slot => slot.IsOverHighlight(e) || TableMelds.entireMeldView.IsOverMeld(e, slot.meldView));

    protected bool IsAtMeld(PointerEvent e) =>
        TableMelds.entireMeldView.GetCurrentMeldOver(e) != null || TableMelds.GetAllHighlights().Exists(slot => slot.IsOverHighlight(e));

    /// <summary>The piece of a meld that the carried one touches.</summary>
    protected Node? TouchedPiece(PointerEvent e) => PieceBeside(TableMelds.entireMeldView.GetAllMeldViews(), e, ReachOfMeld);

    /// <summary>
    /// The outermost melds have bare table beside them, or the pile, where a piece would be thrown. One that touches a meld is meant for it, at whichever
    /// end it lies.
    /// </summary>
    private Node? PieceBeside(IEnumerable<ContractMeldView> melds, PointerEvent e, float widths)
    {
        var middle = MiddleOfCarried(e);
        var reach = widths * MathF.Min(draggedCard!.Node.CanvasBounds.Width, WidthBesidePile * Vector2.Distance(middle, PileView.PileArea.Middle));
        var nearest = melds.SelectMany(meld => meld.CardViews).MinBy(piece => Vector2.Distance(piece.Node.Middle, middle))?.Node;
        return nearest != null && Vector2.Distance(nearest.Middle, middle) < reach ? nearest : null;
    }

    private bool IsSelectedCardCanOnlyBeDiscarded() => table.HasPlayerTaken && Selected.Count == 1
        && (tableContentsView.PlayerContractValue == 0 || IsContractMet()) && TableMelds.GetAllHighlights().Count == 0;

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
            Selected.Add(held);
        }
        // A selected card has risen, and comes down as it is taken.
        var risen = held.body.CanvasPosition - held.Node.CanvasPosition;
        draggedCard = held;
        isDragging = held.isSelected = true;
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

    /// <summary>Lets a single piece into the fan, where it finds a new place, and out of it.</summary>
    private void HandleDragState(TablePress drag, GamePieceView piece)
    {
        var area = GetDropArea(drag.Pointer);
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
                AddCardsOnTable(AimOf(drag.Pointer), isDrag: true, DiscardCardOnPile);
                break;
            default:
                DiscardCardOnPile();
                break;
        }
    }
}
