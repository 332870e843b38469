using cardGames.models;
using common;
using rummy.models;
using static rummy.views.RackHolderView;

namespace rummy.views;

/// <summary>Works out where tiles go on the rack. A layout has one entry for each cell, null for an empty one.</summary>
public static class RackLayout
{
    /// <summary>The melds from the upper left, the longest first, and the other tiles at the lower right.</summary>
    public static Card?[] Sorted(IEnumerable<IReadOnlyList<Card>> melds, IEnumerable<Card> leftovers)
    {
        var layout = new Card?[COLUMNS * ROWS];
        List<Card> unplaced = [];
        // Places are counted in reading order, from the upper left.
        var next = 0;
        foreach (var meld in SplitToFitRow(melds).OrderByDescending(meld => meld.Count))
        {
            if (next % COLUMNS + meld.Count > COLUMNS)
                next += COLUMNS - next % COLUMNS;
            foreach (var tile in meld)
                Put(tile, next++);
            if (next % COLUMNS == 0)
                LoggerController.Warning("WTF?! Why the meld was broken?!?!");
            next++;
        }
        next = layout.Length;
        foreach (var tile in leftovers.Reverse())
            Put(tile, --next);
        // Only a hand of more than 14 tiles gets here.
        AddFromTopLeft(layout, unplaced);
        return layout;

        void Put(Card tile, int place)
        {
            if (place >= 0 && place < layout.Length && layout[IndexOf(place)] == null)
                layout[IndexOf(place)] = tile;
            else
                unplaced.Add(tile);
        }
    }

    /// <summary>The hand as the player had laid it out. Tiles that are gone leave a gap, and new ones take the first free cells.</summary>
    public static Card?[] Remembered(IReadOnlyList<Card?> remembered, CardsList hand)
    {
        var added = new CardsList(hand);
        // Each remembered tile takes one of the hand's, so that twins are counted.
        Card?[] layout = [.. remembered.Select(tile => tile != null && added.Remove(tile) ? tile : null)];
        AddFromTopLeft(layout, Enumerable.Reverse(added));
        return layout;
    }

    /// <summary>The cell index of a place in reading order.</summary>
    private static int IndexOf(int place) => (ROWS - 1 - place / COLUMNS) * COLUMNS + place % COLUMNS;

    private static void AddFromTopLeft(Card?[] layout, IEnumerable<Card> tiles)
    {
        foreach (var tile in tiles)
            layout[Enumerable.Range(0, layout.Length).Select(IndexOf).First(index => layout[index] == null)] = tile;
    }

    /// <summary>A run that is longer than a row gives up its last three tiles, which are a meld too.</summary>
    private static List<IReadOnlyList<Card>> SplitToFitRow(IEnumerable<IReadOnlyList<Card>> melds)
    {
        var fitting = melds.ToList();
        while (fitting.Find(meld => meld.Count > COLUMNS) is { } tooLong)
        {
            fitting.Remove(tooLong);
            fitting.Add([.. tooLong.SkipLast(Meld.MIN_MATCHED_SIZE)]);
            fitting.Add([.. tooLong.TakeLast(Meld.MIN_MATCHED_SIZE)]);
        }
        return fitting;
    }
}
