using cardGames.models;
using rummy.models;
using rummy.rules;

namespace Client.Tests.hands;

public class GinHandTests
{
    [Theory]
    // A run, a set and the discard; among equally high cards the last one goes.
    [InlineData("5H9C6HKD7H9D2S9HQSAC3D", true, "5H6H7H 9C9D9H", "KD", 16)]
    // The ace stands low only.
    [InlineData("QHKHAH2C3CAC8D8S0D4S", false, "AC2C3C", null, 51)]
    // Everything melds, but one card must stay for the discard.
    [InlineData("AH2H3H4H5C5D5S9H0HJHQH", true, "AH2H3H4H 9H0HJH 5C5D5S", "QH", 0)]
    // A joker fills a gap, or stands behind the last card but never behind the king.
    [InlineData("4D6D*J2CKHQS8S0C9HAS", false, "4D*J6D", null, 50)]
    [InlineData("JHQH*J$J2C5D8S6H3S9C", false, "$JJHQH*J", null, 33)]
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
    [InlineData(11, 0, 3000)]
    [InlineData(10, 0, 3000)]
    [InlineData(11, 2, 3000)]
    public void Finds_the_same_melds_as_the_plain_search(int size, int jokers, int hands)
    {
        bool isDiscarding = size == 11;
        var plain = PlainGin(isDiscarding);
        foreach (var hand in Hands.Random(hands, size, decks: 1, jokers))
        {
            Runs.SortByRank(hand, aceLow: true);
            var candidates = HandMelds.In(hand, new HandKinds(hand), GameType.Gin);
            if (candidates.Length > 40)
                continue;
            var best = plain.Best(hand, [.. candidates.Select(meld => meld.ToMeld())]);
            var state = RummyHandToolsGin.ArrangeOptimalHand(new CardsList(hand), isDiscarding);
            Assert.Equal((hand, best.Deadwood, string.Join(' ', best.Melds)), (hand, state.Deadwood, string.Join(' ', state.Melds)));
        }
    }

    [Fact]
    public void No_other_melds_would_leave_less_deadwood()
    {
        foreach (var hand in Hands.Random(500, 11, decks: 1, jokers: 0, seed: 2))
            Assert.Equal((hand, AllGinMelds.LeastDeadwood(hand, true)), (hand, RummyHandToolsGin.ArrangeOptimalHand(new(hand), true).Deadwood));
    }

    [Theory]
    [InlineData("5H9C6H7H2DKSQS4D4C8S", "", 65)]
    [InlineData("5H6H7H9C2DKSQS4D4C8S", "5H6H7H", 47)]
    [InlineData("9C7H6H5H2DKSQS4D4C8S", "7H6H5H", 47)]
    [InlineData("5H5S5D5C6C7CKSQS8D0H", "5H5S5D 5C6C7C", 38)]
    [InlineData("KSQS9D3H2H*J", "3H2H*J", 29)]
    [InlineData("QH*JAH9D2S", "", 37)]
    public void Melds_only_neighbours_in_the_players_order(string cards, string melds, int deadwood)
    {
        var state = RummyHandToolsGin.GetOptimalMeldsInOrderedHand(new CardsList(cards), isDiscarding: false);
        Assert.Equal((melds, deadwood), (string.Join(' ', state.Melds), state.Deadwood));
    }

    private static PlainSearch PlainGin(bool isDiscarding) => new(cards => Value(cards, isDiscarding), _ => false, IsAnyJoker: false);

    /// <summary>Where nothing is left to discard, the melds aren't worth having.</summary>
    private static int Value(CardsList cards, bool isDiscarding) => !isDiscarding ? cards.Sum(RummyHandToolsGin.GetCardValue)
        : cards.Count == 0 ? int.MaxValue : cards.Sum(RummyHandToolsGin.GetCardValue) - cards.Max(RummyHandToolsGin.GetCardValue);
}
