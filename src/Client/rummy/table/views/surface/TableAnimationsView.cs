using cardGames.models;
using Engine;
using rummy.comm;
using rummy.models;

namespace rummy.views;

/// <summary>The controller of the Gin table: turns taps and drags on deck, pile and hand into moves, and refuses the others with a hint.</summary>
public sealed class TableAnimationsView : BaseTableAnimationView
{
    public static new TableAnimationsView? Instance => Singles.Find<TableAnimationsView>();

    public override DragArea GetPointerArea(PointerEvent e)
    {
        if (OverDeckArea(e))
            return DragArea.Deck;
        if (OverPileArea(e))
            return DragArea.Pile;
        return OverHandArea(e) ? DragArea.Hand : DragArea.None;
    }

    /// <summary>Lets the dragged piece into the fan and out of it. A card of the hand can leave only in the discard phase.</summary>
    public void HandleDragState(TablePress drag)
    {
        var before = currentDragArea;
        UpdateDragArea(drag);
        if (draggedCard is not { } piece || (before == DragArea.Hand) == (currentDragArea == DragArea.Hand))
            return;
        IsDraggingInHand = currentDragArea == DragArea.Hand;
        // Before the draw a card can't leave the hand.
        if (IsDraggingInHand)
            HandView.SlideCardInToFan(piece);
        else if (dragStartArea != DragArea.Hand || CanDiscardFromHandOnly || IsDrawUnanswered)
            HandView.SlideCardOufOfFan(piece);
        HandView.DetectMelds();
    }

    public override void TableStateExit(RummyGameState state)
    {
        base.TableStateExit(state);
        if (state == RummyGameState.PlayerTurnDiscard)
            HandView.Pieces.ForEach(piece => piece.ShowAddIndication(false));
    }

    public override void StopListeningToTableEvents()
    {
        base.StopListeningToTableEvents();
        PassKnockView?.StopListeningToTableEvents();
    }

    public override void HideAndDestroyToRefresh(bool hideAndDestroyEverything)
    {
        PassKnockView?.Hide();
        base.HideAndDestroyToRefresh(hideAndDestroyEverything);
    }

    public override void HandleReconnect(CardsList cards, CardsList discardPile, Action? callback)
    {
        base.HandleReconnect(cards, discardPile, callback);
        // The server lists a hand as its cards have come.
        if (table.State == RummyGameState.PlayerTurnDiscard)
            HandView.Pieces.Find(piece => piece.CardModel == cards[^1])?.ShowAddIndication(true);
    }

    public override void HandleEndRoundReconnect()
    {
        base.HandleEndRoundReconnect();
        PassKnockView?.Refresh();
    }

    public override void PressKnockFromTutorial(Node rect) => rect.GetAbove<PassKnockButtonView>()?.Press();

    /// <summary>A single click means nothing here, so slow fingers can have more time than elsewhere.</summary>
    protected internal override double DoubleClickTime => .5;

    protected override void JoinHand(GamePieceView piece)
    {
        base.JoinHand(piece);
        piece.ShowAddIndication(piece.Node.Parent == HandView.GetHolder());
    }

    protected internal override void Click(TablePress click)
    {
        if (SourceOf(click) is { } source)
            TakeByClick(source);
        else if (click.Clicks == 2 && table.State == RummyGameState.PlayerTurnDiscard && click.Piece is { } piece)
            ThrowCard(piece, releaseQueue: false, sendDiscardCommand: true);
    }

    protected override void BeginDrag(TablePress drag)
    {
        if (SourceOf(drag) is { } source)
            TakeByDrag(source, drag.Pointer);
        else if (drag.Area == DragArea.Hand)
            BeginHandDrag(drag);
        isDragging = draggedCard != null;
    }

    protected internal override void Carry(TablePress drag)
    {
        SetDraggedPosition(drag.Pointer);
        HandleDragState(drag);
    }

    protected override void ArriveAtPointer(PointerEvent e)
    {
        base.ArriveAtPointer(e);
        if (draggedCard is not { } piece || piece.Node.Parent != HandView.GetHolder())
            return;
        if (currentDragArea == DragArea.Hand)
            HandView.DragCardInHand(piece);
        else
            HandView.HoldAtBarrier(piece);
    }

    protected override void Drop(TablePress drag)
    {
        if (drag.Area == DragArea.Hand && currentDragArea == DragArea.Pile && table.State != RummyGameState.PlayerTurnDiscard)
        {
            RefuseThrow();
            return;
        }
        var piece = draggedCard!;
        CancelAllDragging();
        switch (drag.Area)
        {
            case DragArea.Hand when currentDragArea != DragArea.Hand && table.State == RummyGameState.PlayerTurnDiscard:
                ThrowCardFromAnywhere(piece, autoDiscard: false, releaseQueue: false);
                break;
            case DragArea.Hand:
                if (piece.Node.Parent != HandView.GetHolder())
                    HandView.SlideCardInToFan(piece);
                HandView.ArrangeHand();
                break;
            case DragArea.Pile:
                KeepDraggedCard(piece, Game.SendPickUpCardFromDiscardPile, Transition.FromPileToHand);
                break;
            case DragArea.Deck when currentDragArea == DragArea.Pile && table.State == RummyGameState.PlayerTurnDraw:
                PassKnockView?.OverrideHideButton();
                Game.PhaseToDiscard();
                ThrowCardFromAnywhere(piece, autoDiscard: true, releaseQueue: false, Game.SendDrawDiscard);
                break;
            case DragArea.Deck:
                KeepDraggedCard(piece, Game.SendDrawCardFromDeck, Transition.FromDeckToHand);
                break;
        }
    }

    protected override bool IsOpen(CardSourceView source) => source.Interactable
        && ShuffleView is not { InOpponentDiscardAnimation: true } && (source == DeckView || ShuffleView is not { InForecedOpponentDiscardAnimation: true });

    protected override void RefuseSecondPiece(CardSourceView source) => Hint(ErrorsConsts.PleaseDiscard, source);

    protected override bool RefusesTopPiece(CardSourceView source)
    {
        if (source != PileView || table.State != RummyGameState.PlayerTurnDraw)
            return false;
        var isJoker = table.DiscardPile.LastOrDefault()?.IsJoker == true;
        if (!isJoker && !PileView.IsOpeningCardRefused)
            return false;
        Hint(isJoker ? ErrorsConsts.CantPickUpJokers : ErrorsConsts.DrawACard, source);
        return true;
    }

    private void RefuseThrow()
    {
        StopActiveDragging(returnCardToPlace: true);
        Hint(table.State switch
        {
            RummyGameState.PlayerPass => ErrorsConsts.PickupOrPass,
            RummyGameState.PlayerTurnDraw => ErrorsConsts.DrawOrPickup,
            _ => ErrorsConsts.AlmostYourTurn,
        });
    }

    private void BeginHandDrag(TablePress drag)
    {
        if (!MayArrange || table.State >= RummyGameState.EndRound || drag.Piece is not { } piece)
            return;
        draggedCard = piece;
        IsDraggingInHand = true;
        Sounds.PlayPlayerPickCardFromHand();
        GlideToPointer(drag.Pointer, drag.GripOf(piece));
    }
}
