using cardGames.models;
using rummy.rules;

namespace LocalServer;

/// <summary>What the dealers and referees of all games do with cards.</summary>
internal static class CardPacks
{
    /// <summary>The 52 cards.</summary>
    public static IReadOnlyList<Card> Plain { get; } = [.. from suit in "CDHS" from rank in "A234567890JQK" select new Card($"{rank}{suit}")];

    /// <summary>Returns null if the text is no list of cards.</summary>
    public static CardsList? Read(string codes)
    {
        try
        {
            return codes.Length % 2 == 0 ? new(codes) : null;
        }
        catch (FormatException)
        {
            return null;
        }
    }

    /// <summary>Shuffles the pack and deals it into the round. Whatever the prepared deal leaves open is filled with shuffled cards.</summary>
    /// <param name="playerSeat">The seat that gets the player's hand of the prepared deal.</param>
    public static void Deal(Round round, CardsList stock, IRummyRules rules, PreparedDeal prepared, int playerSeat, Random random)
    {
        stock.Shuffle(random);
        var hand = TakeOut(stock, prepared.Hand, rules.HandSize);
        var otherHand = TakeOut(stock, prepared.OpponentHand, rules.HandSize);
        var pile = TakeOut(stock, prepared.OpenCard, 1);
        var deckSize = prepared.DeckSize > 0 ? Math.Min(prepared.DeckSize, rules.InitialDeckSize) : rules.InitialDeckSize;
        var deck = TakeOut(stock, prepared.Deck, deckSize);

        // No joker is turned open: in Gin it can't be picked up, and elsewhere it would be a gift. Nor is one among the cards that stay out.
        if (pile.Count == 0)
            pile = TakeOut(stock, stock.First(card => !card.IsJoker).ToString(), 1);
        var spare = hand.Count + otherHand.Count + deck.Count + stock.Count - 2 * rules.HandSize - deckSize;
        stock.RemoveSomeCards([.. stock.OrderBy(card => card.IsJoker).Take(spare)]);
        stock.Shuffle(random);
        hand.AddRange(stock.RemoveCardsFromEnd(rules.HandSize - hand.Count));
        otherHand.AddRange(stock.RemoveCardsFromEnd(rules.HandSize - otherHand.Count));
        deck.AddRange(stock);
        round.Hands = playerSeat == Seat.West ? [hand, otherHand] : [otherHand, hand];
        round.Deck = deck;
        round.Pile = pile;
    }

    private static CardsList TakeOut(CardsList stock, string codes, int most)
    {
        var cards = new CardsList(codes);
        if (cards.Count > most)
            throw new ArgumentException($"The prepared deal has '{codes}' where this table has room for {most} cards. Take another table or deal.");
        foreach (var card in cards)
        {
            if (!stock.Remove(card))
                throw new ArgumentException($"The prepared deal has {card} more often than this table's pack. Take another table or deal.");
        }
        return cards;
    }
}
