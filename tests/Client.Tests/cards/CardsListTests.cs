/*
 * Checks how a card list reads codes, sorts, picks, moves and compares its cards. Each test builds
 * its own lists from two-character codes and compares what they print, so the tests share no state
 * and need no order among themselves. Since the other tests build their lists from codes as well,
 * a failure of the first one can explain failures further down.
 */
using cardGames.models;

namespace Client.Tests.cards;

public class CardsListTests
{
    [Fact]
    public void Reads_and_writes_codes()
    {
        // Spaces are dropped and a small suit letter is raised, so "As" prints as AS.
        Assert.Equal("0HKDAS", new CardsList("0H KD As").ToString());
        Assert.Equal("0HNAAS", new CardsList([new Card("0H"), null!, new Card("AS")]).ToString());
        Assert.Empty(new CardsList((string?)null));
        Assert.Equal("cardStrs string does not consists of pairs of chars", Assert.Throws<FormatException>(() => new CardsList("0HK")).Message);
    }

    [Fact]
    public void One_reader_raises_the_suit_the_other_the_rank()
    {
        var cards = new CardsList();
        cards.SetCards("Ah");
        Assert.Throws<FormatException>(() => cards.SetCards("aH"));
        cards.SetCards(["aH"]);
        // The list reader raises a small rank but refuses a small suit, the reverse of the string
        // reader.
        Assert.Throws<FormatException>(() => cards.SetCards(["AH", "As"]));
        Assert.Equal("AH", cards.ToString());
    }

    [Fact]
    public void Sorts()
    {
        Assert.Equal("ASKH2H5C", Sorted(cards => cards.SortHighToLowSuitFirst()));
        Assert.Equal("ASKH5C2H", Sorted(cards => cards.SortHighToLowRankFirst()));
        // Low to high turns only the ranks round: spades still precede hearts and clubs, so 2H
        // comes before KH but after AS.
        Assert.Equal("AS2HKH5C", Sorted(cards => cards.SortLowToHighSuitFirst()));
        Assert.Equal("AS3SKH5C2H", Sorted(cards => cards.SortHighToLowRankFirstSpadesFirst(), "3S"));

        static string Sorted(Action<CardsList> sort, string more = "")
        {
            var cards = new CardsList("5CKH2HAS" + more);
            sort(cards);
            return cards.ToString();
        }
    }

    [Fact]
    public void Picks_weak_and_strong_cards()
    {
        var cards = new CardsList("3S3C9H");
        // Equal ranks are settled by suit, with clubs below spades.
        Assert.Equal(("3C", "3S"), ($"{cards.GetWeakest()}", $"{cards.GetSecondWeakestCard()}"));
        // 7C is the middle by position; by rank it would be 9D.
        Assert.Equal("7C", $"{new CardsList("AS7C9D").GetMediumCard()}");
        var withJoker = new CardsList("*JKS9H");
        Assert.Equal("KS", $"{withJoker.GetStrongestBelowRankBelowSecondHighest(Card.RankType.JokerBig, Card.SuitType.Clubs, "jokers")}");
        Assert.Equal("9H", $"{withJoker.GetStrongestBelowRankBelowSecondHighest(Card.RankType.JokerBig, Card.SuitType.Clubs, "plain")}");
        Assert.Null(cards.GetAllCardsAboveRank(Card.RankType.Ten));
        Assert.Null(new CardsList().GetWeakest());
    }

    [Fact]
    public void Moves_cards_between_lists()
    {
        var left = new CardsList("7H7H2C");
        Assert.Same(left, left + new CardsList("3D"));
        // Cards come off last first: 7H7H2C3D gives 3D, then 2C.
        Assert.Equal("3D2C", left.RemoveCardsFromEnd(2).ToString());
        left.Intersect(new CardsList("7H"));
        Assert.Equal("7H7H", left.ToString());
        // One copy goes per given card, and the missing 9C is ignored.
        left.RemoveSomeCards(new CardsList("7H9C"));
        Assert.Equal("7H", left.RemoveCardsFromBeginning(5).ToString());
        Assert.Empty(left);

        var hand = new CardsList("2C3C4C");
        var moved = new Card("2C");
        hand.MoveCardToEnd(moved);
        hand.MoveCardToBeginning(new Card("9C"));
        Assert.Equal("3C4C2C", hand.ToString());
        // The list ends up holding the object passed in, not the equal card it held before.
        Assert.Same(moved, hand[^1]);
    }

    [Fact]
    public void Equality_needs_the_order_the_hash_does_not()
    {
        var cards = new CardsList("KD0H");
        Assert.False(cards.Equals(new CardsList("0HKD")));
        Assert.True(cards.Equals(new List<Card>(cards)));
        Assert.Equal((23730, 23730), (cards.GetHashCode(), new CardsList("0HKD").GetHashCode()));
    }
}
