namespace LocalServer;

/// <summary>Draws the cards of a pack. The first one has the pack's rarity, by which the client knows which pack it has opened.</summary>
public static class AlbumDraw
{
    /// <summary>After so many packs without a new card, the next one that can bring one does.</summary>
    private const int Patience = 11;

    /// <summary>Each set of the album is this much rarer than the one before, so that the first ones fill soon.</summary>
    private const double NextSet = .3;

    /// <summary>Each rarity is this much rarer than the one below.</summary>
    private const double NextRarity = .55;

    public static List<DrawnCard> Open(PlayerAlbum album, PackKind pack, Random random)
    {
        var all = album.Plan.Sets.SelectMany(set => set.Cards, (set, card) => (Set: set, Card: card)).ToList();
        var drawn = new List<(AlbumSet Set, AlbumCard Card)>();
        for (var place = 0; place < pack.Cards; place++)
        {
            var rarity = place == 0 ? pack.Rarity : 1 + Pick(Enumerable.Range(0, pack.Rarity).Select(step => Math.Pow(NextRarity, step)), random);
            var cards = all.Except(drawn).ToList();
            // An album may lack a rarity. The nearest one then stands for it.
            var nearest = cards.MinBy(each => Math.Abs(each.Card.Rarity - rarity)).Card.Rarity;
            drawn.Add(Draw(cards.FindAll(each => each.Card.Rarity == nearest), random));
        }
        var isNewDue = album.PacksWithoutNew >= Patience && drawn.TrueForAll(each => album.Has(each.Card));
        if (isNewDue && album.PlacesFor(pack.Rarity).ToList() is { Count: > 0 } missing)
            drawn[^1] = Draw(missing, random);
        album.PacksWithoutNew = drawn.TrueForAll(each => album.Has(each.Card)) ? album.PacksWithoutNew + 1 : 0;
        return [.. drawn.Select(each => album.Add(each.Set, each.Card))];
    }

    private static (AlbumSet Set, AlbumCard Card) Draw(List<(AlbumSet Set, AlbumCard Card)> cards, Random random) =>
        cards[Pick(cards.Select(each => Math.Pow(NextSet, each.Set.Id)), random)];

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
