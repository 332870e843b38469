using System.Numerics;
using Engine;
using Gallery.table;
using LocalServer;
using rummy.views;

namespace Client.Tests;

/// <summary>The rack and the board without a table. A drawing names the rows from the bottom, with a letter for each tile.</summary>
public sealed class TileGridTests : IDisposable
{
    private readonly TestWorld world = new();
    private readonly BoardView board;
    private readonly RackHolderView rack;

    public TileGridTests()
    {
        var host = world.Join(SamplePlayer.Device, "tessora").Host;
        board = new Node(host.Root, "Board", node => node.Size = new(1456, 450)).Add<BoardView>();
        rack = new Node(host.Root, "Rack", node => node.Size = new(1040, 316)).Add<RackHolderView>();
    }

    public void Dispose() => world.Dispose();

    [Fact]
    public void ATileIsDroppedBetweenTwoOthersOfTheRack()
    {
        // An "o" is the gap that the tile has left.
        (string Before, float X, string After)[] cases =
        [
            ("..a.......|..........", 2.5f, "..Xa......|.........."),
            ("..a.......|..........", 2.7f, ".aX.......|.........."),
            ("a.........|..........", .9f, "aX........|.........."),
            ("..abc.....|..........", 2.1f, "..Xabc....|.........."),
            ("..abc.....|..........", 3.1f, "..aXbc....|.........."),
            ("..abc.....|..........", 3.7f, "..aXbc....|.........."),
            ("..abc.....|..........", 3.9f, "..abXc....|.........."),
            ("..abc.....|..........", 4.9f, "..abcX....|.........."),
            (".......abc|..........", 8.6f, "......aXbc|.........."),
            (".......abc|..........", 9.1f, "......abXc|.........."),
            (".......abc|..........", 9.9f, "......abcX|.........."),
            ("..abco....|..........", 2.4f, "..Xabc....|.........."),
            ("..abco....|..........", 2.6f, "..Xabc....|.........."),
            ("..abco....|..........", 2.9f, "..aXbc....|.........."),
            ("..abco....|..........", 4.1f, "..abXc....|.........."),
            ("..abco....|..........", 4.9f, "..abXc....|.........."),
            (".oabc.....|..........", 3.4f, ".abXc.....|.........."),
            (".oab.c....|..........", 5.6f, "..abcX....|.........."),
            ("..abc.....|....o.....", 3.4f, "..aXbc....|.........."),
            // A full row moves on too. The tile that leaves it goes where the dropped one has come from.
            ("abcdefghij|k...o.....", -3f, "Xabcdefghi|k...j....."),
            ("abcdefghij|k.........", 3.1f, "abcXdefghi|k........j"),
            ("abcdefghij|k.........", 3.9f, "abcdXefghi|k........j"),
            ("abcdefghij|k.........", 9.9f, "bcdefghijX|k........a"),
        ];
        foreach (var (before, x, after) in cases)
        {
            Fill(rack, before.Replace('o', '.'));
            var home = before.Replace("|", "").IndexOf('o', StringComparison.Ordinal);
            var dropPoint = rack.Node.ToCanvas(new Vector2(x, 1.5f) * rack.CellSize);
            var cell = rack.TargetCell(dropPoint, out var pushRight);
            if (rack.IsOccupied(cell))
                cell = rack.MakeRoom(dropPoint, pushRight, home == -1 ? TileCell.None : rack.IndexToCell(home));
            rack.Put(Tile(rack, 'X'), cell);
            Assert.Equal((before, x, after), (before, x, DrawAtRest(rack)));
        }
    }

    [Fact]
    public void AMeldThatGrowsMovesItsNeighbours()
    {
        const string NoTiles = "..............";
        (string Before, int Column, bool Right, BoardView.Shift Shift, string After)[] cases =
        [
            ("aaa..bbb......", 3, true, BoardView.Shift.MadeRoom, $"aaa..bbb......|{NoTiles}"),
            ("aaa.bbb.ccc...", 3, true, BoardView.Shift.MadeRoom, $"aaa..bbb.ccc..|{NoTiles}"),
            ("aaa.bbb.......", 0, true, BoardView.Shift.MadeRoom, $".aaa.bbb......|{NoTiles}"),
            (".aaa.bbbbbbbbb", 4, true, BoardView.Shift.MovedMeld, $"aaa..bbbbbbbbb|{NoTiles}"),
            ("..aaa.bbb.cccc", 9, true, BoardView.Shift.MovedMeld, $".aaa.bbb..cccc|{NoTiles}"),
            ("aaa.bbb.cccccc", 7, true, BoardView.Shift.MadeRoom, "aaa.bbb.......|........cccccc"),
            ("aaa.bbb.cccccc", 3, true, BoardView.Shift.MadeRoom, "aaa..bbb......|........cccccc"),
            ("aaa.bbb.......", 3, false, BoardView.Shift.MovedMeld, $"aaa..bbb......|{NoTiles}"),
            ("...aaa.bbb.ccc", 13, false, BoardView.Shift.MadeRoom, $"..aaa.bbb.ccc.|{NoTiles}"),
            ("aaaaaa.bbb.ccc", 13, false, BoardView.Shift.MadeRoom, "......bbb.ccc.|aaaaaa........"),
        ];
        foreach (var (before, column, right, shift, after) in cases)
        {
            Fill(board, before);
            Assert.Equal((before, shift, $"{after}|{NoTiles}"), (before, board.ShiftMelds(new(column, 0), right), DrawAtRest(board)));
        }
    }

    [Fact]
    public void ABoardWithoutRoomForANeighbourIsLaidAnew()
    {
        Fill(board, "AAAA.BBBBBBBBB|..........CCCC|DDDDD.........");
        Assert.Equal(BoardView.Shift.NoRoom, board.ShiftMelds(new(4, 0), right: true));
        var melds = board.GetGroups();
        melds[0].Add(Tile(board, 'A'));
        board.LayAnew(melds);
        Assert.Equal("BBBBBBBBB.CCCC|AAAAA.DDDDD...|..............", DrawAtRest(board));
    }

    [Fact]
    public void ADestroyedTileLeavesItsCellAndANewMoveEndsTheOldOne()
    {
        Fill(rack, "abc");
        var tiles = rack.GetTileViewsList();
        tiles[1].Node.DestroyNow();
        rack.InsertTile(tiles[0], new(9, 1));
        var hasFirstMoveEnded = false;
        tiles[0].Move(.3).Then(() => hasFirstMoveEnded = true);
        world.Run(.1);
        rack.InsertTile(tiles[0], new(1, 0));
        tiles[0].Move(.05);
        Assert.Equal(".ac.......|..........", DrawAtRest(rack));
        Assert.True(hasFirstMoveEnded);
    }

    private static TileView Tile(TileViewsHolder grid, char letter)
    {
        var tile = grid.NewTile("5H");
        tile.Node.Name = $"{letter}";
        return tile;
    }

    private static void Fill(TileViewsHolder grid, string drawing)
    {
        grid.GetTileViewsList().ForEach(tile => tile.Node.DestroyNow());
        foreach (var (row, line) in drawing.Split('|').Index())
        {
            foreach (var (column, letter) in line.Index().Where(cell => cell.Item != SampleBoard.Empty))
                grid.Put(Tile(grid, letter), new(column, row));
        }
    }

    /// <summary>Also checks that cell, origin and place on screen agree for every tile.</summary>
    private string DrawAtRest(TileViewsHolder grid)
    {
        world.Run(.4);
        Assert.All(grid.Cells.Where(grid.IsOccupied), cell =>
            Assert.Equal((cell, grid.TargetPosition(cell)), (grid.GetTileView(cell)!.GetOrigin(), grid.GetTileView(cell)!.Node.Position)));
        return string.Join('|', grid.Cells.Chunk(grid.Columns).Select(row => string.Concat(row.Select(cell => grid.GetTileView(cell)?.Node.Name ?? "."))));
    }
}
