using System.Numerics;
using cardGames.models;
using Engine;
using LocalServer;
using rummy.views;

namespace Client.Tests;

/// <summary>The real tile table against the real server. Beside the robot's moves, a test can point at cells itself.</summary>
public abstract class TileTableRun : ContractTableRun
{
    /// <summary>So many frames are no flick.</summary>
    protected const int Slowly = 24;

    protected override string Brand => "tessora";

    protected static TableAnimationsViewTessora Tiles => TableAnimationsViewTessora.Instance!;

    /// <summary>The rows from the bottom, without their empty ends.</summary>
    protected static string Rack => Draw(Tiles.Rack);

    /// <inheritdoc cref="Rack"/>
    protected static string Board => Draw(Tiles.Board);

    protected static TileView Tile(string code) => (TileView)Tiles.HandView.GetCardViewFromCard(new Card(code));

    protected static Vector2 InRack(int column, int row) => Tiles.Rack.CanvasPointOf(new(column, row));

    protected override ContractRobot AddRobot(TableOffer? table) => TileRobot.SitDown(Game, Game.FetchTable(table ?? TestTables.Tiles));

    /// <summary>Takes up a tile and brings it to a point, without letting go of it.</summary>
    protected void Carry(Vector2 from, Vector2 to, int frames = Slowly)
    {
        Host.Press(from);
        for (var frame = 1; frame <= frames; frame++)
            Host.MoveTo(Vector2.Lerp(from, to, Ease.Out.At((float)frame / frames)));
    }

    protected void Drop(Vector2 from, Vector2 to, int frames = Slowly)
    {
        Carry(from, to, frames);
        Host.Release(to);
        World.Run(.8);
    }

    private static string Draw(TileViewsHolder grid) => string.Join('|', grid.GetLayout().Chunk(grid.Columns)
        .Select(row => string.Join(' ', row.Select(tile => tile?.ToString() ?? ".")).TrimEnd('.', ' '))).TrimEnd('|');
}
