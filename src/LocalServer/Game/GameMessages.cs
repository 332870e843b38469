/*
 * Answers a message by looking up its name in a table of actions; "hand" builds and shuffles a new
 * deck per call and sends ten cards.
 */
using cardGames.models;

namespace LocalServer;

/// <summary>Every message that the server answers on the game port.</summary>
public static class GameMessages
{
    private const int CardsOfHand = 10;

    public static IReadOnlyDictionary<string, Action<GameConnection>> All { get; } = new Dictionary<string, Action<GameConnection>>
    {
        ["hand"] = connection => connection.Send(Deal().ToString()),
    };

    private static CardsList Deal()
    {
        // Ranks compare by enum value, so those above Ace drop out, as does the joker suit.
        var deck = new CardsList(
            from suit in Enum.GetValues<Card.SuitType>()
            where suit != Card.SuitType.Joker
            from rank in Enum.GetValues<Card.RankType>()
            where rank <= Card.RankType.Ace
            select new Card(suit, rank));
        // The query yields cards in a fixed order, so the hand varies only through this.
        deck.Shuffle();
        return deck.RemoveCardsFromEnd(CardsOfHand);
    }
}
