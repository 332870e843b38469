using System.Collections;
using System.Numerics;
using Engine;
using rummy.models;
using SkiaSharp;

namespace rummy.views;

// Presses, taps and holds.
public partial class TableAnimationsViewRummy51
{
    private const float HoldRingTimePerPiece = .05f;
    private const float HoldRingExtraTime = .1f;

    /// <summary>A pointer that gets so much further away in that time isn't held still. A finger that trembles comes back.</summary>
    private const float LeastMovement = 3;

    /// <inheritdoc cref="LeastMovement"/>
    private const double TimeOfMovement = .05;

    /// <summary>Seconds before a press on a meld of the hand shows the ring.</summary>
    public float timeBeforeTapAndHold = .1f;

    /// <summary>Seconds after that until the meld is selected.</summary>
    public float tapAndHoldTime = (float)TableGestures.HoldTime - .1f;

    private Routine? holding;

    protected override bool IsOpponentsMoveShown => !IsOppoDiscardingAnim();

    protected internal override bool TakesInput => base.TakesInput && wayOut == WayOut.None && !isQuitting;

    /// <summary>An unanswered undo counts too: its answer brings cards back, and the hand may be sorted.</summary>
    protected override bool IsBusy => askedMove != AskedMove.None || base.IsBusy;

    protected internal override bool MayTakeUp(TablePress drag) => askedMove == AskedMove.None && base.MayTakeUp(drag);

    public override DragArea GetPointerArea(PointerEvent e)
    {
        if (pointingAreaView.IsPointerOverHandArea(e))
            return DragArea.Hand;
        // A lit slot at the edge of the table is missed easily, so the deck gives way to it, and so does the near side of the pile.
        if (Places.TouchesSlot(ChosenPieceAt(e)))
            return DragArea.Meld;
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
        base.OnPointerDown(e);
        if (Gestures.Press is { Area: DragArea.Hand } hold && holding is not { IsRunning: true } && MeldAt(hold) is { } meld)
            holding = Run(TapAndHold(hold, meld, e));
    }

    public override void OnPointerUp(PointerEvent e)
    {
        SetTapAndHoldOff();
        base.OnPointerUp(e);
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
            Sounds.PlayCardPutBack();
        }
        else if (isDiscardPhase)
        {
            SaveDraggedCardPartOfMeldState(piece);
            Selection.SelectCard(piece, index: 0, last: true);
            Sounds.PlayCardSelected();
        }
        if (isDiscardPhase && HandView.NumOfCardsInHand > 1)
            ShowPotentialhighlights();
    }

    protected internal override void Click(TablePress click)
    {
        var isDiscardPhase = table.State == RummyGameState.PlayerTurnDiscard;
        switch (click.Area)
        {
            case DragArea.Hand:
                if (!TakeHeldMeld(click))
                    TapHand(click);
                break;
            case DragArea.None or DragArea.Meld when Selected.Count == 2:
                RefusePair();
                break;
            case DragArea.Meld when isDiscardPhase && Selected.Count > 0:
                StartDraggingCards();
                AddCardsOnTable(Places.TargetOfClick(ChosenPieceAt(click.Pointer)));
                break;
            case DragArea.Pile when isDiscardPhase && Selected.Count > 0:
                DiscardCardOnPile();
                break;
            case DragArea.Deck or DragArea.Pile when TakeByClick(SourceOf(click)!) is { } piece:
                AddCardToHand(piece, fromDeck: click.Area == DragArea.Deck);
                break;
        }
        if (isDiscardPhase && Selected.Count == 0)
            HideHighlights();
    }

    protected override void ForgetPresses()
    {
        SetTapAndHoldOff();
        base.ForgetPresses();
    }

    /// <summary>Selects the meld for a hold that had to wait, whether it is still held, dragged by now, or over.</summary>
    /// <returns>False if the press was no such hold.</returns>
    protected bool TakeHeldMeld(TablePress hold)
    {
        if (hold is not { IsHeld: true, IsSpent: false } || table.State != RummyGameState.PlayerTurnDiscard || MeldAt(hold) is not { } meld)
            return false;
        hold.IsSpent = true;
        SelectMeldOnTapAndHoldDone(meld);
        return true;
    }

    private void RefusePair()
    {
        ShowPartOfMeldError();
        Selection.ClearCurrSelectedCards();
        HandView.DetectMelds();
    }

    private List<GamePieceView>? MeldAt(TablePress hold) => hold.Piece is { } piece ? ContractHand.FindMelds().Find(meld => meld.Contains(piece)) : null;

    private SKRect ChosenPieceAt(PointerEvent e) => TableMelds.HighlightedPiece?.BoundsAt(e.Position) ?? SKRect.Create(e.Position.X, e.Position.Y, 0, 0);

    private static float WayOf(PointerEvent pointer) => Vector2.Distance(pointer.PressPosition, pointer.Position);

    private IEnumerator TapAndHold(TablePress hold, List<GamePieceView> meld, PointerEvent pointer)
    {
        yield return Wait.Seconds(timeBeforeTapAndHold);
        if (IsBusy)
        {
            yield return Wait.Seconds(tapAndHoldTime);
            hold.IsHeld = !hold.IsDrag;
            yield return Wait.While(() => IsBusy);
        }
        if (table.State == RummyGameState.PlayerTurnDraw)
        {
            // Whoever only arranges his hand is dragging by then.
            yield return Wait.Seconds(tapAndHoldTime);
            ShowDrawOrPickupCardErrorToast();
        }
        if (table.State != RummyGameState.PlayerTurnDiscard || TakeHeldMeld(hold))
            yield break;
        var ring = tableContentsView.tapAndHoldIndicator;
        ring.Node.CanvasPosition = hold.Pointer.PressPosition;
        ring.ShowIndicator(tapAndHoldTime + HoldRingTimePerPiece * HandView.NumOfCardsInHand + HoldRingExtraTime);
        yield return Wait.Seconds(tapAndHoldTime);
        // Whoever moves a piece away without haste hasn't got far yet. As soon as his movement counts as a drag, the hold is over.
        for (var (way, before) = (WayOf(pointer), 0f); way >= before + LeastMovement; way = WayOf(pointer))
        {
            before = way;
            yield return Wait.Seconds(TimeOfMovement);
        }
        if (table.State != RummyGameState.PlayerTurnDiscard || !meld.TrueForAll(piece => piece.IsAlive()))
            yield break;
        hold.IsSpent = true;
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

    private void TapHand(TablePress click)
    {
        var isDiscardPhase = table.State == RummyGameState.PlayerTurnDiscard;
        if (click.Clicks == 2 && isDiscardPhase && click.Piece is { } thrown)
            ThrowCard(thrown, releaseQueue: true, sendDiscardCommand: true);
        if (click.Clicks != 1)
            return;
        var others = click.Piece is { isSelected: false } ? Selected.Count : 0;
        if (click.Piece is { } piece)
            HandleSelectCard(click.Pointer, piece);
        else if (Selected.Count == 1)
            Selection.TranslateGamePieceInHandByClick(click.Pointer, isDiscardPhase ? ShowPotentialhighlights : null);
        // Whoever is told that a piece doesn't go with the others clicks it again to put it back, however quickly.
        if (others > 1 && Selected.Count <= others)
            click.Clicks = 0;
        if (table.State == RummyGameState.PlayerTurnDraw)
            ShowDrawOrPickupCardErrorToast();
    }

    protected override bool IsOpen(CardSourceView source) => source.Interactable && IsOppoDiscardingAnim();

    protected override void RefuseSecondPiece(CardSourceView source)
    {
        ShowDrawDuringDiscardPhaseErrors();
        source.ShakeCard();
    }
}
