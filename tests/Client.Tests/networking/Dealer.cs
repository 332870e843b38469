using cardGames.models;
using LocalServer;

namespace Client.Tests;

/// <summary>Answers the message "hand" with ten cards.</summary>
internal sealed class Dealer : IConnectionHandler
{
    private const int CardsOfHand = 10;

    private readonly Random random = new(1);

    public void Received(GameConnection connection, string text)
    {
        if (text != "hand")
            return;
        var deck = (
            from suit in Enum.GetValues<Card.SuitType>()
            where suit != Card.SuitType.Joker
            from rank in Enum.GetValues<Card.RankType>()
            where rank <= Card.RankType.Ace
            select new Card(suit, rank)).ToArray();
        random.Shuffle(deck);
        connection.Send(new CardsList(deck.Take(CardsOfHand)).ToString());
    }
}
