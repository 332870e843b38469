using System.Text;

namespace cardGames.models;

/// <summary>Cards in order: a hand, a meld, a pile. Lists share their card objects; a look-up takes the first equal card.</summary>
public class CardsList : List<Card>
{
    private static readonly Comparison<Card> highToLowSuitFirst = (a, b) =>
        a.Suit != b.Suit ? b.Suit.CompareTo(a.Suit) : b.Rank.CompareTo(a.Rank);

    private static readonly Comparison<Card> highToLowRankFirst = (a, b) =>
        a.Rank != b.Rank ? b.Rank.CompareTo(a.Rank) : b.Suit.CompareTo(a.Suit);

    private static readonly Comparison<Card> lowToHighSuitFirst = (a, b) =>
        a.Suit != b.Suit ? b.Suit.CompareTo(a.Suit) : a.Rank.CompareTo(b.Rank);

    public CardsList() { }

    public CardsList(IEnumerable<Card>? cards) : base(cards ?? []) { }

    /// <summary>Reads codes written one after another; blanks are skipped.</summary>
    public CardsList(string? codes)
    {
        if (codes != null)
            SetCards(codes.Replace(" ", ""));
    }

    public static Random rng => Engine.Host.Current.Random;

    public int HonorsCount => CountGreaterThan(Card.RankType.Ten);

    /// <summary>Reads codes written one after another. The suit may be in lower case, the rank may not.</summary>
    public void SetCards(string codes)
    {
        if (codes.Length % 2 != 0)
            throw new FormatException("cardStrs string does not consists of pairs of chars");
        Clear();
        for (int i = 0; i < codes.Length; i += 2)
            Add(new Card($"{codes[i]}{char.ToUpperInvariant(codes[i + 1])}"));
    }

    /// <summary>Reads one code from each text. Here the rank may be in lower case, the suit may not.</summary>
    public void SetCards(string[] codes)
    {
        Clear();
        foreach (string code in codes)
        {
            if (code is not { Length: 2 })
                throw new FormatException("cardStrs params string is not 2");
            Add(new Card($"{char.ToUpperInvariant(code[0])}{code[1]}"));
        }
    }

    public void CopyCardsList(IEnumerable<Card> source)
    {
        var cards = source.ToArray();
        Clear();
        AddRange(cards);
    }

    public CardsList CardsBySuit(Card.SuitType suit) => new(this.Where(card => card.Suit == suit));

    public CardsList CardsBySuits(IEnumerable<Card.SuitType> suits)
    {
        var cards = new CardsList(suits.SelectMany(CardsBySuit));
        cards.SortHighToLowSuitFirst();
        return cards;
    }

    public bool HasRank(Card.RankType rank) => Exists(card => card.Rank == rank);

    public Card? getCard(Card.RankType rank, Card.SuitType suit) => Find(card => card.Rank == rank && card.Suit == suit);

    public int CountGreaterThan(Card.RankType rank) => this.Count(card => card.Rank > rank);

    public int CountLowerThan(Card.RankType rank) => this.Count(card => card.Rank < rank);

    public int CountSuit(Card.SuitType? suit) => this.Count(card => card.Suit == suit);

    public bool HasSingleSuit(Card.SuitType suit) => CountSuit(suit) == Count;

    public Card? GetWeakest() => Strongest().LastOrDefault();

    public Card? GetSecondWeakestCard() => Count < 2 ? this.FirstOrDefault() : Strongest()[^2];

    public Card? GetWeakestAboveRank(Card.RankType rank) => Strongest(card => card.Rank > rank).LastOrDefault();

    public Card? GetStrongestBelowRank(Card.RankType rank) => Strongest(card => card.Rank < rank).FirstOrDefault();

    public Card? GetStrongestBelowOrEqualRank(Card.RankType rank) => Strongest(card => card.Rank <= rank).FirstOrDefault();

    public Card? GetStrongestBelowRankBelowSecondHighest(Card.RankType rank, Card.SuitType suit, string deck)
    {
        var secondHighest = deck == "jokers" ? Card.RankType.JokerSmall : Card.RankType.King;
        return GetStrongestBelowRank(rank < secondHighest ? rank : secondHighest);
    }

    /// <summary>Null, not an empty list, when there is none.</summary>
    public CardsList? GetAllCardsAboveRank(Card.RankType rank) =>
        Strongest(card => card.Rank > rank) is { Count: > 0 } cards ? cards : null;

    /// <summary>The card nearest to an eight, the earliest one on a tie.</summary>
    public Card? GetMediumCard() => this.MinBy(card => Math.Abs((int)card.Rank - 8));

    public void RemoveSomeCards(IEnumerable<Card> cards)
    {
        foreach (var card in cards.ToArray())
            Remove(card);
    }

    /// <summary>Returns the cards in the order removed: the last one first.</summary>
    public CardsList RemoveCardsFromEnd(int n)
    {
        n = Math.Clamp(n, 0, Count);
        var removed = new CardsList(GetRange(Count - n, n));
        removed.Reverse();
        RemoveRange(Count - n, n);
        return removed;
    }

    public CardsList RemoveCardsFromBeginning(int n)
    {
        n = Math.Clamp(n, 0, Count);
        var removed = new CardsList(GetRange(0, n));
        RemoveRange(0, n);
        return removed;
    }

    public void MoveCardToBeginning(Card card)
    {
        if (Remove(card))
            Insert(0, card);
    }

    public void MoveCardToEnd(Card card)
    {
        if (Remove(card))
            Add(card);
    }

    /// <summary>Keeps the cards that <paramref name="other"/> holds, doubles included.</summary>
    public void Intersect(IReadOnlyCollection<Card> other) => RemoveAll(card => !other.Contains(card));

    /// <summary>Appends to the left list, which is also the result.</summary>
    public static CardsList operator +(CardsList left, CardsList right)
    {
        left.AddRange(right);
        return left;
    }

    public void SortHighToLowSuitFirst() => Sort(highToLowSuitFirst);

    public void SortHighToLowRankFirst() => Sort(highToLowRankFirst);

    public void SortLowToHighSuitFirst() => Sort(lowToHighSuitFirst);

    /// <summary>The spades come back as new card objects.</summary>
    public void SortHighToLowRankFirstSpadesFirst()
    {
        SortHighToLowRankFirst();
        var spades = new CardsList(CardsBySuit(Card.SuitType.Spades).ToString());
        RemoveSomeCards(spades);
        InsertRange(0, spades);
    }

    public void Shuffle(Random? random = null)
    {
        for (int n = Count; n > 1;)
        {
            int k = (random ?? rng).Next(n--);
            (this[k], this[n]) = (this[n], this[k]);
        }
    }

    public override bool Equals(object? obj) => obj is List<Card> cards && this.SequenceEqual(cards);

    /// <summary>The same for the same cards in any order; different cards can share it.</summary>
    public override int GetHashCode()
    {
        if (Count == 0)
            return 0;
        int hash = 1;
        foreach (var card in this)
            hash = unchecked(hash * card.GetHashCode());
        return hash;
    }

    public override string ToString()
    {
        var text = new StringBuilder(2 * Count);
        foreach (Card? card in this)
            text.Append(card?.ToString() ?? "NA");
        return text.ToString();
    }

    private CardsList Strongest(Predicate<Card>? which = null)
    {
        var cards = new CardsList(which == null ? this : FindAll(which));
        cards.SortHighToLowRankFirst();
        return cards;
    }
}
