/*
 * Turns over each BoardTile below its node in one call.
 */
using Engine;

namespace Gallery;

[Element]
public sealed class TileBoard : Component
{
    public void TurnAllOver()
    {
        foreach (var tile in Node.AllBelow<BoardTile>())
            tile.TurnOver();
    }
}
