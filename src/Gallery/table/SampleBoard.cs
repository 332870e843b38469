using rummy.views;

namespace Gallery.table;

/// <summary>Fills a rack or a board from a drawing of its rows, and draws it again.</summary>
public static class SampleBoard
{
    public const char Empty = '.';

    extension(TileViewsHolder grid)
    {
        /// <param name="rows">From the bottom. Each word is a card's code, or a dot for an empty cell.</param>
        public void Fill(params string[] rows)
        {
            foreach (var (row, line) in rows.Index())
            {
                foreach (var (column, code) in line.Split(' ', StringSplitOptions.RemoveEmptyEntries).Index().Where(word => word.Item[0] != Empty))
                    grid.Put(grid.NewTile(code), new(column, row));
            }
        }

        /// <summary>A tile below the grid that has no cell yet.</summary>
        public TileView NewTile(string code)
        {
            var tile = grid.Host.Templates.Open("TilePiece", grid.Node).Get<TileView>()!;
            tile.SetCard(new(code), changeName: true, showFace: true);
            return tile;
        }

        public void Put(TileView tile, TileCell cell)
        {
            grid.InsertTile(tile, cell);
            tile.Move(0);
        }
    }
}
