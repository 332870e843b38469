using System.Collections;
using common;
using Engine;
using rummy.comm;
using rummy.models;

namespace rummy.views;

// Presses, taps and holds.
public partial class TableAnimationsViewRummy51
{
    private const float HoldRingTimePerPiece = .05f;
    private const float HoldRingExtraTime = .1f;

    /// <summary>Seconds before a press on a meld of the hand shows the ring.</summary>
    public float timeBeforeTapAndHold = .1f;

    /// <summary>Seconds after that until the meld is selected.</summary>
    public float tapAndHoldTime = .2f;

    private Routine? holding;

    public override bool TakesDoubleTap => TakesInput;

    protected static bool IsOnline => RummyGameServerManager.Instance.IsConnected && !Game.IsInReconnect;

    /// <summary>An unanswered undo counts too: its answer replaces every piece of the hand.</summary>
    protected bool TakesInput => IsOnline && !IsInMeldingAnimation() && !isInUndoPhase && !PopupManager.Instance.IsPopupShown;

    public DragArea GetPointerArea(PointerEvent e)
    {
        if (pointingAreaView.IsPointerOverHandArea(e))
            return DragArea.Hand;
        if (pointingAreaView.IsPointerOverDeckArea(e))
            return DragArea.Deck;
        if (pointingAreaView.IsPointerOverMeldArea(e))
            return DragArea.Meld;
        if (pointingAreaView.IsPointerOverButtonArea(e, tableContentsView))
            return DragArea.Button;
        return pointingAreaView.IsPointerOverDiscardArea(e) ? DragArea.Pile : DragArea.None;
    }

    /// <summary>The pieces of the hand, in its order.</summary>
    public virtual List<GamePieceView> GetGamePieceViews() => HandView.Pieces;

    public override void OnPointerDown(PointerEvent e)
    {
        PreventClickThisFrame();
        ResetDrag();
        if (CurrentTable == null || !TakesInput)
            return;
        var area = GetPointerArea(e);
        if (area is DragArea.None or DragArea.Meld)
        {
            if (Selected.Count == 2)
                RefusePair();
            return;
        }
        clickDownTime = Host.Time.Game;
        dragStartArea = currentDragArea = area;
        if (area == DragArea.Hand && holding is not { IsRunning: true } && GetMeldCardsToSelect(e) is { Count: > 0 } meld)
            holding = Run(TapAndHold(e, meld));
    }

    public override void OnPointerUp(PointerEvent e)
    {
        deckIndicationsView.SetDragOverDiscard(false);
        SetTapAndHoldOff();
        if (CurrentTable == null || !TakesInput)
            return;
        if (IsWithinClickWindow && !isDragging)
            Tap(e);
        else if (dragStartArea == DragArea.Hand && HandView.HandArrangementAllowed)
            EndLongPress(e);
        PreventClickThisFrame();

        var isDiscardPhase = table.State == RummyGameState.PlayerTurnDiscard;
        if (isDiscardPhase && !isDragging && Selected.Count > 0 && pointingAreaView.IsPointerOverMeldArea(e))
        {
            SaveSingleCardIndexInHand(Selected[0]);
            StartDraggingCards();
            AddCardsOnTable(e, isDrag: false, OnSingleCardDraggedToMeldArea: null);
        }
        IsDraggingInHand = false;
        if (isDiscardPhase && Selected.Count == 0)
            HideHighlights();
    }

    public void SetTapAndHoldOff()
    {
        holding?.Stop();
        tableContentsView.tapAndHoldIndicator.HideIndicator();
    }

    /// <summary>Deselects a selected piece. Another one is selected, but only in the discard phase.</summary>
    public void HandleSelectCard(PointerEvent e, GamePieceView piece)
    {
        var isDiscardPhase = table.State == RummyGameState.PlayerTurnDiscard;
        if (piece.isSelected)
        {
            Selection.DeselectCards(piece);
        }
        else if (isDiscardPhase)
        {
            SaveDraggedCardPartOfMeldState(piece);
            Selection.SelectCard(piece, index: 0, last: true);
            Sounds.PlayCardSelected();
        }
        if (isDiscardPhase && HandView.NumOfCardsInHand > 1)
            ShowPotentialhighlights(e);
    }

    /// <summary>The piece of the hand that was pressed. When a drag begins, the pointer may already be over its neighbour.</summary>
    protected GamePieceView? PressedPiece(PointerEvent e) =>
        (e.PressTarget ?? e.Target)?.GetAbove<GamePieceView>() is { } piece && GetGamePieceViews().Contains(piece) ? piece : null;

    private void RefusePair()
    {
        ShowPartOfMeldError();
        Selection.ClearCurrSelectedCards();
        HandView.DetectMelds();
    }

    private List<GamePieceView>? GetMeldCardsToSelect(PointerEvent e) =>
        PressedPiece(e) is { } piece ? HandView.GetMeldsInHand().Find(meld => meld.Contains(piece)) : null;

    private IEnumerator TapAndHold(PointerEvent e, List<GamePieceView> meld)
    {
        yield return Wait.Seconds(timeBeforeTapAndHold);
        if (table.State == RummyGameState.PlayerTurnDraw)
            ShowDrawOrPickupCardErrorToast();
        if (table.State != RummyGameState.PlayerTurnDiscard)
            yield break;
        var ring = tableContentsView.tapAndHoldIndicator;
        ring.Node.CanvasPosition = e.Position;
        ring.ShowIndicator(tapAndHoldTime + HoldRingTimePerPiece * HandView.NumOfCardsInHand + HoldRingExtraTime);
        yield return Wait.Seconds(tapAndHoldTime);
        if (table.State == RummyGameState.PlayerTurnDiscard && meld.TrueForAll(piece => piece.IsAlive()))
            SelectMeldOnTapAndHoldDone(meld);
    }

    private void SelectMeldOnTapAndHoldDone(List<GamePieceView> meld)
    {
        Selection.DeselectAllAndMoveBackImmediately();
        Selection.DeselectAllCards();
        HideHighlights();
        for (var i = 0; i < meld.Count; i++)
        {
            Selection.SelectCard(meld[i], i, last: i == meld.Count - 1, () =>
            {
                tableContentsView.tapAndHoldIndicator.HideIndicator();
                Sounds.PlayMeldSelected();
            });
        }
    }

    /// <summary>Tiles are selected by a slow press too.</summary>
    private void EndLongPress(PointerEvent e)
    {
        HandView.DetectMelds();
        if (IsTileTable && !isDragging && e.ClickCount == 1 && pointingAreaView.IsPointerOverHandArea(e) && PressedPiece(e) is { isSelected: false } piece)
            HandleSelectCard(e, piece);
    }

    private void Tap(PointerEvent e)
    {
        switch (dragStartArea)
        {
            case DragArea.Hand:
                TapHand(e);
                break;
            case DragArea.Pile when table.State == RummyGameState.PlayerTurnDiscard && Selected is [var piece]:
                ThrowCard(piece, releaseQueue: true, sendDiscardCommand: true);
                break;
            case DragArea.Pile when IsTimeToTake(PileView):
                TakeByTap(PileView);
                break;
            case DragArea.Deck when IsTimeToTake(DeckView):
                TakeByTap(DeckView);
                break;
        }
    }

    private void TapHand(PointerEvent e)
    {
        var piece = PressedPiece(e);
        var isDiscardPhase = table.State == RummyGameState.PlayerTurnDiscard;
        if (e.ClickCount == 2 && isDiscardPhase && piece != null)
            ThrowCard(piece, releaseQueue: true, sendDiscardCommand: true);
        if (e.ClickCount != 1)
            return;
        if (piece != null)
            HandleSelectCard(e, piece);
        else if (Selected.Count == 1)
            Selection.TranslateGamePieceInHandByClick(e, isDiscardPhase ? ShowPotentialhighlights : null);
        if (table.State == RummyGameState.PlayerTurnDraw)
            ShowDrawOrPickupCardErrorToast();
    }

    /// <summary>True in the player's draw phase. In the others it says why not, if there is something to say. Nobody passes at these tables.</summary>
    protected bool IsTimeToTake(CardSourceView source)
    {
        if (table.IsOpponentTurn)
        {
            Hint(ErrorsConsts.AlmostYourTurn, source);
        }
        else if (table.State == RummyGameState.PlayerTurnDiscard && Selected.Count == 0)
        {
            ShowDrawDuringDiscardPhaseErrors();
            source.ShakeCard();
        }
        return table.State == RummyGameState.PlayerTurnDraw;
    }

    private void TakeByTap(CardSourceView source)
    {
        if (!source.Interactable || !IsOppoDiscardingAnim())
        {
            Hint(ErrorsConsts.AlmostYourTurn);
            return;
        }
        var fromDeck = source == DeckView;
        if (fromDeck)
            RememberTopDeckCard();
        if ((fromDeck ? DeckView.HandleClick() : PileView.HandleClick(hideKnockButton: true)) is not { } piece)
            return;
        AddCardToHand(piece, fromDeck);
        transition = fromDeck ? Transition.FromDeckToHand : Transition.FromPileToHand;
    }
}
