using System.Numerics;
using Engine;
using rummy.comm;
using rummy.controllers;
using rummy.models;
using SkiaSharp;

namespace rummy.views;

// What the player's drags and drops mean. A carried tile is always selected.
public sealed partial class TableAnimationsViewTessora
{
    private const double RackMoveTime = .1;
    private const double QuickDrawMoveTime = .35;

    /// <summary>A tile that is flicked from the stock to the pile in this time is drawn, and not thrown unseen.</summary>
    private const double LongestFlick = .25;

    /// <summary>A loose tile comes back from the table, also the last one.</summary>
    protected override DropPlaces Places => new(HandView, OpenPile, TableMelds.entireMeldView, Cloth);

    public DragArea GetPointedArea(PointerEvent eventData) => GetPointerArea(eventData);

    public override List<GamePieceView> GetGamePieceViews() => TileHand.GetCurrentHandCardViews();

    /// <summary>Draws or picks up by a drag. The move is sent now, wherever the tile is dropped.</summary>
    /// <param name="draggedTile">The pile's top tile; null for the stock's.</param>
    /// <returns>False if that can't be. The player then knows why.</returns>
    public bool AllowDragNotFromHolder(PointerEvent eventData, TileView? draggedTile)
    {
        var isPile = draggedTile != null;
        if (!MayTake(isPile ? PileView : DeckView))
            return false;
        draggedCard = draggedTile ?? DrawForDrag();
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

    /// <summary>Takes a tile from its place to the pointer.</summary>
    /// <param name="heldAt">As for <see cref="BaseTableAnimationView.GlideToPointer"/>.</param>
    public void BeginCarrying(PointerEvent eventData, TileView tile, Vector2 heldAt)
    {
        draggedCard = tile;
        isDragging = true;
        Rack.Node.Attach(tile.Node, keepPlace: true);
        GlideToPointer(eventData, heldAt);
        tile.LeaveCellForDrag();
        if (dragStartArea == DragArea.Hand && Selected.Count <= 1)
            Sounds.PlayPlayerPickCardFromHand();
        if (Selected.Count == 0)
            Selection.SelectCard(tile, Rummy51SelectedCardController.AtOnce, last: true);
        else
            HandView.DetectMelds();
        ShowPotentialhighlights();
    }

    /// <summary>Called whenever the carried tile moves. Over the board it no longer counts among the rack's tiles.</summary>
    public void UpdateArea(TablePress drag, TileView tile)
    {
        LightSlots();
        var before = currentDragArea;
        UpdateDragArea(drag);
        if (currentDragArea != before && currentDragArea is DragArea.Meld or DragArea.Hand)
            (currentDragArea == DragArea.Meld ? HandView.auxiliryHand : Rack.Node).Attach(tile.Node, keepPlace: true);
        ShowPotentialhighlights();
    }

    /// <summary>The drop of the carried tile, with the other selected ones.</summary>
    /// <param name="targetCell">For a drop on the rack, like <paramref name="pushRight"/> and <paramref name="moveDuration"/>.</param>
    /// <param name="moveDuration">Null for the usual time.</param>
    public void OnEndDrag(PointerEvent eventData, TileView tile, TileCell targetCell, bool pushRight, DragArea targetArea, double? moveDuration)
    {
        var isGroup = Selected.Count >= Meld.MIN_MATCHED_SIZE;
        if (!TakesInput)
            MoveDraggedMeldBackToHand();
        else if (isGroup && targetArea == DragArea.Hand)
            DropMeldOnRack(tile, targetCell);
        else if (targetArea == DragArea.Hand)
            DropOnRack(eventData, tile, targetCell, pushRight, moveDuration ?? RackMoveTime);
        else if (targetArea == DragArea.Meld)
            DropOnBoard(tile, isGroup);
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

    /// <summary>Puts the selected tiles back into the cells that they have left, or have been given since.</summary>
    public void MoveDraggedMeldBackToHand()
    {
        var tiles = Selected.Cast<TileView>().ToList();
        tiles.ForEach(tile => tile.SelfInsertToHolder(Rack));
        tiles.ForEach(tile => tile.Move(RackMoveTime));
        Selection.ClearCurrSelectedCards();
        Sounds.PlayPlaceMeld();
    }

    /// <summary>A tile that no meld takes comes back with a word.</summary>
    /// <returns>True if a lay-off or a switch was sent.</returns>
    public bool TryAddOrSwitchToMeld(TileView tile)
    {
        var isSent = TryToAddOverHighlight(Target, tile) || HandleTap(tile, Target.Meld);
        if (!isSent)
            tile.WhenLanded(Sounds.PlayMoveTileInRack);
        return isSent;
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

    protected override void BeginDrag(TablePress drag)
    {
        ClearTheWay(drag);
        TakeHeldMeld(drag);
        if (drag.Area == DragArea.Deck)
            AllowDragNotFromHolder(drag.Pointer, draggedTile: null);
        else if (drag.Area == DragArea.Pile && PileView.LiftTopCard() is TileView top)
            AllowDragNotFromHolder(drag.Pointer, top);
        else if (drag.Piece is TileView tile && MayArrange && table.State < RummyGameState.EndRound)
            TakeUp(tile, drag.Pointer);
    }

    protected internal override void Carry(TablePress drag)
    {
        UpdateArea(drag, (TileView)draggedCard!);
        SetDraggedPosition(drag.Pointer);
        LightPile();
    }

    /// <summary>A tile from stock or pile that is let go where it can't be played is taken as by a click.</summary>
    protected override void Drop(TablePress drag)
    {
        var tile = (TileView)draggedCard!;
        var input = tile.GetTileInput();
        ShowFaint(tile, false);
        if (currentDragArea == DragArea.None)
        {
            OnEndDrag(drag.Pointer, tile, input.RackCell, pushRight: true, DragArea.Hand, QuickDrawMoveTime);
            return;
        }
        var cell = Rack.TargetCell(MiddleOfCarried(drag.Pointer), out var pushRight);
        OnEndDrag(drag.Pointer, tile, cell, pushRight, currentDragArea, moveDuration: null);
    }

    protected override DropTarget TargetOf(TablePress drag, SKRect held)
    {
        var target = base.TargetOf(drag, held);
        var isFlick = drag.Area == DragArea.Deck && target.Area == DragArea.Pile && Host.Time.Real - drag.TakenUpAt <= LongestFlick;
        return isFlick ? new(DragArea.None) : target;
    }

    /// <summary>The tile that is seen there, also in flight. But the drawn one only passes others. A tile can be pressed in its cell before it is there.</summary>
    protected internal override GamePieceView? PressedPiece(PointerEvent e, GamePieceView? seen) =>
        HandView.Pieces.Where(tile => tile != comingCard && PointingAreaView.Holds(tile.Node, e.PressPosition)).OrderBy(tile => tile.IsAloft).LastOrDefault()
            ?? base.PressedPiece(e, seen) ?? Rack.GetTileView(Rack.CellAt(e.PressPosition));

    /// <summary>The pointer keeps its place on the tile, so that a tile that is moved along its row stays in it, wherever it is held.</summary>
    private void TakeUp(TileView tile, PointerEvent e)
    {
        ((TessoraSelectedCardController)Selection).TakeAlong(tile);
        BeginCarrying(e, tile, Rack.CanvasPointOf(tile.GetOrigin()) - e.PressPosition);
    }

    private TileView DrawForDrag()
    {
        RememberTopDeckCard();
        var tile = (TileView)DeckView.InstantiateCard(card: null, doFlip: false);
        FlipCardFromDeck(tile);
        return tile;
    }

    /// <summary>Gives the selected tiles the cells over which they are let go. If that row is too full, they go back to their old ones.</summary>
    private void DropMeldOnRack(TileView held, TileCell cell)
    {
        var tiles = Selected.Cast<TileView>().OrderBy(tile => tile.Node.CanvasPosition.X).ToList();
        var offset = -tiles.IndexOf(held);
        if (Rack.MakeRoom(cell.Beside(offset), tiles.Count, home: held.GetTileInput().RackCell.Beside(offset)) is { } first)
        {
            foreach (var (index, tile) in tiles.Index())
                Rack.InsertTile(tile, first.Beside(index));
        }
        MoveDraggedMeldBackToHand();
    }

    private void DropOnRack(PointerEvent e, TileView tile, TileCell cell, bool pushRight, double seconds)
    {
        if (Rack.IsOccupied(cell))
            cell = Rack.MakeRoomFor(tile, MiddleOfCarried(e), pushRight, home: dragStartArea == DragArea.Hand ? tile.FreeCellIn(Rack) : TileCell.None);
        Rack.InsertTile(tile, cell);
        tile.Move(seconds);
        Sounds.PlayMoveTileInRack();
        Selection.ClearCurrSelectedCards();
    }

    private void DropOnBoard(TileView tile, bool isGroup)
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
        else
        {
            TryAddOrSwitchToMeld(tile);
        }
    }

    /// <summary>In the discard phase, a single tile that is dropped anywhere but on rack and board is thrown.</summary>
    private void DropElsewhere()
    {
        if (table.State == RummyGameState.PlayerTurnDiscard)
        {
            DiscardCardOnPile();
            return;
        }
        var tile = draggedCard!;
        ReturnCardsBackToHand();
        tile.WhenLanded(Sounds.PlayMoveTileInRack);
        Hint(table.IsOpponentTurn ? ErrorsConsts.AlmostYourTurn : ErrorsConsts.DrawOrPickup);
    }
}
