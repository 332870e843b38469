namespace rummy.views;

/// <summary>A cell of the rack or the board. Column 0 is on the left, and row 0 at the bottom.</summary>
public readonly record struct TileCell(int Column, int Row)
{
    public static readonly TileCell None = new(-1, -1);

    /// <summary>The cell so many columns to the right; a negative number leads to the left.</summary>
    public TileCell Beside(int columns) => this with { Column = Column + columns };

    public override string ToString() => $"({Column}, {Row})";
}
