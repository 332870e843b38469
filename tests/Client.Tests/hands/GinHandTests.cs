using cardGames.models;
using rummy.rules;

namespace Client.Tests.hands;

public class GinHandTests
{
    [Theory]
    // A run, a set and the discard; among equally high cards the last one is discarded.
    [InlineData("5H9C6HKD7H9D2S9HQSAC3D", true, "5H6H7H 9C9D9H", "KD", 16)]
    // An ace is always low.
    [InlineData("QHKHAH2C3CAC8D8S0D4S", false, "AC2C3C", null, 51)]
    // Everything melds, but one card must stay for the discard.
    [InlineData("AH2H3H4H5C5D5S9H0HJHQH", true, "AH2H3H4H 9H0HJH 5C5D5S", "QH", 0)]
    // A joker fills a gap, or extends a run upwards, but never past the king.
    [InlineData("4D6D*J2CKHQS8S0C9HAS", false, "4D*J6D", null, 50)]
    [InlineData("JHQH*J$J2C5D8S6H3S9C", false, "$JJHQH*J", null, 33)]
    // Four of a kind stay together, though three of them could take the joker.
    [InlineData("KCKDKHKSAC2S4H8S0D*J", false, "KCKDKHKS", null, 40)]
    // Two sets with the same hash.
    [InlineData("2C2D$J4C4D4H9S0SJSQSKD", true, "9S0SJSQS 2C2D$J 4C4D4H", "KD", 0)]
    [InlineData("2C4D6H8S0CQDAH3S5C7D", false, "", null, 56)]
    public void Arranges_the_hand_with_least_deadwood(string cards, bool isDiscarding, string melds, string? discard, int deadwood)
    {
        var hand = new CardsList(cards);
        var state = RummyHandToolsGin.ArrangeOptimalHand(hand, isDiscarding);

        Assert.Equal(melds, string.Join(' ', state.Melds));
        Assert.Equal((discard, deadwood), (state.DiscardCard?.ToString(), state.Deadwood));
        Assert.Equal((isDiscarding && deadwood <= 10, isDiscarding && deadwood == 0), (state.CanKnock, state.CanGin));
        Assert.All(state.Melds, (meld, i) => Assert.Equal(meld[0], hand[state.MeldsIdx[i]]));
        Assert.Equal(new CardsList(cards).Select(card => $"{card}").Order(), state.ToCardsList().Select(card => $"{card}").Order());
    }

    [Theory]
    [InlineData("5H5S7H7S8H", "5H5S7S7H8H")]
    [InlineData("5H7S7H", "5H7H7S")]
    public void Puts_cards_side_by_side_that_could_become_a_meld(string cards, string expected)
    {
        var hand = new CardsList(cards);
        RummyHandToolsGin.SortCouples(hand);
        Assert.Equal(expected, hand.ToString());
    }

    [Theory]
    [InlineData(11, 1, 0)]
    [InlineData(10, 1, 1)]
    [InlineData(11, 1, 1)]
    [InlineData(11, 1, 2)]
    [InlineData(11, 2, 2)]
    public void Finds_the_same_melds_as_the_plain_search(int size, int decks, int jokers)
    {
        bool isDiscarding = size == 11;
        var plain = PlainGin(isDiscarding) with { WorthNothing = 110 };
        foreach (var hand in Hands.WithJokers(2000, size, decks, jokers))
        {
            var best = plain.Best(hand, PlainMelds.Gin(hand));
            var state = RummyHandToolsGin.ArrangeOptimalHand(new CardsList(hand), isDiscarding);
            Assert.Equal((hand, best.Deadwood, Hands.Text(best.Melds)), (hand, state.Deadwood, Hands.Text(state.Melds)));
        }
    }

    /// <summary>The solver never splits four of a kind to use a joker, so it misses the optimum in about one of 10,000 hands with a joker.</summary>
    [Theory]
    [InlineData(11, 0)]
    [InlineData(10, 1)]
    [InlineData(11, 1)]
    [InlineData(11, 2)]
    public void No_other_melds_would_leave_less_deadwood(int size, int jokers)
    {
        var worse = new List<string>();
        foreach (var hand in Hands.WithJokers(2000, size, decks: 1, jokers))
        {
            int least = AllGinMelds.LeastDeadwood(hand, size == 11);
            var state = RummyHandToolsGin.ArrangeOptimalHand(hand, size == 11);
            Assert.True(state.Deadwood >= least, $"{state} has a meld that is none.");
            if (state.Deadwood > least)
                worse.Add($"{state}: {state.Deadwood} in place of {least}");
        }
        Assert.True(worse.Count == 0, $"{worse.Count} hands are worse:\n{string.Join('\n', worse)}");
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(2)]
    public void Finds_the_same_neighbours_as_the_plain_search(int jokers)
    {
        var random = new Random(1);
        foreach (var hand in Hands.WithJokers(3000, 11, decks: 1, jokers, ranks: "A2340JQK").Select(hand => Hands.Held(hand, random)))
        {
            // The reference search can't handle two jokers in a row; the table of the next test covers them.
            if (hand.Zip(hand.Skip(1)).Any(pair => pair.First.IsJoker && pair.Second.IsJoker))
                continue;
            var best = PlainGin(isDiscarding: true).Best(hand, PlainGinNeighbours.Melds(hand));
            var state = RummyHandToolsGin.GetOptimalMeldsInOrderedHand(hand, isDiscarding: true);
            Assert.Equal((hand, best.Deadwood, Hands.Text(best.Melds.OrderBy(meld => hand.IndexOf(meld[0])))),
                (hand, state.Deadwood, Hands.Text(state.Melds)));
        }
    }

    [Fact]
    public void A_knock_lays_runs_upwards_and_the_discard_last()
    {
        var hand = new CardsList("KD7H*J5H2C9S9C9DAS3D2S");
        Assert.Equal(8, RummyHandToolsGin.SortHandForKnock(hand).Deadwood);
        Assert.Equal("5H*J7H9S9C9D2CAS3D2SKD", hand.ToString());
    }

    [Theory]
    [InlineData("5H9C6H7H2DKSQS4D4C8S", "", 65)]
    [InlineData("5H6H7H9C2DKSQS4D4C8S", "5H6H7H", 47)]
    [InlineData("9C7H6H5H2DKSQS4D4C8S", "7H6H5H", 47)]
    [InlineData("5H5S5D5C6C7CKSQS8D0H", "5H5S5D 5C6C7C", 38)]
    [InlineData("KSQS9D3H2H*J", "3H2H*J", 29)]
    [InlineData("QH*JAH9D2S", "", 37)]
    // A run after two jokers in a row is still found, and no joker extends a run past the king.
    [InlineData("9SQS*J$J2H3H4H", "QS*J$J 2H3H4H", 9)]
    [InlineData("2C*J$JQDJD", "*J$JQD", 12)]
    [InlineData("9S3H2H*J$J", "2H*J$J", 12)]
    // Of two equal cards, one that is used in a meld can't be used in another.
    [InlineData("5H7C5C6C7C8C9C", "5C6C7C8C9C", 12)]
    public void Melds_only_neighbours_in_the_players_order(string cards, string melds, int deadwood)
    {
        var state = RummyHandToolsGin.GetOptimalMeldsInOrderedHand(new CardsList(cards), isDiscarding: false);
        Assert.Equal((melds, deadwood), (string.Join(' ', state.Melds), state.Deadwood));
    }

    [Fact]
    public void Sorts_cards_as_runs_with_the_ace_low() =>
        Assert.Equal("AC2CKCAH", string.Concat(new CardsList("AHKC2CAC").Order(new AceLowCardRunComparer())));

    private static PlainSearch PlainGin(bool isDiscarding) => new(cards => Value(cards, isDiscarding), _ => false, IsAnyJoker: false);

    /// <summary>The deadwood of the unmelded cards. Melds that leave no card to discard get the worst value.</summary>
    private static int Value(CardsList cards, bool isDiscarding)
    {
        var total = cards.Sum(RummyHandToolsGin.GetCardValue);
        if (!isDiscarding)
            return total;
        return cards.Count == 0 ? int.MaxValue : total - cards.Max(RummyHandToolsGin.GetCardValue);
    }
}
