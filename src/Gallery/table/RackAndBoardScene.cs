/*
 * Fills a tile board and a rack from drawn rows and lets each step call one of their operations
 * directly. Build opens both grids from one inline template and keeps them for all steps, so a
 * step works on the tiles as the steps before it left them. The drawing and the placing of single
 * tiles come from SampleBoard.
 */
using rummy.views;

namespace Gallery.table;

/// <summary>The two grids of the tile table without a match: how tiles push each other, and how melds make room.</summary>
public sealed class RackAndBoardScene : SampleTableScene
{
    public override string Brand => "tessora";

    public override void Build(Stage stage)
    {
        stage.Open("TileBackdrop");
        var space = stage.OpenText(nameof(RackAndBoardScene), """
            <TileSpace>
              <TilePlane><BoardView size="1456 450" y="-97" cellAdd="CellAddIndicator" halfAdd="HalfAddIndicator"/></TilePlane>
              <TileRack y="340"/>
            </TileSpace>
            """);
        var board = space.GetBelow<BoardView>()!;
        var rack = space.GetBelow<RackHolderView>()!;
        board.Fill("5S *J 7S 8S . KS KH KD . . . 9C 0C JC", ". AS AH AC", "3H 4H 5H 6H . JS JD JC . 6D 7D 8D 9D 0D");
        rack.Fill("2S 6C 7C . KH . . 3D 8H QS", "9H 0H JH . 4S 4D 4C . QD");
        // Counted row by row, the first row holds three groups, so skipping three leaves 9H0HJH
        // and 4S4D4C, which get the meld numbers 0 and 1.
        foreach (var (meld, tiles) in rack.GetGroups().Skip(3).Take(2).Index())
            tiles.ForEach(tile => tile.Visual.ColorInMeld(meld, immediately: true));
        stage.Step("Add indicators", board.ShowAddOptions);
        stage.Step("A meld grows", () =>
        {
            board.HideAddOptions();
            // Looks for the meld that starts at column 0 of row 2, which is 3H4H5H6H. Its last
            // tile is in column 3, so the free cell beside it is column 4, right before JS.
            // Without such a meld, the result is null.
            var end = board.GetGroups().Find(meld => meld[0].GetOrigin() == new TileCell(0, 2))?[^1].GetOrigin().Beside(1);
            // The column check lets the meld grow only once: with 7H in place, the next free cell
            // is in column 5. The tile is put down only if the shift has made room.
            if (end?.Column == 4 && board.ShiftMelds(end.Value, right: true) == BoardView.Shift.MadeRoom)
                board.Put(board.NewTile("7H"), end.Value);
        });
        stage.Step("Lay all melds anew", () => board.LayAnew(board.GetGroups()));
        // As filled, the last group of row 0 is 3D8HQS, and the push starts at its first tile, in
        // column 7.
        stage.Step("Push past the row's end", () => rack.PushRight(rack.GetGroups().FindLast(group => group[0].GetOrigin().Row == 0)![0].GetOrigin()));
        stage.Step("Select a tile", () =>
        {
            var look = rack.GetTileViewsList()[0].Visual;
            _ = look.IsSelected ? look.DeselectTile(immediately: false) : look.SelectTile(immediately: false);
        });
    }
}
