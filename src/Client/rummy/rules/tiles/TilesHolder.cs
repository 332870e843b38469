using cardGames.models;
using common;
using Engine;

namespace rummy.models;

/// <summary>A grid of cells that each hold a tile or none. Cells are numbered row by row.</summary>
public class TilesHolder
{
    private const int MaxMelds = 8;

    private readonly CellSearch search;

    public TilesHolder(int numOfColumns, int numOfRows)
    {
        NumOfColumns = numOfColumns;
        NumOfRows = numOfRows;
        Slots = new Slot[numOfColumns, numOfRows];
        search = new(numOfColumns, numOfRows, (column, row) => Slots[column, row].IsOccupied);
        ClearModel();
    }

    /// <summary>Copies a grid that is no wider and no higher.</summary>
    public TilesHolder(int numOfColumns, int numOfRows, TilesHolder source) : this(numOfColumns, numOfRows)
    {
        foreach (var slot in source.Slots)
            Slots[slot.SlotIdx % source.NumOfColumns, slot.SlotIdx / source.NumOfColumns].Tile = slot.Tile;
        source.melds.CopyTo(melds, 0);
    }

    /// <summary>Without positions the tiles fill the grid row by row.</summary>
    public TilesHolder(int numOfColumns, int numOfRows, IReadOnlyList<Card> tiles, IReadOnlyList<(int x, int y)>? positions = null)
        : this(numOfColumns, numOfRows)
    {
        for (int i = 0; i < tiles.Count; i++)
        {
            var (column, row) = positions?[i] ?? IndexToSlot(i);
            if (column < numOfColumns && row < numOfRows)
                Slots[column, row].Tile = tiles[i];
        }
    }

    public int NumOfColumns { get; }

    public int NumOfRows { get; }

    /// <summary>By column, then row.</summary>
    public Slot[,] Slots { get; }

    public Meld?[] melds { get; } = new Meld?[MaxMelds];

    /// <summary>The searches for room write to the console alone, not to the log that is uploaded.</summary>
    private static Log? EngineLog => Host.CurrentIfAny?.Log;

    private int Cells => NumOfColumns * NumOfRows;

    public (int column, int row) IndexToSlot(int index)
    {
        if (index < 0 || index >= Cells)
            LoggerController.Error($"index {index} is out of bounds");
        return (index % NumOfColumns, index / NumOfColumns);
    }

    public void ClearModel()
    {
        for (int i = 0; i < Cells; i++)
            Slots[i % NumOfColumns, i / NumOfColumns] = new Slot(null, i);
    }

    /// <summary>One entry for each cell, null for an empty one.</summary>
    public void SetTiles(IReadOnlyList<Card?> tiles)
    {
        foreach (var slot in Slots)
            slot.Tile = tiles[slot.SlotIdx];
    }

    /// <summary>Pushes a tile in the way along the row and on to the next one. Returns whether it did; a full grid stays as it is.</summary>
    public bool PlaceTile(Card tile, int column, int row, bool pushRight)
    {
        bool inTheWay = Slots[column, row].IsOccupied;
        if (inTheWay && !Push(column, row, pushRight ? 1 : -1))
            return false;
        Slots[column, row].Tile = tile;
        return inTheWay;
    }

    public void PushRight(int column, int row) => Push(column, row, 1);

    public void PushLeft(int column, int row) => Push(column, row, -1);

    public void DisplaceTile(Slot slot) => DisplaceTile(slot.SlotIdx);

    public void DisplaceTile(int slotIdx)
    {
        var (column, row) = IndexToSlot(slotIdx);
        DisplaceTile(column, row);
    }

    public void DisplaceTile(int column, int row) => Slots[column, row].Tile = null;

    /// <summary>The tiles in a row around a cell; the cell itself counts, empty or not.</summary>
    public (int startColumn, int length) GetTileGroup((int x, int y) origin) => search.GroupAround(origin.x, origin.y);

    /// <summary>The first place for so many tiles that touches no others.</summary>
    public (int column, int row) GetFreeSpace(int amount, out bool found)
    {
        var place = search.FirstFreeSpace(amount);
        if (place == CellSearch.Nowhere)
            EngineLog?.Error($"no free space found for amount of {amount}");
        return Report(place, out found);
    }

    /// <summary>The drop position itself, or the next row when the tiles would run past the row's end. Tiles there don't matter.</summary>
    public (int column, int row) GetFreeSpaceAtLocation((int x, int y) dropPosition, int amount, out bool found)
    {
        if (amount > NumOfColumns)
        {
            EngineLog?.Warning($"not enough free space in a row for {amount} tiles");
            return Report(CellSearch.Nowhere, out found);
        }
        bool fits = dropPosition.x + amount <= NumOfColumns;
        return Report(fits ? dropPosition : (0, (dropPosition.y + 1) % NumOfRows), out found);
    }

    /// <summary>The first free place after the drop position, then before it.</summary>
    public (int column, int row) GetFreeSpaceNearLocation((int x, int y) dropPosition, int amount, out bool found)
    {
        var place = search.FreeSpaceNear(dropPosition.x, dropPosition.y, amount);
        if (place == CellSearch.Nowhere)
            EngineLog?.Warning($"no free space found for amount of {amount}");
        return Report(place, out found);
    }

    /// <summary>Moves a tile one cell on, and with it every tile in its way, up to the first empty cell.</summary>
    private bool Push(int column, int row, int step)
    {
        if (search.PushChain(column, row, step) is not { } chain)
        {
            EngineLog?.Error($"The tile at {column},{row} can't be pushed: the grid is full.");
            return false;
        }
        Card? carried = null;
        foreach (var slot in chain.Select(cell => Slots[cell.column, cell.row]))
            (carried, slot.Tile) = (slot.Tile, carried);
        return true;
    }

    private static (int, int) Report((int column, int row) place, out bool found)
    {
        found = place != CellSearch.Nowhere;
        if (found)
            EngineLog?.Info($"free space found at location {place.column},{place.row}");
        return place;
    }
}
