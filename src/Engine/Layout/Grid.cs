/*
 * Gives all items one cell size, derives the column count from the width, and fills the rows in
 * the items' order. Measuring and arranging both go through CellFor and ColumnsIn, so equal widths
 * give equal columns. Each pass works both out anew, and the setters only queue a layout.
 */
using System.Numerics;

namespace Engine;

/// <summary>Items in equal cells, row after row.</summary>
public sealed class Grid : ItemContainer
{
    private int columns;
    private Vector2 gap, cell;

    /// <summary>0 makes as many as fit.</summary>
    public int Columns { get => columns; set { columns = Math.Max(0, value); Rearrange(); } }

    /// <summary>Between columns and between rows; below 0 the cells overlap.</summary>
    public Vector2 Gap { get => gap; set { gap = value; Rearrange(); } }

    /// <summary>The cells' size; a side of 0 follows the largest item.</summary>
    public Vector2 Cell { get => cell; set { cell = value; Rearrange(); } }

    private protected override Vector2 MeasureItems(float width)
    {
        var items = Items;
        var size = CellFor(items);
        var count = ColumnsIn(width, size, items.Count);
        // Rounds up, so 7 items in 3 columns need 3 rows; count is at least 1, even without items.
        var rows = (items.Count + count - 1) / count;
        return rows == 0 ? Vector2.Zero : new Vector2(count, rows) * (size + gap) - gap;
    }

    private protected override void ArrangeItems(Vector2 corner, Vector2 room)
    {
        var items = Items;
        var size = CellFor(items);
        var count = ColumnsIn(room.X, size, items.Count);
        for (var i = 0; i < items.Count; i++)
        {
            var column = Host.RightToLeft ? count - 1 - i % count : i % count;
            var at = new Vector2(column, i / count) * (size + gap);
            var own = Align == Align.Stretch ? size : Vector2.Min(WishOf(items[i], size.X), size);
            items[i].Arrange(corner + at + new Vector2(Offset(Align, size.X, own.X), Offset(Align, size.Y, own.Y)), own);
        }
    }

    private Vector2 CellFor(List<Node> items)
    {
        var size = cell;
        if (cell.X > 0 && cell.Y > 0)
            return size;
        foreach (var item in items)
        {
            // Measured at open width, because the column width is still being sought here.
            var wish = WishOf(item, float.PositiveInfinity);
            size = new(cell.X > 0 ? cell.X : Math.Max(size.X, wish.X), cell.Y > 0 ? cell.Y : Math.Max(size.Y, wish.Y));
        }
        return size;
    }

    private int ColumnsIn(float width, Vector2 size, int items)
    {
        if (columns > 0)
            return columns;
        var step = size.X + gap.X;
        // With open width, or cells that don't advance, all items share one row.
        if (!float.IsFinite(width) || step <= 0)
            return Math.Max(1, items);
        // The last column needs no gap after it, so one is added to the width: 320 with cells of
        // 100 and gaps of 10 gives 330.01 / 110, so 3 columns. The .01 absorbs float rounding.
        return Math.Max(1, (int)((width + gap.X + .01f) / step));
    }
}
