using Engine;
using rummy.comm;
using rummy.controllers;
using rummy.models;

namespace rummy.views;

// What the player's drags and drops mean. Each tile follows the pointer by itself, and reports here. A carried tile is always selected.
public sealed partial class TableAnimationsViewTessora
{
    private const double RackMoveTime = .1;

    /// <summary>True if a press on a tile counts now.</summary>
    public bool MayTakeTile => !IsCardInTransit() && MayDragTile;

    /// <summary>True if a press that has counted may become a drag. A tile of the opponent that has set off since then is no obstacle.</summary>
    public bool MayDragTile => Enabled && draggedCard == null && HandView.HandArrangementAllowed && CurrentTable?.State < RummyGameState.EndRound && TakesInput;

    public DragArea GetPointedArea(PointerEvent eventData) => GetPointerArea(eventData);

    public override List<GamePieceView> GetGamePieceViews() => TileHand.GetCurrentHandCardViews();

    /// <summary>A drag that no tile has taken: it began beside the tiles of the pile or the stock.</summary>
    public override void OnBeginDrag(PointerEvent e)
    {
        if (dragStartArea == DragArea.Pile)
            IsTimeToTake(PileView);
        else if (dragStartArea == DragArea.Deck && table.State == RummyGameState.PlayerTurnDraw)
            ShowDrawOrPickupCardErrorToast();
        e.Pass();
    }

    /// <summary>Draws or picks up by a drag. The move is sent now, wherever the tile is dropped.</summary>
    /// <param name="draggedTile">The input of the stock, or of the pile's top tile.</param>
    public bool AllowDragNotFromHolder(PointerEvent eventData, TileViewInput draggedTile)
    {
        if (CurrentTable?.State != RummyGameState.PlayerTurnDraw || !MayDragTile)
            return false;
        var isPile = draggedTile.Tile != null;
        CardSourceView source = isPile ? PileView : DeckView;
        if (!source.Interactable || OppoDiscardAnim.IsPlaying || (isPile && draggedTile.Tile != PileView.LiftTopCard()))
        {
            Hint(ErrorsConsts.AlmostYourTurn);
            PreventClickThisFrame();
            return false;
        }
        dragStartArea = currentDragArea = isPile ? DragArea.Pile : DragArea.Deck;
        draggedCard = draggedTile.Tile ?? DrawForDrag(eventData);
        if (isPile)
            Sounds.PlayPickUpCardFromPile();
        StartDrawToDiscardPhase(eventData, isPile);
        return true;
    }

    /// <summary>Unlike a card, the tile can be played at once, so the discard phase begins before the server has answered.</summary>
    public override void StartDrawToDiscardPhase(PointerEvent e, bool isPickedFromDiscard)
    {
        var tile = (TileView)draggedCard!;
        Game.PhaseToDiscard();
        Selection.ClearCurrSelectedCards();
        tile.GetTileInput().SetupForDragFromPileOrStock(e);
        OfferTopTile();
        if (isPickedFromDiscard)
            Game.SendPickUpCardFromDiscardPile();
        else
            Game.SendDrawCardFromDeck();
        AddCardToHand(tile, fromDeck: !isPickedFromDiscard);
    }

    /// <summary>Called when a tile has left its place for the pointer.</summary>
    public void BeginCarrying(PointerEvent eventData, TileView tile)
    {
        draggedCard = tile;
        isDragging = true;
        SetTapAndHoldOff();
        PreventClickThisFrame();
        if (dragStartArea == DragArea.Hand && Selected.Count <= 1)
            Sounds.PlayPlayerPickCardFromHand();
        if (Selected.Count == 0)
            Selection.SelectCard(tile, Rummy51SelectedCardController.AtOnce, last: true);
        else
            HandView.DetectMelds();
        ShowPotentialhighlights(eventData);
    }

    /// <summary>Called whenever the carried tile moves. Over the board it no longer counts among the rack's tiles.</summary>
    public void UpdateArea(PointerEvent eventData, TileView tile)
    {
        var area = GetPointerArea(eventData);
        if (area != currentDragArea && area is DragArea.Meld or DragArea.Hand)
            (area == DragArea.Meld ? Board.Node : Rack.Node).Attach(tile.Node, keepPlace: true);
        currentDragArea = area;
        ShowPotentialhighlights(eventData);
    }

    public (DragArea Start, DragArea Current) DragTransition(PointerEvent eventData)
    {
        currentDragArea = GetPointerArea(eventData);
        return (dragStartArea, currentDragArea);
    }

    /// <summary>The drop of the carried tile, with the other selected ones.</summary>
    /// <param name="targetCell">For a drop on the rack, like <paramref name="pushRight"/> and <paramref name="moveDuration"/>.</param>
    /// <param name="moveDuration">Null for the usual time.</param>
    public void OnEndDrag(PointerEvent eventData, TileView tile, TileCell targetCell, bool pushRight, DragArea targetArea, double? moveDuration)
    {
        SetTapAndHoldOff();
        isDragging = false;
        var isGroup = Selected.Count >= Meld.MIN_MATCHED_SIZE;
        if (!TakesInput || (isGroup && targetArea != DragArea.Meld))
            MoveDraggedMeldBackToHand();
        else if (targetArea == DragArea.Hand)
            DropOnRack(tile, targetCell, pushRight, moveDuration ?? RackMoveTime);
        else if (targetArea == DragArea.Meld)
            DropOnBoard(eventData, tile, isGroup);
        else
            DropElsewhere();
        draggedCard = null;
        HideHighlights();
        HandView.DetectMelds();
    }

    /// <summary>Takes the selection out of the rack, before it is laid down without a drag.</summary>
    public override void StartDraggingCards()
    {
        foreach (var tile in Selected.Cast<TileView>())
        {
            draggedCardsHolder ??= new Node(HandView.auxiliryHand, "SelectedCards");
            draggedCardsHolder.Attach(tile.Node, keepPlace: true);
            tile.LeaveCellForDrag();
        }
    }

    /// <summary>Puts the selected tiles back into the cells that they have left.</summary>
    public void MoveDraggedMeldBackToHand()
    {
        var tiles = Selected.Cast<TileView>().ToList();
        tiles.ForEach(tile => tile.SelfInsertToHolder(Rack));
        tiles.ForEach(tile => tile.Move(RackMoveTime));
        Selection.ClearCurrSelectedCards();
        Sounds.PlayPlaceMeld();
    }

    /// <returns>True if a lay-off or a switch was sent.</returns>
    public bool TryAddOrSwitchToMeld(PointerEvent eventData, TileView tile)
    {
        if (table.State != RummyGameState.PlayerTurnDiscard || IsLastCard(tile))
            return false;
        var key = MeldArea.GetCurrentMeldOver(eventData);
        return TryToAddOverHighlight(eventData, key, tile) || HandleDrag(tile, key, onSingleCardDraggedToMeldArea: null);
    }

    public override void PlayAddSFX() => Sounds.PlayAddTile();

    public override void PlayDropMeldSFX() => Sounds.PlayPlaceMeld();

    public override void PlaySwitchJokerSFX() => Sounds.PlaySwitchJoker();

    protected override bool IsDraggedPieceInvalid(GamePieceView selectedCard)
    {
        var dragged = (TileView?)draggedCard;
        if (!base.IsDraggedPieceInvalid(selectedCard))
            return false;
        dragged!.ReInsert();
        return true;
    }

    /// <summary>A half slot counts like the full one for which it stands.</summary>
    protected override bool TryToAddOverHighlight(PointerEvent e, string? meldId, GamePieceView piece)
    {
        if (base.TryToAddOverHighlight(e, meldId, piece))
            return true;
        if (TableMelds.GetMeldViewByMeldId(meldId) is not TessoraMeldView meld)
            return false;
        var isLeft = meld.halfLeftHighlight.IsOverHighlight(e);
        return (isLeft || meld.halfRightHighlight.IsOverHighlight(e)) && TableMelds.IsCanAddCardToMeld(meld.MeldId, isLeft, piece)
            && TableMelds.AddToMeld(piece, meld.MeldId, isPlayer: true, isLeft);
    }

    /// <summary>The stock's own input has no tile, so the rest of the gesture goes to the new one.</summary>
    private TileView DrawForDrag(PointerEvent eventData)
    {
        RememberTopDeckCard();
        var tile = (TileView)DeckView.InstantiateCard(card: null, doFlip: false);
        FlipCardFromDeck(tile);
        eventData.HandTo(tile.Node);
        eventData.Pressed = tile.Node;
        return tile;
    }

    private void DropOnRack(TileView tile, TileCell cell, bool pushRight, double seconds)
    {
        if (pushRight)
            Rack.PushRight(cell);
        else
            Rack.PushLeft(cell);
        Rack.InsertTile(tile, cell);
        tile.Move(seconds);
        Sounds.PlayMoveTileInRack();
        Selection.ClearCurrSelectedCards();
    }

    private void DropOnBoard(PointerEvent eventData, TileView tile, bool isGroup)
    {
        if (table.State != RummyGameState.PlayerTurnDiscard)
        {
            if (table.State == RummyGameState.PlayerTurnDraw)
                ShowDrawOrPickupCardErrorToast();
            if (isGroup)
                MoveDraggedMeldBackToHand();
            else
                MoveCardBackInHand(tile);
        }
        else if (isGroup)
        {
            AddMeldOnTable();
        }
        else if (!TryAddOrSwitchToMeld(eventData, tile))
        {
            MoveCardBackInHand(tile);
            if (IsLastCard(tile))
                Hint(ErrorsConsts.DiscardToWin);
            else
                ShowPartOfMeldError();
        }
    }

    /// <summary>In the discard phase, a tile that is dropped anywhere but on rack and board is thrown.</summary>
    private void DropElsewhere()
    {
        if (table.State == RummyGameState.PlayerTurnDiscard)
        {
            DiscardCardOnPile();
            return;
        }
        ReturnCardsBackToHand();
        Hint(table.IsOpponentTurn ? ErrorsConsts.AlmostYourTurn : ErrorsConsts.DrawOrPickup);
    }
}
