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
        pushRight = PushesRight(cell, fromLeft);
        return cell;
    }

    protected override void OnCreated()
    {
        Singles.Newest(this);
        var game = GameController.Instance;
        game.OnKnockPressed += DisableTilesColliders;
        AtEnd(() => game.OnKnockPressed -= DisableTilesColliders);
    }

    /// <summary>The end of a group moves into the gap beside it; any other tile moves away from the drop.</summary>
    private bool PushesRight(TileCell cell, float fromLeft)
    {
        if (cell.Column == 0)
            return true;
        if (!IsOccupied(cell) || GetTileGroup(cell).count == 1)
            return fromLeft < PUSH_SELF_RIGHT;
        if (cell.Column == Columns - 1 || !IsOccupied(cell.Beside(-1)))
            return false;
        return !IsOccupied(cell.Beside(1)) || fromLeft < PUSH_SELF_RIGHT;
    }
}
