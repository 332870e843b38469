using System.Numerics;
using common;
using Engine;

namespace rummy.views;

/// <summary>The board of both players' melds. It keeps an empty cell between two melds, and makes room when one grows.</summary>
public sealed class BoardView : TileViewsHolder
{
    public const int MAX_MELD_SIZE = 14;
    public const int DEFAULT_NUM_OF_ROWS = 3;

    /// <summary>How far a half slot lies from the middle of its tile, in cell widths.</summary>
    public const float HalfSlotOffset = .3f;

    private const int Left = -1;
    private const int Right = 1;

    /// <summary>What <see cref="ShiftMelds"/> has done.</summary>
    public enum Shift
    {
        /// <summary>The cell that was asked for is free.</summary>
        MadeRoom,

        /// <summary>The meld itself has moved away from that cell, so its new end is one cell nearer.</summary>
        MovedMeld,

        /// <summary>A neighbour has found no other place.</summary>
        NoRoom,
    }

    public Template halfAdd = null!;
    public Template cellAdd = null!;

    private readonly List<AddIndicator> addIndicators = [];

    public BoardView() => Init(MAX_MELD_SIZE, DEFAULT_NUM_OF_ROWS);

    protected override double PushTime => .05;

    public override TileCell TargetCell(Vector2 dropPosition, out bool pushRight)
    {
        var cell = NearestCell(dropPosition, out var fromLeft);
        pushRight = cell.Column < Columns - 1;
        var isBetweenTiles = cell.Column > 0 && fromLeft >= PUSH_SELF_RIGHT && IsOccupied(cell) && IsOccupied(cell.Beside(Right));
        return isBetweenTiles ? cell.Beside(Right) : cell;
    }

    /// <summary>A meld's view covers the board exactly, so its tiles stay with it.</summary>
    public override void Adopt(TileView tile)
    {
        if (tile.Node.Parent is not { } parent || !parent.IsWithin(Node) || parent.Get<TileView>() != null)
            base.Adopt(tile);
    }

    /// <summary>Makes room for one more tile of a meld.</summary>
    /// <param name="originPosition">The cell for the tile. If it is the meld's own end, the meld is pushed out of it.</param>
    /// <param name="right">The side on which the meld needs the room.</param>
    public Shift ShiftMelds(TileCell originPosition, bool right)
    {
        var side = right ? Right : Left;
        var meld = GroupAt(IsOccupied(originPosition) ? originPosition : originPosition.Beside(-side));
        if (NeighborOf(meld, side) is { } neighbor)
        {
            var isPackedAgainstEdge = IsOccupied(EdgeCell(side, originPosition.Row)) && !IsOccupied(EdgeCell(-side, originPosition.Row));
            if (isPackedAgainstEdge)
            {
                if (NeighborOf(meld, -side) is { } behind)
                    Push(behind, -side);
                Push(meld, -side);
                return Shift.MovedMeld;
            }
            if (NeighborOf(neighbor, side) is { } next && !GiveWay(next, side))
                return Shift.NoRoom;
            if (!GiveWay(neighbor, side))
                return Shift.NoRoom;
        }
        if (IsOccupied(originPosition))
            Push(meld, side);
        return Shift.MadeRoom;
    }

    /// <summary>Lays the melds anew, the longest first, so that the gaps between them come together. Melds of up to 25 tiles in all always fit.</summary>
    /// <param name="melds">All melds, also with tiles that have no cell yet.</param>
    public void LayAnew(IEnumerable<IReadOnlyList<TileView>> melds)
    {
        var nextColumns = new int[Rows];
        List<(IReadOnlyList<TileView>, TileCell)> places = [];
        foreach (var meld in melds.OrderByDescending(meld => meld.Count))
        {
            var row = Array.FindIndex(nextColumns, column => column + meld.Count <= Columns);
            if (row < 0)
            {
                LoggerController.Instance.SendLogToCrashReporter("NoFreeSpace", "somehow could not find enough free space on board to relocate meld", "can't move meld");
                throw new InvalidOperationException("somehow there's not enough space on the board for the meld");
            }
            places.Add((meld, new(nextColumns[row], row)));
            nextColumns[row] += meld.Count + 1;
        }
        LayGroups(places);
    }

    /// <summary>Marks the right end of every meld.</summary>
    public void ShowAddOptions()
    {
        HideAddOptions();
        foreach (var last in GetGroups().Select(group => group[^1].GetOrigin()))
        {
            var isAtEdge = last.Column == Columns - 1;
            var indicator = (isAtEdge ? halfAdd : cellAdd).Open<AddIndicator>(Node);
            indicator.SetPosition(isAtEdge ? last : last.Beside(Right));
            indicator.Node.Position = TargetPosition(indicator.Position, isAtEdge ? HalfSlotOffset : 0);
            if (isAtEdge)
                indicator.FlipX();
            addIndicators.Add(indicator);
        }
    }

    public void HideAddOptions()
    {
        addIndicators.ForEach(indicator => indicator.FadeAndDestroy());
        addIndicators.Clear();
    }

    private TileCell EdgeCell(int side, int row) => new(side == Right ? Columns - 1 : 0, row);

    private Span GroupAt(TileCell cell)
    {
        var (start, count) = GetTileGroup(cell);
        return new(cell with { Column = start }, count);
    }

    /// <summary>The meld that lies exactly one empty cell away.</summary>
    private Span? NeighborOf(Span meld, int side) => meld.End(side).Beside(2 * side) is var cell && IsOccupied(cell) ? GroupAt(cell) : null;

    private void Push(Span meld, int side)
    {
        if (side == Right)
            PushRight(meld.End(Left));
        else
            PushLeft(meld.End(Right));
    }

    /// <summary>Moves a meld one cell on, or elsewhere if it lies at the edge. Returns false if there is no place for it.</summary>
    private bool GiveWay(Span meld, int side)
    {
        if (meld.End(side) != EdgeCell(side, meld.First.Row))
            Push(meld, side);
        else if (GetFreeSpaceNearLocation(meld.First, meld.Count) is { } free)
            MoveEntireGroupInHolder(meld.First, free, meld.Count);
        else
            return false;
        return true;
    }

    /// <summary>The cells of one meld.</summary>
    private readonly record struct Span(TileCell First, int Count)
    {
        public TileCell End(int side) => side == Left ? First : First.Beside(Count - 1);
    }
}
