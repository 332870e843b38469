using cardGames.models;

namespace Gallery.hands;

public static class Decks
{
    private static readonly Card.SuitType[] Suits = [Card.SuitType.Clubs, Card.SuitType.Diamonds, Card.SuitType.Hearts, Card.SuitType.Spades];

    /// <summary>So many packs of 52 cards, and as many jokers of each kind.</summary>
    public static CardsList Of(int packs) => new(
        from pack in Enumerable.Range(0, packs)
        from card in Suits.SelectMany(suit => Enumerable.Range(2, 13).Select(rank => new Card(suit, (Card.RankType)rank))).Concat(new CardsList("*J$J"))
        select card);

    /// <summary>The picture of a card, by the name that the art has behind "card-".</summary>
    public static string FaceOf(Card card) => card.Rank switch
    {
        Card.RankType.JokerSmall => "joker-1",
        Card.RankType.JokerBig => "joker-2",
        <= Card.RankType.Ten => $"classic-{card.Suit}-{(int)card.Rank}".ToLowerInvariant(),
        _ => $"classic-{card.Suit}-{card.Rank}".ToLowerInvariant(),
    };

    /// <summary>The same for a tile, behind "tile-". Its colours are those of the four-colour deck.</summary>
    public static string TileFaceOf(Card tile)
    {
        var color = tile.Suit switch
        {
            Card.SuitType.Clubs => "green",
            Card.SuitType.Diamonds => "blue",
            Card.SuitType.Hearts => "red",
            _ => "ink",
        };
        return tile.IsJoker ? "joker" : $"{color}-{(tile.Rank == Card.RankType.Ace ? 1 : (int)tile.Rank)}";
    }
}
