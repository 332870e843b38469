using cardGames.models;
using common;
using Engine;

namespace rummy.models;

/// <summary>A grid of cells that each hold a tile or none. Cells are numbered row by row.</summary>
public class TilesHolder
{
    private const int MaxMelds = 8;
    private static readonly (int, int) nowhere = (-1, -1);

    public TilesHolder(int numOfColumns, int numOfRows)
    {
        NumOfColumns = numOfColumns;
        NumOfRows = numOfRows;
        Slots = new Slot[numOfColumns, numOfRows];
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
    public (int startColumn, int length) GetTileGroup((int x, int y) origin)
    {
        int start = origin.x, end = origin.x + 1;
        while (start > 0 && Slots[start - 1, origin.y].IsOccupied)
            start--;
        while (end < NumOfColumns && Slots[end, origin.y].IsOccupied)
            end++;
        return (start, end - start);
    }

    /// <summary>The first place for so many tiles that touches no others.</summary>
    public (int column, int row) GetFreeSpace(int amount, out bool found)
    {
        var place = FirstFree(amount, Rows(0, NumOfRows));
        if (place == nowhere)
            EngineLog?.Error($"no free space found for amount of {amount}");
        return Report(place, out found);
    }

    /// <summary>The drop position itself, or the next row when the tiles would run past the row's end. Tiles there don't matter.</summary>
    public (int column, int row) GetFreeSpaceAtLocation((int x, int y) dropPosition, int amount, out bool found)
    {
        if (amount > NumOfColumns)
        {
            EngineLog?.Warning($"not enough free space in a row for {amount} tiles");
            return Report(nowhere, out found);
        }
        bool fits = dropPosition.x + amount <= NumOfColumns;
        return Report(fits ? dropPosition : (0, (dropPosition.y + 1) % NumOfRows), out found);
    }

    /// <summary>The first free place after the drop position, then before it.</summary>
    public (int column, int row) GetFreeSpaceNearLocation((int x, int y) dropPosition, int amount, out bool found)
    {
        var (x, y) = dropPosition;
        var after = Rows(y, NumOfRows).Select(row => (row.y, from: row.y <= y + 1 ? x : 0, row.to));
        var place = FirstFree(amount, after.Append((y, 0, x)).Concat(Rows(0, y)));
        if (place == nowhere)
            EngineLog?.Warning($"no free space found for amount of {amount}");
        return Report(place, out found);
    }

    /// <summary>Moves a tile one cell on, and with it every tile in its way, up to the first empty cell.</summary>
    private bool Push(int column, int row, int step)
    {
        if (Slots.Cast<Slot>().All(slot => slot.IsOccupied))
        {
            EngineLog?.Error($"The tile at {column},{row} can't be pushed: the grid is full.");
            return false;
        }
        var origin = Slots[column, row];
        for (var tile = origin.Tile; tile is not null;)
        {
            var slot = Next(ref column, ref row, step);
            (tile, slot.Tile) = (slot.Tile, tile);
        }
        origin.Tile = null;
        return true;
    }

    /// <summary>Past a row's end, the far cell of the next row comes first if it is empty.</summary>
    private Slot Next(ref int column, ref int row, int step)
    {
        column += step;
        if (column < 0 || column >= NumOfColumns)
        {
            row = (row + step + NumOfRows) % NumOfRows;
            var (near, far) = step > 0 ? (0, NumOfColumns - 1) : (NumOfColumns - 1, 0);
            column = Slots[far, row].IsEmpty ? far : near;
        }
        return Slots[column, row];
    }

    private IEnumerable<(int y, int from, int to)> Rows(int first, int end) =>
        Enumerable.Range(first, end - first).Select(y => (y, 0, NumOfColumns));

    private (int column, int row) FirstFree(int amount, IEnumerable<(int y, int from, int to)> rows)
    {
        foreach (var (y, from, to) in rows)
        {
            for (int x = from; x + amount <= to; x++)
            {
                if (IsFree(x, y, amount))
                    return (x, y);
            }
        }
        return nowhere;
    }

    private bool IsFree(int column, int row, int amount)
    {
        for (int x = Math.Max(column - 1, 0); x < Math.Min(column + amount + 1, NumOfColumns); x++)
        {
            if (Slots[x, row].IsOccupied)
                return false;
        }
        return true;
    }

    private (int, int) Report((int column, int row) place, out bool found)
    {
        found = place != nowhere;
        if (found)
            EngineLog?.Info($"free space found at location {place.column},{place.row}");
        return place;
    }
}
