using System.Numerics;
using Engine;

namespace rummy.views;

/// <summary>Plays the opponent's draw: a face-down tile leaves the stock for his rack.</summary>
[Element]
public sealed class StackOppoDrawMediator : Component
{
    public Template tilePrefab = null!;

    /// <summary>The top of the stock.</summary>
    public Node startPosition = null!;

    public Node oppoRack = null!;

    // Each draw has a tile of its own, since two of the opponent's turns can arrive in one frame.
    public void PlayOppoDraw()
    {
        var tile = tilePrefab.Open<TileView>(startPosition).Node;
        var flight = tile.Get<OppoDrawAnim>()!;
        flight.Setup(oppoRack, Vector2.Zero, completion: null);
        // A snapshot cancels the flight, and would leave the tile in the air.
        flight.StartAnimation().WhenEnded(_ => tile.Destroy());
    }
}
