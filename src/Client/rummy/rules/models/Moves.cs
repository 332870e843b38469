using cardGames.models;

namespace rummy.models;

/// <summary>One card laid off on a meld at the end of a Gin round.</summary>
public class AddOperation(Card addCard, string meldID_to_attach, bool attachToLeft, int order)
{
    public Card Card { get; } = addCard;

    public string MeldID { get; } = meldID_to_attach;

    public bool AttachToLeft { get; } = attachToLeft;

    public int Order { get; } = order;

    public override string ToString() => $"{Card}{MeldID}{(AttachToLeft ? "L" : "R")}{Order}";
}

/// <summary>Several cards laid off together.</summary>
public class Rummy51AddOperation(CardsList addCards, string meldID_to_attach, bool attachToLeft, int order)
{
    public CardsList Card { get; } = addCards;

    public string MeldID { get; } = meldID_to_attach;

    public bool AttachToLeft { get; } = attachToLeft;

    public int Order { get; } = order;

    public override string ToString() => $"{Card}{MeldID}{(AttachToLeft ? "L" : "R")}{Order}";
}

/// <summary>One card taken from the deck or the pile.</summary>
public class Take(Take.ExchangeType exchange, bool isPlayerTurn, Card cardAdded, Card? cardDiscarded = null)
{
    public enum ExchangeType { DrawnFromDeck, TakenFromDiscardPile }

    public Take(Take other) : this(other.Exchange, other.IsPlayerTurn, other.CardAdded, other.CardDiscarded) { }

    public ExchangeType Exchange { get; } = exchange;

    public bool IsPlayerTurn { get; } = isPlayerTurn;

    public Card CardAdded { get; } = cardAdded;

    /// <summary>The card thrown in return, when known.</summary>
    public Card? CardDiscarded { get; } = cardDiscarded;
}
