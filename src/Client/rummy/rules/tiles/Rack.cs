/*
 * A tile grid fixed at two rows, for which callers choose only the row size.
 */
using cardGames.models;

namespace rummy.models;

/// <summary>A player's tiles, in two rows.</summary>
public class Rack : TilesHolder
{
    public const int ROW_NUM = 2;
    public const int MIN_ROW_SIZE = 8;
    public const int MAX_ROW_SIZE = 13;

    public Rack(int rowSize) : base(rowSize, ROW_NUM) { }

    /// <summary>
    /// Without positions, index 10 in rows of 8 lands in column 2 of row 1.
    /// </summary>
    public Rack(int rowSize, IReadOnlyList<Card> tiles, IReadOnlyList<(int x, int y)>? positions = null)
        : base(rowSize, ROW_NUM, tiles, positions) { }
}
