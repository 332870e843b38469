/*
 * Checks how a grid of tiles makes room for a tile put on a taken cell, and how a board finds free
 * cells that keep melds apart. Small grids of four columns and two rows are written as text, row
 * by row, with a dot for an empty cell; Grid reads that text and Text writes it. The host collects
 * the errors that refused requests report.
 */
using cardGames.models;
using Engine;
using rummy.models;

namespace Client.Tests.tables;

public sealed class TilesHolderTests : IDisposable
{
    private readonly HeadlessHost host = new();

    public void Dispose() => host.Dispose();

    [Theory]
    [InlineData("2C3C4C.....", 0, 0, true, "9S2C3C4C....", true)]
    [InlineData("2C3C4C.....", 3, 0, true, "2C3C4C9S....", false)]
    // Past the end of a row the next one goes on: at its far cell if that is empty, else at its near one.
    [InlineData("2C3C4C5C....", 3, 0, true, "2C3C4C9S...5C", true)]
    [InlineData("2C3C4C5C6C..7C", 3, 0, true, "2C3C4C9S5C6C.7C", true)]
    [InlineData("2C..3C4C5C6C7C", 3, 1, true, "7C2C.3C4C5C6C9S", true)]
    [InlineData(".2C3C4C5C6C7C8C", 0, 1, false, "5C2C3C4C9S6C7C8C", true)]
    public void Pushes_tiles_aside(string before, int column, int row, bool pushRight, string after, bool pushed)
    {
        // The rows form a ring. In the fifth case 7C is pushed out of the last row and goes on in
        // the first, whose far cell holds 3C, so it takes the near cell and moves 2C along.
        var grid = Grid(before);
        Assert.Equal(pushed, grid.PlaceTile(new Card("9S"), column, row, pushRight));
        Assert.Equal(after, Text(grid));
    }

    [Fact]
    public void A_full_grid_refuses_the_tile()
    {
        var grid = Grid("2C3C4C5C6C7C8C9C");
        Assert.False(grid.PlaceTile(new Card("9S"), 1, 1, pushRight: true));
        grid.PushLeft(0, 0);
        // Both attempts leave the grid as it was, and each reports one error.
        Assert.Equal(("2C3C4C5C6C7C8C9C", 2), (Text(grid), host.TakeErrors().Count));
    }

    [Fact]
    public void Finds_room_that_touches_no_other_tiles()
    {
        var board = new Board(13, 4);
        Assert.Equal((0, 0), board.GetFreeSpace(3, out _));
        for (int column = 0; column < 3; column++)
            board.PlaceTile(new Card("2C"), column, 0, true);
        // Columns 0 to 2 are taken and column 3 must stay empty as a gap.
        Assert.Equal((4, 0), board.GetFreeSpace(3, out _));
        Assert.Equal((0, 3), board.GetTileGroup((1, 0)));
        // An empty cell counts together with the tiles it touches, so this gives 4 where the
        // tile's own cell gave 3.
        Assert.Equal((0, 4), board.GetTileGroup((3, 0)));
        // Three tiles from column 12 would pass the end of the row, so the next row is used. From
        // the last row, below, the search goes back within that row.
        Assert.Equal((0, 2), board.GetFreeSpaceAtLocation((12, 1), 3, out _));
        Assert.Equal((10, 1), board.GetFreeSpaceNearLocation((10, 1), 3, out _));
        Assert.Equal((0, 3), board.GetFreeSpaceNearLocation((12, 3), 3, out _));
        // 27 = 2 * 13 + 1, so it is column 1 of row 2.
        Assert.Equal((1, 2), board.IndexToSlot(27));

        // No row of 13 cells can hold 14 tiles.
        Assert.Equal((-1, -1), board.GetFreeSpace(14, out bool found));
        Assert.False(found);
        Assert.Single(host.TakeErrors());
    }

    [Fact]
    public void Copies_onto_a_larger_grid()
    {
        var copy = new Board(14, 5, Fill(new Board(13, 4)));
        // The tile keeps its column and row, not its index: 3 * 13 + 12 = 51 would be column 9 in
        // rows of 14.
        Assert.Equal("2C", $"{copy.Slots[12, 3].Tile}");
        Assert.True(copy.Slots[13, 3].IsEmpty && copy.Slots[0, 4].IsEmpty);

        static Board Fill(Board board)
        {
            board.PlaceTile(new Card("2C"), 12, 3, true);
            return board;
        }
    }

    /// <summary>
    /// Each dot becomes two blanks, so that every cell is two characters wide, and a short text is
    /// filled up with empty cells to eight.
    /// </summary>
    private static TilesHolder Grid(string tiles)
    {
        var grid = new TilesHolder(4, 2);
        grid.SetTiles([.. tiles.Replace(".", "  ").PadRight(16).Chunk(2).Select(code => code[0] == ' ' ? null : new Card(new string(code)))]);
        return grid;
    }

    private static string Text(TilesHolder grid) =>
        string.Concat(Enumerable.Range(0, 8).Select(i => grid.Slots[i % 4, i / 4].Tile?.ToString() ?? "."));
}
