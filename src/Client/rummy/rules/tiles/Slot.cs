/*
 * One cell of a tile grid: its number is fixed, its tile can change.
 */
using cardGames.models;

namespace rummy.models;

public class Slot(Card? tile, int idx)
{
    public Card? Tile { get; set; } = tile;

    public int SlotIdx { get; } = idx;

    public bool IsEmpty => Tile is null;

    public bool IsOccupied => Tile is not null;
}
