/*
 * Checks the scoring and the rules of Contract melds one function at a time: points, joker places,
 * kinds of meld, validity and the discard. Cards are written as text, with *J and $J for the two
 * jokers and 0 for the ten.
 */
using cardGames.models;
using rummy.models;
using rummy.rules;
using static rummy.models.Meld.MeldType;
using static rummy.rules.ContractRummyCalculator_OrderedHand;

namespace Client.Tests.hands;

public class ContractPointsTests
{
    /// <summary>
    /// A joker counts as the card it stands for: 5C*J7C*J is 5 + 6 + 7 + 8 = 26. The ace is worth 1
    /// below a two, but 11 above a king or in a set. KC*J*J*J stops at the ace, 10 + 11, as no card
    /// follows it.
    /// </summary>
    [Theory]
    [InlineData("AC2C3C", RUN, 6)]
    [InlineData("QCKCAC", RUN, 31)]
    [InlineData("*J2C3C", RUN, 6)]
    [InlineData("QCKC*J", RUN, 31)]
    [InlineData("5C*J7C*J", RUN, 26)]
    [InlineData("KCKDKH*J", SET, 40)]
    [InlineData("5C5D*J", SET, 15)]
    [InlineData("AC*JAD", SET, 33)]
    [InlineData("KC*J*J*J", RUN, 21)]
    [InlineData("7H6H5H", RUN, 18)]
    public void Scores_melds(string cards, Meld.MeldType type, int points) =>
        Assert.Equal(points, RummyHandToolsContract.CalcMeldsPoints([new Meld(new CardsList(cards), type)]));

    /// <summary>
    /// Counted upwards from the first card, 7 + 8 + 9, whereas CalcMeldsPoints gives the same three
    /// cards 18.
    /// </summary>
    [Fact]
    public void A_selection_that_is_no_run_yet_counts_as_if_it_rose() => Assert.Equal(24, RummyHandToolsContract.FindMeldScore(new("7H6H5H"), RUN));

    /// <summary>
    /// Places count from 0, and -1 means that no joker stands for the card. In 5H*J*J the jokers
    /// are 6 and 7, so 7H takes place 2.
    /// </summary>
    [Theory]
    [InlineData("5H*J*J", "7H", 2)]
    [InlineData("5H*J7H", "7H", -1)]
    [InlineData("5H*J8H", "6H", -1)]
    [InlineData("KH*J*J", "AH", -1)]
    public void Finds_the_joker_that_a_card_replaces_in_a_run(string run, string card, int place) =>
        Assert.Equal(place, RummyHandToolsContract.GetJokerIndex(new Card(card), new Meld(new CardsList(run), RUN)));

    /// <summary>
    /// Four cards can still be a set, but a fifth exceeds the four suits and makes it a run. Jokers
    /// alone give null, as nothing tells the kind.
    /// </summary>
    [Theory]
    [InlineData("7H*J*J*J*J", RUN)]
    [InlineData("7H*J*J*J", SET)]
    [InlineData("7H*J7C", SET)]
    [InlineData("7H*J9H", RUN)]
    [InlineData("*J$J*J", null)]
    public void Guesses_the_kind_of_meld(string cards, Meld.MeldType? type) =>
        Assert.Equal(type, RummyHandToolsContract.GetMeldType(new CardsList(cards)));

    [Theory]
    [InlineData("AH2H", true)]
    [InlineData("KHAH", true)]
    [InlineData("5H5C", true)]
    [InlineData("5H*J", true)]
    [InlineData("5H5H", false)]
    [InlineData("5H7H", false)]
    [InlineData("5H6C", false)]
    public void Tells_whether_two_cards_can_share_a_meld(string cards, bool expected)
    {
        var pair = new CardsList(cards);
        Assert.Equal(expected, RummyHandToolsContract.IsPartOfValidMeld(pair[0], pair[1]));
        // Asked both ways round, because the answer must not depend on which card comes first.
        Assert.Equal(expected, RummyHandToolsContract.IsPartOfValidMeld(pair[1], pair[0]));
    }

    /// <summary>
    /// The order of the cards counts here. An ace may begin or end a run, but nothing can follow it
    /// at the top, and it can't stand at both ends. A set takes no suit twice and no fifth card.
    /// </summary>
    [Theory]
    [InlineData("5H*J*J8H", true)]
    [InlineData("5H*J*J", true)]
    [InlineData("*J*JAHKH", false)]
    [InlineData("KHAH2H", false)]
    [InlineData("QHKHAH*J", false)]
    [InlineData("AH2H3H4H5H6H7H8H9H0HJHQHKHAH", false)]
    [InlineData("7H7H7C", false)]
    [InlineData("7H7C7D7S*J", false)]
    [InlineData("*J$J*J", false)]
    public void Tests_melds(string cards, bool expected) => Assert.Equal(expected, isMeldValid(new CardsList(cards)));

    /// <summary>
    /// A joker weighs 25, so the first row has 10 + 25 + 11 + 10 = 56, and 31 without the joker.
    /// The card to discard is still the ace, and a joker is given up only when nothing else is
    /// left. Among equal tens the last one goes.
    /// </summary>
    [Theory]
    [InlineData("KC*JAC0D", 56, 31, "AC")]
    [InlineData("KCQC0D", 30, 20, "0D")]
    [InlineData("*J$J", 50, 25, "$J")]
    [InlineData("", 0, 0, null)]
    public void Discards_the_highest_card_but_keeps_jokers(string leftovers, int deadwood, int withoutHighest, string? discard)
    {
        var cards = new CardsList(leftovers);
        Assert.Equal((deadwood, withoutHighest), (calculateDeadwood(cards), calculateDeadwoodIfDiscardHighest(cards)));
        Assert.Equal(discard, getHighestDeadwoodCard(cards, allowChoosingJoker: false)?.ToString());
    }

    [Fact]
    public void Arranges_a_whole_hand()
    {
        var arranged = RummyHandToolsContract.ArrangeOptimalHandContract(new CardsList("9S5H2C6HKDKC7HKS4D8H4SJD0C3D"));
        // The melds come first, followed by the cards left over in rising rank. The spaces only
        // make the expected text readable and are removed before comparing.
        Assert.Equal("5H6H7H8H KCKDKS 2C3D4D4S9S0CJD".Replace(" ", ""), arranged.ToString());
    }
}
