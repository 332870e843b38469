using cardGames;
using cardGames.models;
using rummy.controllers;

namespace Gallery.hands;

public static class Decks
{
    private static readonly Card.SuitType[] Suits = [Card.SuitType.Clubs, Card.SuitType.Diamonds, Card.SuitType.Hearts, Card.SuitType.Spades];
    private static readonly DeckSheet Tiles = DeckSheet.Tiles();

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

    /// <summary>The picture that the tile table shows for a tile.</summary>
    public static string TileArtOf(Card tile) =>
        Tiles[tile.IsJoker ? DeckSheet.SmallJoker : DeckSheet.FaceName(TableGraphicsLoader.CardModelToImageIndex(tile))];
}
