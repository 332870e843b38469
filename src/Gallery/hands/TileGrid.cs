using System.Numerics;
using cardGames.models;
using Engine;
using rummy.models;

namespace Gallery.hands;

/// <summary>Tiles in the cells of a rack or board. One that is put on another pushes it aside.</summary>
public sealed class TileGrid : CardHolder
{
    private TilesHolder grid = null!;

    /// <summary>The tiles without the one that is carried, and where that one would go.</summary>
    private Card?[]? before;

    private (int Column, int Row, bool PushRight)? aim;

    public int Columns { get; set; }

    public int Rows { get; set; }

    public Vector2 Cell { get; set; }

    /// <summary>Row by row.</summary>
    public override IReadOnlyList<HeldCard> Cards
    {
        get
        {
            Follow();
            return [.. Tiles.Where(tile => tile is not null).Select(tile => ViewOf(tile!)!)];
        }
    }

    /// <summary>The places in <see cref="Cards"/> of tiles that lie side by side.</summary>
    public IEnumerable<Range> Groups
    {
        get
        {
            Follow();
            var count = 0;
            for (var i = 0; i < Columns * Rows; i++)
            {
                if (grid.Slots[i % Columns, i / Columns].IsEmpty)
                    continue;
                var (start, length) = grid.GetTileGroup((i % Columns, i / Columns));
                yield return count..(count + length);
                count += length;
                i += start + length - i % Columns - 1;
            }
        }
    }

    public bool HasRoom => Tiles.Contains(null);

    private IEnumerable<Card?> Tiles => grid.Slots.Cast<Slot>().OrderBy(slot => slot.SlotIdx).Select(slot => slot.Tile);

    public override bool IsNear(Vector2 point)
    {
        var (x, y) = (Node.FromCanvas(point).X, Node.FromCanvas(point).Y);
        return x >= 0 && y >= 0 && x < Node.Width && y < Node.Height;
    }

    public override bool LetIn(HeldCard card, Vector2 point)
    {
        card.ComeTo(Node);
        if (before == null)
        {
            before = [.. Tiles.Select(tile => ReferenceEquals(tile, card.Card) ? null : tile)];
            aim = null;
        }
        var place = Node.FromCanvas(point) / Cell;
        var (column, row, pushRight) = ((int)place.X, (int)place.Y, place.X % 1 < .5f);
        if (aim == (column, row, pushRight))
            return false;
        aim = (column, row, pushRight);
        grid.SetTiles(before);
        grid.PlaceTile(card.Card, column, row, pushRight);
        Arrange(.15);
        return true;
    }

    /// <summary>The tile that was carried here goes elsewhere: what it pushed aside comes back.</summary>
    public void PutBack()
    {
        if (before == null)
            return;
        grid.SetTiles(before);
        before = null;
        Arrange(.15);
    }

    /// <summary>The tile that was carried here stays.</summary>
    public void Keep() => before = null;

    /// <summary>Fills the cells row by row.</summary>
    public override void Sort(IEnumerable<Card> order)
    {
        var tiles = Cards.ToList();
        grid.SetTiles([.. order.Select(card => Take(tiles, card).Card), .. Enumerable.Repeat<Card?>(null, Columns * Rows - tiles.Count)]);
    }

    /// <summary>Lays groups of its tiles apart, as far as there is room.</summary>
    public void LayOut(IEnumerable<IReadOnlyList<Card>> groups)
    {
        var tiles = Cards.ToList();
        grid.ClearModel();
        foreach (var group in groups)
            Add([.. group.Select(card => Take(tiles, card))]);
    }

    public void Clear()
    {
        foreach (var tile in Cards)
            tile.Node.DestroyNow();
        grid.ClearModel();
    }

    /// <summary>Takes in tiles that belong together, if there is a place for them apart from the others.</summary>
    public void Add(IReadOnlyList<HeldCard> tiles)
    {
        var (column, row) = grid.GetFreeSpace(tiles.Count, out var found);
        if (!found)
            return;
        foreach (var tile in tiles)
        {
            tile.ComeTo(Node);
            grid.PlaceTile(tile.Card, column++, row, pushRight: true);
        }
    }

    public override void Arrange(double seconds, double apart = 0)
    {
        var delay = 0.0;
        foreach (var tile in Cards.Where(tile => !tile.IsCarried))
            tile.GoTo(PlaceOf(tile), 0, seconds, delay += apart);
    }

    public override (Vector2 Place, float Turn, float Length) LineOver(int first, int last)
    {
        var cards = Cards;
        var (from, to) = (PlaceOf(cards[first]), PlaceOf(cards[last]));
        return ((from + to) / 2 - new Vector2(0, Cell.X * .66f), 0, to.X - from.X + Cell.X - 30);
    }

    protected override void OnCreated()
    {
        grid = Rows == Rack.ROW_NUM ? new Rack(Columns) : new Board(Columns, Rows);
        Node.Size = Cell * new Vector2(Columns, Rows);
    }

    private static HeldCard Take(List<HeldCard> tiles, Card card)
    {
        var tile = tiles.Find(tile => tile.Card == card)!;
        tiles.Remove(tile);
        return tile;
    }

    private HeldCard? ViewOf(Card tile) => Node.Children.Select(child => child.Get<HeldCard>()).FirstOrDefault(view => ReferenceEquals(view?.Card, tile));

    private Vector2 PlaceOf(HeldCard tile)
    {
        var slot = grid.Slots.Cast<Slot>().First(slot => ReferenceEquals(slot.Tile, tile.Card));
        var (column, row) = grid.IndexToSlot(slot.SlotIdx);
        return (new Vector2(column, row) + new Vector2(.5f)) * Cell - Node.Size / 2;
    }

    /// <summary>Forgets tiles that went elsewhere and finds cells for those that came.</summary>
    private void Follow()
    {
        foreach (var slot in grid.Slots)
        {
            if (slot.Tile is { } tile && ViewOf(tile) == null)
                grid.DisplaceTile(slot);
        }
        foreach (var child in Node.Children)
        {
            if (child.Get<HeldCard>() is not { } view || Tiles.Any(tile => ReferenceEquals(tile, view.Card)))
                continue;
            var (column, row) = grid.GetFreeSpaceNearLocation((0, Rows - 1), 1, out var found);
            if (!found)
                (column, row) = grid.IndexToSlot(grid.Slots.Cast<Slot>().Where(slot => slot.IsEmpty).Max(slot => slot.SlotIdx));
            grid.PlaceTile(view.Card, column, row, pushRight: true);
        }
    }
}
