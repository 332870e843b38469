using cardGames.models;
using Engine;

namespace rummy.models;

/// <summary>A run (ranks in a row, one suit) or a set (one rank, different suits). Its cards are in order.</summary>
public class Meld : CardsList
{
    public enum MeldType { RUN, SET }

    public const int MIN_MATCHED_SIZE = 3;
    public const int MAX_SET_SIZE = 4;

    public Meld(IEnumerable<Card> cards, MeldType meldType) : base(cards)
    {
        if (Count < MIN_MATCHED_SIZE)
            throw new ArgumentException("cannot create meld with less than 3 cards");
        Type = meldType;
    }

    /// <summary>The server's id; null until the server has confirmed the meld.</summary>
    public string? ID { get; set; }

    /// <summary>The client's key of a meld on the table.</summary>
    public string? Rummy51ID { get; set; }

    public MeldType Type { get; set; }

    public string MeldInfo => $"{Count} {Type} {this}";

    public static Meld? TryToCreateMeld(IReadOnlyCollection<Card> cards, MeldType? meldType = null) =>
        cards.Count >= MIN_MATCHED_SIZE && meldType is { } type ? new Meld(cards, type) : null;

    public bool OverlappingWith(Meld otherMeld) => Exists(otherMeld.Contains);

    public int GetCardIndex(Card card) => IndexOf(card);

    /// <summary>The same meld with the other joker.</summary>
    public Meld InterchangeJoker()
    {
        string codes = ToString();
        codes = codes.Contains("*J") ? codes.Replace("*J", "$J") : codes.Replace("$J", "*J");
        return new Meld(new CardsList(codes), Type);
    }

    /// <summary>The same kind and the same cards, in any order.</summary>
    public override bool Equals(object? obj)
    {
        if (obj is not CardsList cards || (cards is Meld meld && meld.Type != Type))
            return false;
        if (cards is not Meld)
            Host.CurrentIfAny?.Log.Warning("Meld was compared for equality check with non-meld Cards list");
        return cards.Count == Count && TrueForAll(card => CountOf(card, this) == CountOf(card, cards));
    }

    public override int GetHashCode() => base.GetHashCode();

    public static bool operator ==(Meld? left, Meld? right) => Equals(left, right);

    public static bool operator !=(Meld? left, Meld? right) => !Equals(left, right);

    private static int CountOf(Card card, List<Card> cards)
    {
        int count = 0;
        foreach (var other in cards)
            count += card.Equals(other) ? 1 : 0;
        return count;
    }
}
