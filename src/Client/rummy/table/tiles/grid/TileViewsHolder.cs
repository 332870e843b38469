using System.Numerics;
using cardGames.models;
using common;
using Engine;
using rummy.controllers;
using rummy.models;

namespace rummy.views;

/// <summary>
/// The grid of cells in which tiles lie: the rack or the board. It knows no rules. A tile is in at most one cell of one grid, and
/// the grid keeps the tile's origin up to date. The grid changes at once; the tiles follow it on screen.
/// </summary>
[Element]
public abstract partial class TileViewsHolder : Component
{
    /// <summary>A drop beyond this share of a cell's width is on its right part.</summary>
    public const float PUSH_SELF_RIGHT = .6f;

    /// <summary>Two tiles meet in this share of their widths.</summary>
    protected const float Seam = .25f;

    private const double GroupMoveTime = .22;

    private TileView?[,] tiles = new TileView?[0, 0];

    public int Columns => tiles.GetLength(0);

    public int Rows => tiles.GetLength(1);

    /// <summary>All cells in the order of their indexes: rows from the bottom, each from the left.</summary>
    public IEnumerable<TileCell> Cells => Enumerable.Range(0, Columns * Rows).Select(IndexToCell);

    /// <summary>Seconds in which a pushed tile reaches its new cell.</summary>
    protected abstract double PushTime { get; }

    private CellSearch Search => new(Columns, Rows, (column, row) => tiles[column, row] != null);

    /// <summary>Gives the grid its size and forgets all tiles, without touching their nodes.</summary>
    public void Init(int numOfColumns, int numOfRows) => tiles = new TileView?[numOfColumns, numOfRows];

    public void ClearTiles() => Array.Clear(tiles);

    public bool IsPositionValid(TileCell cell) => cell.Column >= 0 && cell.Column < Columns && cell.Row >= 0 && cell.Row < Rows;

    /// <summary>Null for an empty cell, and for one outside the grid.</summary>
    public TileView? GetTileView(TileCell cell) => IsPositionValid(cell) ? tiles[cell.Column, cell.Row] : null;

    public bool IsOccupied(TileCell cell) => GetTileView(cell) != null;

    /// <summary>The tiles in the order of their cells.</summary>
    public List<TileView> GetTileViewsList() => [.. Cells.Select(GetTileView).OfType<TileView>()];

    public CardsList GetCardsInHolder() => new(GetTileViewsList().Select(tile => tile.CardModel).OfType<Card>());

    /// <summary>One entry for each cell, null for an empty one.</summary>
    public List<Card?> GetLayout() => [.. Cells.Select(cell => GetTileView(cell)?.CardModel)];

    /// <summary>The tiles that the meld detection has marked, meld by meld.</summary>
    public List<List<GamePieceView>> GetMeldsInHolder() =>
        [.. GetTileViewsList().Where(tile => tile.CardModel?.PartOfMeld != null).GroupBy(tile => tile.CardModel!.PartOfMeld).Select(meld => meld.ToList<GamePieceView>())];

    /// <summary>Every run of neighbouring tiles, in the order of the cells.</summary>
    public List<List<TileView>> GetGroups() =>
    [
        .. from cell in Cells
           where IsOccupied(cell) && !IsOccupied(cell.Beside(-1))
           select Enumerable.Range(0, GetTileGroup(cell).count).Select(i => GetTileView(cell.Beside(i))!).ToList(),
    ];

    /// <summary>The run of tiles around a cell; the cell itself counts, empty or not.</summary>
    public (int start, int count) GetTileGroup(TileCell origin) => Search.GroupAround(origin.Column, origin.Row);

    public TileCell GetCoordsOfTileView(TileView tileView)
    {
        if (GetTileView(tileView.GetOrigin()) == tileView)
            return tileView.GetOrigin();
        LoggerController.Error("Can't find tile");
        return TileCell.None;
    }

    public int GetIndexOfTileView(TileView tileView) => CellToIndex(GetCoordsOfTileView(tileView), clamp: false);

    /// <summary>Whether so many tiles fit in a row from this cell on, and touch no others.</summary>
    public bool HasRoomFor(TileCell first, int amount) =>
        IsPositionValid(first) && IsPositionValid(first.Beside(amount - 1)) && Search.IsFree(first.Column, first.Row, amount);

    /// <summary>The first place for so many tiles that touches no others; null if there is none.</summary>
    public TileCell? GetFirstFreeSpace(int amount) => Report(Search.FirstFreeSpace(amount), amount);

    /// <summary>The first such place after a cell, then before it.</summary>
    public TileCell? GetFreeSpaceNearLocation(TileCell dropPosition, int amount) => Report(Search.FreeSpaceNear(dropPosition.Column, dropPosition.Row, amount), amount);

    /// <summary>Searches the columns from the right, each from the top. <see cref="TileCell.None"/> if the grid is full.</summary>
    public TileCell GetFirstFreeCell() => FirstFree(Cells.OrderByDescending(cell => cell.Column).ThenByDescending(cell => cell.Row));

    /// <summary>Searches the rows from the top, each from the left. -1 if the grid is full.</summary>
    public int GetFirstFreeCellIndexTopLeft() => CellToIndex(FirstFree(Cells.OrderByDescending(cell => cell.Row)), clamp: false);

    /// <summary>Enters the tile in a cell, and takes it out of the one that it had. It does not move on screen.</summary>
    /// <param name="allowInOccupiedCell">Another tile in the cell loses it.</param>
    public void InsertTile(TileView tile, TileCell target, bool allowInOccupiedCell = false)
    {
        if (!IsPositionValid(target))
        {
            AskForFreshGame($"insert tile failed: {tile.CardModel} with origin {tile.GetOrigin()} at {target}");
            return;
        }
        var occupant = GetTileView(target);
        if (occupant == tile)
        {
            LoggerController.Warning($"tried to insert tile {tile.CardModel} at {target} but it's already there");
            return;
        }
        if (occupant != null && !allowInOccupiedCell)
        {
            LoggerController.Error($"tried to insert tile {tile.CardModel} at {target} but this cell is occupied by {occupant.CardModel}");
            return;
        }
        tile.SelfDisplace(andRemoveHolder: false);
        tiles[target.Column, target.Row] = tile;
        tile.GetTileInput().EnterCell(this, target);
    }

    /// <summary>Empties a cell that must hold a tile, and returns that tile.</summary>
    public TileView? DisplaceTile(TileCell cellPos)
    {
        var tile = GetTileView(cellPos);
        if (tile == null)
            AskForFreshGame("illegal displace at " + cellPos);
        else
            tiles[cellPos.Column, cellPos.Row] = null;
        return tile;
    }

    /// <summary>Empties the tile's cell, if it has one here.</summary>
    public void DisplaceTile(TileView tile)
    {
        if (GetTileView(tile.GetOrigin()) == tile)
            DisplaceTile(tile.GetOrigin());
    }

    /// <summary>Empties a cell by moving its tile one cell on, and with it every tile in its way. Past a row's end the push goes on in the next row.</summary>
    public void PushRight(TileCell target) => Push(target, step: 1);

    /// <inheritdoc cref="PushRight"/>
    public void PushLeft(TileCell target) => Push(target, step: -1);

    /// <summary>
    /// Empties a cell for a tile that is dropped on another one. It takes that one's place, or comes to lie between two if it is dropped where they
    /// meet. The row moves on for that, and the end of a full row leaves it.
    /// </summary>
    /// <param name="home">The empty cell from which the tile comes; <see cref="TileCell.None"/> for one that is new in the grid.</param>
    /// <returns>The empty cell.</returns>
    public TileCell MakeRoom(Vector2 dropPosition, bool prefersRight, TileCell home)
    {
        var occupied = NearestCell(dropPosition, out var fromLeft);
        // Either a tile gives way to the right, and its cell becomes empty, or one to the left does.
        var right = fromLeft > 1 - Seam ? occupied.Beside(1) : occupied;
        var left = fromLeft < Seam ? occupied.Beside(-1) : occupied;
        // In its own row the others move on towards the gap that it has left. In another row it lies between the same two, whichever side has room.
        if (home.Row == occupied.Row)
            prefersRight = home.Column > occupied.Column;
        else if (prefersRight)
            left = right.Beside(-1);
        // Two neighbours change places, wherever one is dropped on the other.
        if (right == home || left == home)
            right = left = occupied;
        var (canPushRight, canPushLeft) = (HasRoom(right, 1), HasRoom(left, -1));
        if (!canPushRight && !canPushLeft)
        {
            canPushRight = IsPositionValid(right);
            MoveTile(occupied with { Column = canPushRight ? Columns - 1 : 0 }, home == TileCell.None ? GetFirstFreeCell() : home, PushTime);
        }
        var isToRight = canPushRight && (prefersRight || !canPushLeft);
        var cell = isToRight ? right : left;
        Push(cell, isToRight ? 1 : -1);
        return cell;

        bool HasRoom(TileCell cell, int step) =>
            IsPositionValid(cell) && Search.PushChain(cell.Column, cell.Row, step)?.TrueForAll(each => each.row == cell.Row) == true;
    }

    /// <summary>
    /// Empties so many cells side by side, as near to the given place as it can be without tearing a meld apart. The tiles of that row give way, and keep
    /// their order.
    /// </summary>
    /// <param name="home">The cell from which the first of the new tiles comes. In its own row the others move on towards the gap that it has left.</param>
    /// <returns>The first of the cells; null if the row is too full.</returns>
    public TileCell? MakeRoom(TileCell first, int amount, TileCell home)
    {
        first = first with { Column = Math.Clamp(first.Column, 0, Columns - amount) };
        var occupied = Enumerable.Range(0, Columns).Where(column => IsOccupied(first with { Column = column })).ToList();
        var free = Columns - occupied.Count - amount;
        if (free < 0)
            return null;
        // What lies on so many of the wanted cells goes to the left: half of it if the tiles come from elsewhere, else all or nothing, towards their gap.
        var columnsToLeft = home.Row != first.Row || home == first ? amount / 2 : home.Column < first.Column ? amount : 0;
        var wanted = occupied.Count(column => column < first.Column + columnsToLeft);
        // However many tiles stay on the left of the new ones, the free cells can lie on either side, so each number allows a range of places.
        var (before, start) = Enumerable.Range(0, occupied.Count + 1).Where(count => !TearsMeld(count))
            .Select(count => (Count: count, Start: Math.Clamp(first.Column, count, count + free)))
            .MinBy(place => (Math.Abs(place.Start - first.Column), Math.Abs(place.Count - wanted)));
        for (var i = 0; i < before; i++)
            GiveWay(occupied[i], Math.Min(occupied[i], start - before + i));
        for (var i = occupied.Count - 1; i >= before; i--)
            GiveWay(occupied[i], Math.Max(occupied[i], start + amount + i - before));
        return first with { Column = start };

        bool TearsMeld(int count) => count > 0 && count < occupied.Count && MeldAt(occupied[count]) is { } meld && meld == MeldAt(occupied[count - 1]);

        string? MeldAt(int column) => GetTileView(first with { Column = column })?.CardModel?.PartOfMeld;

        void GiveWay(int from, int to)
        {
            if (from != to)
                MoveTile(first with { Column = from }, first with { Column = to }, PushTime);
        }
    }

    /// <summary>Moves so many tiles, from a cell to the right, to a free place.</summary>
    public void MoveEntireGroupInHolder(TileCell groupOrigin, TileCell newLocation, int amount)
    {
        for (var i = amount - 1; i >= 0; i--)
            MoveTile(groupOrigin.Beside(i), newLocation.Beside(i), GroupMoveTime);
    }

    /// <summary>Lays groups that have left the grid, or will leave it by this, at the given cells.</summary>
    protected void LayGroups(IEnumerable<(IReadOnlyList<TileView> Tiles, TileCell First)> groups)
    {
        ClearTiles();
        foreach (var (group, first) in groups)
        {
            foreach (var (i, tile) in group.Index())
            {
                InsertTile(tile, first.Beside(i));
                tile.Move(GroupMoveTime);
            }
        }
    }

    private static TileCell? Report((int column, int row) place, int amount)
    {
        if (place == CellSearch.Nowhere)
        {
            LoggerController.Warning($"no free space found for amount of {amount}");
            return null;
        }
        LoggerController.Write($"free space found at location {place.column},{place.row}");
        return new(place.column, place.row);
    }

    /// <summary>A grid that is out of step with its tiles is never patched: the table is rebuilt from the server's copy.</summary>
    private static void AskForFreshGame(string error)
    {
        LoggerController.Error(error);
        GameController.Instance.SendReconnectToGameCommand(RummyModelManager.Instance.LastGameID);
    }

    private TileCell FirstFree(IEnumerable<TileCell> cells) => cells.FirstOrDefault(cell => !IsOccupied(cell), TileCell.None);

    private void Push(TileCell target, int step)
    {
        var chain = Search.PushChain(target.Column, target.Row, step) ?? throw new InvalidOperationException($"The tile at {target} can't be pushed: {this} is full.");
        for (var i = chain.Count - 1; i > 0; i--)
            MoveTile(new(chain[i - 1].column, chain[i - 1].row), new(chain[i].column, chain[i].row), PushTime);
    }

    private void MoveTile(TileCell from, TileCell to, double seconds)
    {
        if (DisplaceTile(from) is not { } tile)
            return;
        InsertTile(tile, to);
        tile.Move(seconds);
    }
}
