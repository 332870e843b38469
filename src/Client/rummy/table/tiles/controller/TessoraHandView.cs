using System.Collections;
using System.Numerics;
using cardGames.models;
using common;
using common.utils;
using Engine;
using rummy.controllers;
using rummy.models;
using rummy.rules;
using SkiaSharp;

namespace rummy.views;

/// <summary>The player's hand at the tile table: his tiles in the cells of the rack. Only neighbours in a row make a meld.</summary>
public sealed class TessoraHandView : Rummy51HandView
{
    private const double SortTime = .35;
    private const int DealtTilesPerRow = 7;
    private const int FirstDealtColumn = 1;

    public RackHolderView holder = null!;
    public ShuffleAnimation dealer = null!;

    /// <summary>The rack as it was last cleared. It counts only while <see cref="BaseHandView.CurrentHand"/> is set.</summary>
    private List<Card?>? rememberedLayout;

    /// <summary>The tiles that an undo may bring back, and the cells of the rack from which they were laid.</summary>
    private List<(Card Tile, int Index)> homes = [];

    /// <summary>Null while no tile table is on screen.</summary>
    public static new TessoraHandView? Instance => Singles.Find<TessoraHandView>();

    public override Node GetHolder() => holder.Node;

    public override SKRect Bounds => GetHolder().CanvasBounds;

    /// <summary>The tiles that have a cell, from the lower left. <see cref="TileViewsHolder.GetLayout"/> has the gaps too.</summary>
    public override CardsList GetCardsInHand(bool updateModel = true, bool emptyAsNull = false)
    {
        var cards = holder.GetCardsInHolder();
        if (updateModel)
            Game.UpdateCardsOrderInHand(new(cards));
        return cards;
    }

    public override bool LiesIn(CardsList order) => IsSortedHandIsValid(order, Pieces) && holder.GetLayout().SequenceEqual(SortedLayout(order));

    public override List<List<GamePieceView>> GetMeldsInHand() => holder.GetMeldsInHolder();

    protected override List<List<GamePieceView>> Groups => holder.GetGroups().ConvertAll(group => group.ToList<GamePieceView>());

    public override List<List<GamePieceView>> GetSplitHands() => Groups;

    public override List<GamePieceView> GetCurrentHandCardViews() => [.. holder.GetTileViewsList()];

    /// <summary>Stores the rack's order as the player's hand. No tile moves.</summary>
    public void SetHand() => GetCardsInHand(updateModel: true);

    /// <summary>Notes from which cells the tiles have come, for <see cref="BringBack"/>.</summary>
    public void RememberHomes(IEnumerable<TileView> laid) =>
        homes = [.. laid.Select(tile => (tile.CardModel!, Index: TakeHomeOf(tile))).Where(home => home.Index >= 0)];

    /// <summary>
    /// Adds tiles that an undo brings back, each in its old cell. What lies there now gives way. Tiles that lay side by side come back together, so that
    /// nothing can get between them.
    /// </summary>
    /// <param name="from">The point of the canvas at which a tile lies.</param>
    public void BringBack(CardsList tiles, Func<Card, Vector2?> from)
    {
        var homeless = tiles.ToList();
        var returning = homes.Where(home => homeless.Remove(home.Tile)).OrderBy(home => home.Index).Select(home => (home.Tile, Cell: holder.IndexToCell(home.Index)));
        foreach (var neighbours in returning.Index().GroupBy(each => (each.Item.Cell.Row, each.Item.Cell.Column - each.Index), each => each.Item).ToList())
        {
            var (cell, amount) = (neighbours.First().Cell, neighbours.Count());
            if ((holder.MakeRoom(cell, amount, TileCell.None) ?? holder.MakeRoom(cell with { Row = holder.Rows - 1 - cell.Row }, amount, TileCell.None)) is { } first)
            {
                foreach (var (i, (tile, _)) in neighbours.Index())
                    AddTileToRackWithIndex(tile, holder.CellToIndex(first.Beside(i), clamp: false), from(tile));
            }
            else
            {
                homeless.AddRange(neighbours.Select(home => home.Tile));
            }
        }
        foreach (var tile in homeless)
            AddTileToRackWithIndex(tile, holder.GetFirstFreeCellIndexTopLeft(), from(tile));
    }

    /// <returns>The index of the cell at a point of the canvas; -1 outside the rack.</returns>
    public int WorldToIndex(Vector2 canvasPoint) => holder.WorldPositionToIndex(canvasPoint, clamp: false);

    public override void SetDefaultHandSize() => CurrNumOfCardsInHand = BaseHandSize = Rules.DefaultHandSize;

    /// <summary>Fills the empty rack without a deal: as the player had left it, or else sorted.</summary>
    public override void GiveCardsToClient(CardsList hand)
    {
        LockHand();
        CurrNumOfCardsInHand = hand.Count;
        Card?[] layout = CurrentHand != null && rememberedLayout != null ? RackLayout.Remembered(rememberedLayout, hand) : SortedLayout(Game.BestOrderOf(hand));
        foreach (var (index, tile) in layout.Index())
            AddTileToRackWithIndex(tile, index);
        InvokingUtils.InvokeNextFrame(() =>
        {
            UnlockHand();
            DetectMelds();
        }, this);
    }

    public override void AddCardToHand(Card card) => AddTileToRackWithIndex(card, holder.GetFirstFreeCellIndexTopLeft());

    /// <param name="from">The point of the canvas from which the tile flies; null if it lies in its cell at once.</param>
    public void AddTileToRackWithIndex(Card? card, int idx, Vector2? from = null)
    {
        if (card == null)
            return;
        var tile = cardPrefab.Open<TileView>(holder.Node);
        tile.SetCard(card, changeName: true, showFace: true);
        if (from is { } place)
            tile.Node.CanvasPosition = place;
        else
            tile.Node.Position = holder.TargetPosition(holder.IndexToCell(idx));
        MoveTileToPosition(tile, idx, onMoveDone: null, SortTime);
    }

    public override void ClearHand(bool rememberLastHand)
    {
        // A refresh can clear the rack twice before it is filled again.
        if (NumOfCardsInHand > 0)
        {
            rememberedLayout = holder.GetLayout();
            CurrentHand = holder.GetCardsInHolder();
        }
        base.ClearHand(rememberLastHand);
    }

    /// <summary>Gives a tile a cell that is empty or its own, and moves it there.</summary>
    /// <returns>False if it lies there already; <paramref name="onMoveDone"/> has then run.</returns>
    public bool MoveTileToPosition(TileView tile, int idx, Action? onMoveDone, double tweenTime)
    {
        var cell = holder.IndexToCell(idx);
        if (holder.GetTileView(cell) != tile)
            holder.InsertTile(tile, cell);
        holder.Adopt(tile);
        if (!tile.IsTravelling && tile.Node.Position == holder.TargetPosition(cell))
        {
            onMoveDone?.Invoke();
            return false;
        }
        tile.Move(tweenTime, Ease.Linear).Then(() => onMoveDone?.Invoke());
        return true;
    }

    public override void MoveCardToPosition(GamePieceView card, int position, Action? onMoveDone, double tweenTime) =>
        MoveTileToPosition((TileView)card, position == -1 ? holder.GetIndexOfTileView((TileView)card) : position, onMoveDone, tweenTime);

    /// <summary>Moves every tile to the cell that it has.</summary>
    public override void ArrangeHand(int ignoreCard = -1, Action? onHandArranged = null, bool detectMeldsOnDone = true)
    {
        if (detectMeldsOnDone)
            onHandArranged += DetectMelds;
        CurrNumOfCardsInHand = NumOfCardsInHand;
        var tiles = holder.GetTileViewsList().Where((_, index) => index != ignoreCard).ToList();
        var arrivals = new CountingSemaphore(tiles.Count, onHandArranged);
        var hasMoved = false;
        foreach (var tile in tiles)
            hasMoved |= MoveTileToPosition(tile, holder.GetIndexOfTileView(tile), arrivals.Post, SortTime);
        if (hasMoved)
            RummySoundsController.Instance.PlayBestSortCardsReorder();
    }

    /// <summary>Gives the tiles the cells of <see cref="RackLayout.Sorted"/>, without moving them on screen.</summary>
    public override bool ArrangeHandToBe(CardsList sortedOrder)
    {
        if (!FitsHand(sortedOrder))
            return false;
        var layout = SortedLayout(sortedOrder);
        var tiles = Pieces.Cast<TileView>().ToList();
        holder.ClearTiles();
        foreach (var (cell, card) in holder.Cells.Zip(layout).Where(each => each.Second != null))
        {
            // Of twins, the one that lies there already stays.
            var tile = tiles.Where(tile => tile.CardModel == card).MinBy(tile => tile.GetOrigin() != cell)
                ?? throw new InvalidOperationException("tried to get tile that is not in your hand!");
            tiles.Remove(tile);
            holder.InsertTile(tile, cell);
        }
        return true;
    }

    public override void SlideCardInToFan(GamePieceView draggedCard)
    {
        LoggerController.Write("SLIDE TILE TO RACK");
        ((TileView)draggedCard).ReInsert();
    }

    /// <summary>Runs after a deal and a reconnect, when no move of the opponent can be under way.</summary>
    public override void NormalSortingOrder() => OppoDiscardAnim.ResetIsPlaying();

    // Each tile has a hit box of its own.
    public override void TopSortingOrder() { }

    public override void SetRayCasting(bool state) { }

    public override void InitDeal() => Run(Deal());

    /// <summary>The cells of a deal: row by row from the lower one, each from the given column.</summary>
    public static List<TileCell> GetDefaultPositions(int numOfTiles, int tilesPerRow, int firstTilePosition) =>
        [.. Enumerable.Range(0, Math.Min(numOfTiles, tilesPerRow * RackHolderView.ROWS)).Select(i => new TileCell(firstTilePosition + i % tilesPerRow, i / tilesPerRow))];

    /// <summary>Gives a dealt tile the card with that index in the model's hand, and its cell. The deal moves it, and switches its hit box on.</summary>
    public void SetDealtTile(TileView tile, int idx, TileCell cell)
    {
        tile.EnableRaycasting(false);
        tile.SetCard(TableController.GetCardFromModel(idx), changeName: true, showFace: true);
        holder.InsertTile(tile, cell);
        holder.Adopt(tile);
    }

    protected override void SetHandPositions() { }

    /// <summary>Tiles show their melds by their rims.</summary>
    protected override MeldMark? MarkOf(GamePieceView piece, int? meldNumber, bool endsMeld) => null;

    /// <returns>The index of the cell from which the tile was laid; -1 if it never lay in the rack.</returns>
    private int TakeHomeOf(TileView tile)
    {
        var index = holder.CellToIndex(tile.GetTileInput().RackCell, clamp: false);
        // A refresh has made the laid tiles anew, and noted the homes of the old ones. Of two equal tiles, each takes another one.
        var noted = homes.FindIndex(home => home.Tile == tile.CardModel);
        if (index >= 0 || noted < 0)
            return index;
        index = homes[noted].Index;
        homes.RemoveAt(noted);
        return index;
    }

    private Card?[] SortedLayout(CardsList sortedOrder)
    {
        var best = ContractRummyCalculator_OrderedHand.detectOrderedMeldsAddsSwitches(sortedOrder, meldsOnTable: null, GetIsDiscarding(sortedOrder.Count));
        return RackLayout.Sorted(best.GetUnIndexedMeldList(), best.leftovers);
    }

    private IEnumerator Deal()
    {
        yield return null;
        // A refresh may have come while the deal waited for the scene, and has then filled the rack or ended the round.
        if (NumOfCardsInHand > 0 || Game.currentTable?.State != RummyGameState.Deal)
            yield break;
        GameController.SendExtendedFunnelEvent(GameController.FunnelStep.LoadingScene, internalStep: 4);
        dealer.Init(BaseHandSize, DealtTilesPerRow, FirstDealtColumn);
        dealer.DropTiles();
        TableController.UpdateOppoCurrentCardsInfo(Rules.HandSize);
        OppoHandCardsInfo.Instance?.ShowBacks(0);
    }
}
