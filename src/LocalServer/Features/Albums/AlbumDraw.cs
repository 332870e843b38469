namespace LocalServer;

/// <summary>Draws the cards of a pack. The first one has the pack's rarity, by which the client knows which pack it has opened.</summary>
internal static class AlbumDraw
{
    /// <summary>The share of cards that come from those the player lacks, as long as there are any of their rarity.</summary>
    private const double ShareOfMissing = .025;

    /// <summary>Each set of the album is this much rarer than the one before, so that the first ones fill soon.</summary>
    private const double NextSet = .5;

    /// <summary>Each rarity is this much rarer than the one below.</summary>
    private const double NextRarity = .55;

    public static List<DrawnCard> Open(PlayerAlbum album, PackKind pack, Random random)
    {
        var drawn = new List<DrawnCard>();
        for (var place = 0; place < pack.Cards; place++)
        {
            var rarity = place == 0 ? pack.Rarity : 1 + Pick(Enumerable.Range(0, pack.Rarity).Select(step => Math.Pow(NextRarity, step)), random);
            var (set, card) = Draw(album, rarity, random);
            drawn.Add(album.Add(set, card));
        }
        return drawn;
    }

    private static (AlbumSet Set, AlbumCard Card) Draw(PlayerAlbum album, int rarity, Random random)
    {
        var cards = album.Plan.Sets.SelectMany(set => set.Cards, (set, card) => (Set: set, Card: card)).ToList();
        // An album may lack a rarity. The nearest one then stands for it.
        var nearest = cards.MinBy(each => Math.Abs(each.Card.Rarity - rarity)).Card.Rarity;
        cards.RemoveAll(each => each.Card.Rarity != nearest);
        if (random.NextDouble() < ShareOfMissing && cards.FindAll(each => !album.Has(each.Card)) is { Count: > 0 } missing)
            cards = missing;
        return cards[Pick(cards.Select(each => Math.Pow(NextSet, each.Set.Id)), random)];
    }

    /// <summary>Returns an index, each as probable as its weight says.</summary>
    private static int Pick(IEnumerable<double> weights, Random random)
    {
        var list = weights.ToList();
        var left = random.NextDouble() * list.Sum();
        var index = 0;
        while (index < list.Count - 1 && left >= list[index])
            left -= list[index++];
        return index;
    }
}
