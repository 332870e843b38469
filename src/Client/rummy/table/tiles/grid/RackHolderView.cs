using System.Numerics;
using Engine;
using rummy.controllers;
using rummy.rules;

namespace rummy.views;

/// <summary>The player's rack. Its children are his tiles, also one that he carries over it and that has no cell meanwhile.</summary>
public sealed class RackHolderView : TileViewsHolder
{
    public const int COLUMNS = 10;
    public const int ROWS = 2;

    public RackHolderView() => Init(COLUMNS, ROWS);

    public static RackHolderView Instance => Singles.Get<RackHolderView>();

    protected override double PushTime => .075;

    public void DisableTilesColliders() => GetTileViewsList().ForEach(tile => tile.EnableRaycasting(false));

    public override TileCell TargetCell(Vector2 dropPosition, out bool pushRight)
    {
        var cell = NearestCell(dropPosition, out var fromLeft);
        // A tile that stands alone may give way to either side, and within a group the new one takes the place on which it is dropped.
        pushRight = cell.Column == 0 || fromLeft < PUSH_SELF_RIGHT || GetTileGroup(cell).count > 1;
        return cell;
    }

    /// <summary>
    /// Like <see cref="TileViewsHolder.MakeRoom(Vector2, bool, TileCell)"/>. Whoever drops a tile right on another one may mean the place before or
    /// behind it. He gets the one where the tile stands beside more of its fellows, and tears fewer apart.
    /// </summary>
    public TileCell MakeRoomFor(TileView tile, Vector2 dropPosition, bool pushRight, TileCell home)
    {
        var cell = NearestCell(dropPosition, out var fromLeft);
        var (left, taken, right) = (GetTileView(cell.Beside(-1)), GetTileView(cell), GetTileView(cell.Beside(1)));
        var before = Fellows(left, tile) + Fellows(tile, taken) - Fellows(left, taken);
        var behind = Fellows(taken, tile) + Fellows(tile, right) - Fellows(taken, right);
        if (fromLeft is >= Seam and <= 1 - Seam && before != behind)
            dropPosition = CanvasPointOf(cell) + new Vector2((before > behind ? -.5f : .5f) * (1 - Seam) * CellSize.X, 0);
        return MakeRoom(dropPosition, pushRight, home);
    }

    protected override void OnCreated()
    {
        Singles.Newest(this);
        var game = GameController.Instance;
        game.OnKnockPressed += DisableTilesColliders;
        AtEnd(() => game.OnKnockPressed -= DisableTilesColliders);
    }

    /// <returns>1 if these neighbours may belong to one meld, else 0. A joker fits everywhere, so it tells nothing.</returns>
    private static int Fellows(TileView? left, TileView? right) => left?.CardModel is { IsJoker: false } low && right?.CardModel is { IsJoker: false } high
        && (low.Rank == high.Rank ? low.Suit != high.Suit : Runs.Follows(low, high, aceLow: false) || Runs.Follows(low, high, aceLow: true)) ? 1 : 0;
}
