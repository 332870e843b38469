using cardGames.models;
using rummy.models;
using rummy.rules;

namespace LocalServer;

/// <summary>Deals one round by the table's variant.</summary>
internal sealed class GinDealer(TableOffer table, Random random)
{
    private readonly Variant variant = table.Variant switch
    {
        "O" => Variant.Oklahoma,
        "G" => Variant.GinOnly,
        "F" => Variant.Faceless,
        "S" => Variant.Go7,
        "J" => Variant.Jokers,
        "Y" => Variant.JokersGinOnly,
        _ => Variant.Regular,
    };

    /// <summary>The 52 cards.</summary>
    public static IReadOnlyList<Card> PlainPack { get; } = [.. from suit in "CDHS" from rank in "A234567890JQK" select new Card($"{rank}{suit}")];

    /// <param name="prepared">Whatever it leaves open is filled with shuffled cards.</param>
    public GinRound Deal(int dealer, PreparedDeal prepared, int playerSeat)
    {
        var rules = new GinRulesController();
        rules.SetVariant(variant);
        var stock = NewPack();
        stock.Shuffle(random);
        var hand = TakeOut(stock, prepared.Hand, rules.HandSize);
        var otherHand = TakeOut(stock, prepared.OpponentHand, rules.HandSize);
        var pile = TakeOut(stock, prepared.OpenCard, 1);
        var deckSize = prepared.DeckSize > 0 ? prepared.DeckSize : rules.InitialDeckSize;
        var deck = TakeOut(stock, prepared.Deck, deckSize);

        // A joker can't be picked up, so none is turned open. Nor is it among the two cards that stay out in Jokers Gin Only.
        if (pile.Count == 0)
            pile = TakeOut(stock, stock.First(card => !card.IsJoker).ToString(), 1);
        var spare = hand.Count + otherHand.Count + deck.Count + stock.Count - 2 * rules.HandSize - deckSize;
        stock.RemoveSomeCards([.. stock.Where(card => !card.IsJoker).Take(spare)]);
        stock.Shuffle(random);
        hand.AddRange(stock.RemoveCardsFromEnd(rules.HandSize - hand.Count));
        otherHand.AddRange(stock.RemoveCardsFromEnd(rules.HandSize - otherHand.Count));
        deck.AddRange(stock);
        return new()
        {
            Hands = playerSeat == Seat.West ? [hand, otherHand] : [otherHand, hand],
            Deck = deck,
            Pile = pile,
            Dealer = dealer,
            Turn = Seat.Other(dealer),
            State = MatchState.Pass,
            KnockLimit = KnockLimit(rules, pile[0]),
        };
    }

    private static CardsList TakeOut(CardsList stock, string codes, int most)
    {
        var cards = new CardsList(codes.Replace(" ", ""));
        if (cards.Count > most)
            throw new ArgumentException($"The prepared deal has '{codes}' where this table has room for {most} cards. Take another table or deal.");
        foreach (var card in cards)
        {
            if (!stock.Remove(card))
                throw new ArgumentException($"The prepared deal has {card} twice, or this table's variant has no such card. Take another table or deal.");
        }
        return cards;
    }

    private CardsList NewPack()
    {
        var pack = new CardsList(PlainPack);
        if (variant == Variant.Faceless)
            pack.RemoveAll(card => card.Rank is >= Card.RankType.Jack and <= Card.RankType.King);
        if (variant is Variant.Jokers or Variant.JokersGinOnly)
            pack.AddRange(new CardsList("*J$J"));
        return pack;
    }

    private int KnockLimit(GinRulesController rules, Card open)
    {
        if (variant == Variant.JokersGinOnly || table.SubVariant == "G")
            return 0;
        if (variant == Variant.Oklahoma)
            return open.Rank == Card.RankType.Ace ? 0 : RummyHandToolsGin.GetCardValue(open);
        return rules.MaxDeadwood;
    }
}
