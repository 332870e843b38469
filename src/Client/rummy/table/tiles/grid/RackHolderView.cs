using System.Numerics;
using Engine;
using rummy.controllers;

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

    protected override void OnCreated()
    {
        Singles.Newest(this);
        var game = GameController.Instance;
        game.OnKnockPressed += DisableTilesColliders;
        AtEnd(() => game.OnKnockPressed -= DisableTilesColliders);
    }
}
