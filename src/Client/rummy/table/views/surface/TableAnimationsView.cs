using cardGames.models;
using common;
using Engine;
using rummy.comm;
using rummy.models;

namespace rummy.views;

/// <summary>The controller of the Gin table: turns taps and drags on deck, pile and hand into moves, and refuses the others with a hint.</summary>
public sealed class TableAnimationsView : BaseTableAnimationView
{
    public static new TableAnimationsView? Instance => Singles.Find<TableAnimationsView>();

    private bool IsDeckFree => DeckView.Interactable && ShuffleView is not { InOpponentDiscardAnimation: true };

    private bool IsPileFree => PileView.Interactable && ShuffleView is not ({ InOpponentDiscardAnimation: true } or { InForecedOpponentDiscardAnimation: true });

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
        if (click.Area == DragArea.Deck && IsTimeToTake(DeckView))
            TapDeck();
        else if (click.Area == DragArea.Pile && IsTimeToTake(PileView))
            TapPile();
        else if (click.Clicks == 2 && table.State == RummyGameState.PlayerTurnDiscard && click.Piece is { } piece)
            ThrowCard(piece, releaseQueue: false, sendDiscardCommand: true);
    }

    protected override void BeginDrag(TablePress drag)
    {
        switch (drag.Area)
        {
            case DragArea.Deck: BeginDeckDrag(drag.Pointer); break;
            case DragArea.Pile: BeginPileDrag(drag.Pointer); break;
            case DragArea.Hand: BeginHandDrag(drag); break;
        }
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

    private static void Hint(string text, CardSourceView? shaken = null)
    {
        ToastManager.Instance.ShowOneLinerToast(text, -1);
        shaken?.ShakeCard();
    }

    /// <summary>True in the phases in which the source gives a card. In the others it says why not, if there is something to say.</summary>
    private bool IsTimeToTake(CardSourceView source)
    {
        switch (table.State)
        {
            case RummyGameState.PlayerTurnDraw or RummyGameState.PlayerPass when HandView.NumOfCardsInHand > HandView.BaseHandSize:
                LoggerController.Warning("a card is to be taken into a full hand: the table is out of step with the server");
                Game.ReconnectForRefresh(fullRefresh: false);
                return false;
            case RummyGameState.PlayerTurnDraw:
            case RummyGameState.PlayerPass when source == PileView:
                return true;
            case RummyGameState.PlayerPass:
                Hint(ErrorsConsts.PickupOrPass, source);
                break;
            case RummyGameState.PlayerTurnDiscard:
                Hint(ErrorsConsts.PleaseDiscard, source);
                break;
            case var _ when table.IsOpponentTurn:
                Hint(ErrorsConsts.AlmostYourTurn, source);
                break;
        }
        return false;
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

    private bool RefusesJoker()
    {
        var refuses = table.State == RummyGameState.PlayerTurnDraw && table.DiscardPile.LastOrDefault()?.IsJoker == true;
        if (refuses)
            Hint(ErrorsConsts.CantPickUpJokers, PileView);
        return refuses;
    }

    private void BeginDeckDrag(PointerEvent e)
    {
        if (!IsTimeToTake(DeckView) || !IsDeckFree)
            return;
        draggedCard = DeckView.InstantiateCard(card: null, doFlip: false);
        AttachCardToPointer(e, flip: true);
        RememberTopDeckCard();
    }

    private void BeginPileDrag(PointerEvent e)
    {
        if (!IsTimeToTake(PileView) || RefusesJoker())
            return;
        if (PileView.IsOpeningCardRefused)
        {
            Hint(ErrorsConsts.DrawACard, PileView);
        }
        else if (!IsPileFree)
        {
            Hint(ErrorsConsts.AlmostYourTurn, table.State == RummyGameState.PlayerPass ? PileView : null);
        }
        else
        {
            draggedCard = PileView.LiftTopCard();
            AttachCardToPointer(e, flip: false);
            Sounds.PlayPickUpCardFromPile();
        }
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

    private void TapDeck()
    {
        if (!IsDeckFree)
        {
            Hint(ErrorsConsts.AlmostYourTurn);
            return;
        }
        DeckView.HandleClick();
        RememberTopDeckCard();
        transition = Transition.FromDeckToHand;
    }

    private void TapPile()
    {
        if (!IsPileFree)
        {
            Hint(ErrorsConsts.AlmostYourTurn);
        }
        else if (!RefusesJoker())
        {
            PileView.HandleClick(hideKnockButton: false);
            transition = Transition.FromPileToHand;
        }
    }
}
