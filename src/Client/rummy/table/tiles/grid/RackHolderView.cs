using System.Numerics;
using cardGames.models;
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
        var (before, behind) = (CountFellows([At(-2), At(-1), tile, At(0), At(1), At(2)]), CountFellows([At(-2), At(-1), At(0), tile, At(1), At(2)]));
        if (fromLeft is >= Seam and <= 1 - Seam && before != behind)
            dropPosition = CanvasPointOf(cell) + new Vector2((before > behind ? -.5f : .5f) * (1 - Seam) * CellSize.X, 0);
        return MakeRoom(dropPosition, pushRight, home);

        TileView? At(int column) => GetTileView(cell.Beside(column));
    }

    protected override void OnCreated()
    {
        Singles.Newest(this);
        var game = GameController.Instance;
        game.OnKnockPressed += DisableTilesColliders;
        AtEnd(() => game.OnKnockPressed -= DisableTilesColliders);
    }

    /// <summary>Counts the neighbours that may belong to one meld, and those melds of three that there are. Only these tell what a joker stands for.</summary>
    private static int CountFellows(TileView?[] row)
    {
        var cards = Array.ConvertAll(row, tile => tile?.CardModel);
        return Enumerable.Range(1, cards.Length - 1).Count(i => cards[i - 1] is { IsJoker: false } left && cards[i] is { IsJoker: false } right && AreFellows(left, right))
            + Enumerable.Range(2, cards.Length - 2).Count(i =>
                cards[i - 2] is { } first && cards[i - 1] is { } second && cards[i] is { } third && ContractRummyCalculator_OrderedHand.isMeldValid([first, second, third]));
    }

    private static bool AreFellows(Card left, Card right) =>
        left.Rank == right.Rank ? left.Suit != right.Suit : Runs.Follows(left, right, aceLow: false) || Runs.Follows(left, right, aceLow: true);
}
