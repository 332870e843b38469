namespace cardGames.models;

/// <summary>One playing card or tile, written as two characters: rank, then suit ("0H" is the ten of hearts, "*J" the small joker).</summary>
public sealed class Card : IEquatable<Card>
{
    public enum SuitType { Clubs, Diamonds, Hearts, Spades, Joker }

    public enum RankType
    {
        Two = 2, Three, Four, Five, Six, Seven, Eight, Nine, Ten, Jack, Queen, King, Ace, JokerSmall, JokerBig,
    }

    private string? id;

    public Card(SuitType suit, RankType rank)
    {
        Suit = suit;
        Rank = rank;
    }

    public Card(Card other) : this(other.Suit, other.Rank) { }

    public Card(string? code)
    {
        if (code is not { Length: 2 })
            throw new FormatException("card code string is null or length is not 2");
        Rank = ParseRankChar(code[0]);
        Suit = ParseSuitChar(code[1]);
    }

    public SuitType Suit { get; }

    public RankType Rank { get; }

    public bool IsJoker => Suit == SuitType.Joker;

    /// <summary>Which meld of the player's hand holds the card; kept by the hand views.</summary>
    public string? PartOfMeld { get; set; }

    /// <summary>Tells two cards of the same rank and suit apart.</summary>
    public string GetID() => id ??= Guid.NewGuid().ToString();

    public static SuitType ParseSuitChar(char suit) => suit switch
    {
        'C' => SuitType.Clubs,
        'D' => SuitType.Diamonds,
        'H' => SuitType.Hearts,
        'S' => SuitType.Spades,
        'J' => SuitType.Joker,
        _ => throw new FormatException("No suit found for " + suit),
    };

    private static RankType ParseRankChar(char rank) => rank switch
    {
        >= '2' and <= '9' => (RankType)(rank - '0'),
        '0' => RankType.Ten,
        'J' => RankType.Jack,
        'Q' => RankType.Queen,
        'K' => RankType.King,
        'A' => RankType.Ace,
        '*' => RankType.JokerSmall,
        '$' => RankType.JokerBig,
        _ => throw new FormatException("No valid rank found for " + rank),
    };

    public bool Equals(Card? other) => other is not null && Suit == other.Suit && Rank == other.Rank;

    public override bool Equals(object? obj) => Equals(obj as Card);

    public override int GetHashCode() => (int)Rank + 100 * (int)Suit;

    public static bool operator ==(Card? left, Card? right) => left is null ? right is null : left.Equals(right);

    public static bool operator !=(Card? left, Card? right) => !(left == right);

    public override string ToString() => Rank.SingleChar() + Suit.SingleChar();
}
