namespace rummy.models;

/// <summary>The searches in a grid of tiles. The model's grid and the grids on screen share them.</summary>
/// <param name="isOccupied">By column and row; it is asked only for cells inside the grid.</param>
public sealed class CellSearch(int columns, int rows, Func<int, int, bool> isOccupied)
{
    public static readonly (int column, int row) Nowhere = (-1, -1);

    /// <summary>The tiles in a row around a cell; the cell itself counts, empty or not.</summary>
    public (int start, int count) GroupAround(int column, int row)
    {
        var start = column;
        var end = column + 1;
        while (start > 0 && isOccupied(start - 1, row))
            start--;
        while (end < columns && isOccupied(end, row))
            end++;
        return (start, end - start);
    }

    /// <summary>Whether so many cells of a row, which must lie inside the grid, and both their neighbours are empty.</summary>
    public bool IsFree(int column, int row, int amount)
    {
        for (var x = Math.Max(column - 1, 0); x < Math.Min(column + amount + 1, columns); x++)
        {
            if (isOccupied(x, row))
                return false;
        }
        return true;
    }

    /// <summary>The first place for so many tiles that touches no others, or <see cref="Nowhere"/>.</summary>
    public (int column, int row) FirstFreeSpace(int amount) => FirstFree(amount, WholeRows(0, rows));

    /// <summary>The first such place after a cell, then before it. In the next row, the part to the left of the cell is never searched.</summary>
    public (int column, int row) FreeSpaceNear(int x, int y, int amount)
    {
        var after = WholeRows(y, rows).Select(row => (row.y, from: row.y <= y + 1 ? x : 0, row.to));
        return FirstFree(amount, after.Append((y, 0, x)).Concat(WholeRows(0, y)));
    }

    /// <summary>The cells through which a push goes: the given one, the occupied ones in its way, and the empty one that ends it.</summary>
    /// <param name="step">1 to the right, -1 to the left.</param>
    /// <returns>Null if the grid is full.</returns>
    public List<(int column, int row)>? PushChain(int column, int row, int step)
    {
        List<(int column, int row)> chain = [(column, row)];
        while (isOccupied(chain[^1].column, chain[^1].row))
        {
            if (chain.Count == columns * rows)
                return null;
            chain.Add(Next(chain[^1], step));
        }
        return chain;
    }

    /// <summary>Past a row's end, the far cell of the next row comes first if it is empty.</summary>
    private (int column, int row) Next((int column, int row) cell, int step)
    {
        var column = cell.column + step;
        if (column >= 0 && column < columns)
            return (column, cell.row);
        var row = (cell.row + step + rows) % rows;
        var far = step > 0 ? columns - 1 : 0;
        return (isOccupied(far, row) ? columns - 1 - far : far, row);
    }

    private IEnumerable<(int y, int from, int to)> WholeRows(int first, int end) => Enumerable.Range(first, end - first).Select(y => (y, 0, columns));

    private (int column, int row) FirstFree(int amount, IEnumerable<(int y, int from, int to)> stretches)
    {
        foreach (var (y, from, to) in stretches)
        {
            for (var x = from; x + amount <= to; x++)
            {
                if (IsFree(x, y, amount))
                    return (x, y);
            }
        }
        return Nowhere;
    }
}
