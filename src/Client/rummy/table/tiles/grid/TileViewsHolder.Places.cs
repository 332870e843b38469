using System.Numerics;
using common;
using Engine;

namespace rummy.views;

// Cells, their indexes, and where they lie. The cells share the node's rectangle evenly.
public abstract partial class TileViewsHolder
{
    /// <summary>Distances on the tile table are measured in cell widths.</summary>
    public Vector2 CellSize => Node.Size / new Vector2(Columns, Rows);

    public TileCell IndexToCell(int cellIdx)
    {
        var cell = new TileCell(cellIdx % Columns, cellIdx / Columns);
        if (cell.Row >= Rows)
            LoggerController.Error($"cell index {cellIdx} targets row {cell.Row} which is outside active grid's rows {Rows}");
        return cell;
    }

    /// <returns>Without <paramref name="clamp"/>, -1 for a cell outside the grid.</returns>
    public int CellToIndex(TileCell cell, bool clamp)
    {
        if (clamp)
            cell = Clamp(cell);
        return IsPositionValid(cell) ? cell.Row * Columns + cell.Column : -1;
    }

    /// <summary>The index of the cell that is seen at a point of the canvas.</summary>
    public int WorldPositionToIndex(Vector2 canvasPoint, bool clamp) => CellToIndex(CellAt(canvasPoint), clamp);

    /// <summary>The cell that is seen at a point of the canvas; it may lie outside the grid.</summary>
    public TileCell CellAt(Vector2 canvasPoint)
    {
        var place = InCells(canvasPoint);
        return new((int)MathF.Floor(place.X), (int)MathF.Floor(place.Y));
    }

    /// <summary>The position of a child that lies in the middle of a cell, or of the nearest one inside the grid.</summary>
    /// <param name="xOffset">In cell widths, to the right.</param>
    public Vector2 TargetPosition(TileCell cell, float xOffset = 0)
    {
        cell = Clamp(cell);
        return new Vector2(cell.Column + .5f + xOffset, Rows - cell.Row - .5f) * CellSize - Node.Size / 2;
    }

    public Vector2 CanvasPointOf(TileCell cell) => Node.ToCanvas(TargetPosition(cell) + Node.Size / 2);

    /// <summary>The cell for a tile that is dropped at a point of the canvas, and the side to which a tile there gives way.</summary>
    public abstract TileCell TargetCell(Vector2 dropPosition, out bool pushRight);

    /// <summary>Makes the tile a child of a node in which <see cref="TargetPosition"/> holds. It keeps its place on screen.</summary>
    public virtual void Adopt(TileView tile)
    {
        if (tile.Node.Parent != Node)
            Node.Attach(tile.Node, keepPlace: true);
    }

    /// <summary>The nearest cell inside the grid, and how far the point lies from its left edge, in cell widths.</summary>
    protected TileCell NearestCell(Vector2 canvasPoint, out float fromLeft)
    {
        var cell = Clamp(CellAt(canvasPoint));
        fromLeft = InCells(canvasPoint).X - cell.Column;
        return cell;
    }

    private TileCell Clamp(TileCell cell) => new(Math.Clamp(cell.Column, 0, Columns - 1), Math.Clamp(cell.Row, 0, Rows - 1));

    /// <summary>Columns from the left edge and rows from the lower one.</summary>
    private Vector2 InCells(Vector2 canvasPoint)
    {
        var place = Node.FromCanvas(canvasPoint) / CellSize;
        return place with { Y = Rows - place.Y };
    }
}
