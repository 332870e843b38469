/*
 * Checks OptimalMeldsCalculator on Contract hands, first with known results and then against a
 * slow search over random hands. Melds and deadwood are compared together, since a right total can
 * hide a wrong choice of melds.
 */
using cardGames.models;
using rummy.controllers;
using rummy.models;
using rummy.rules;

namespace Client.Tests.hands;

public class ContractHandTests
{
    [Theory]
    [InlineData("AC2C3CQHKHAH7D", true, "AC2C3C QHKHAH", 7)]
    [InlineData("KCAC2C5D5S", true, "", 33)]
    // The same run twice, from two decks.
    [InlineData("5H6H7H5H6H7H2CKD", true, "5H6H7H 5H6H7H", 12)]
    // Before the discard a single card left over wins against two cheaper ones, after it it doesn't.
    [InlineData("AH2H2C2D3H3C3D3S", true, "3C3D3H3S 2C2D2H", 11)]
    [InlineData("AH2H2C2D3H3C3D3S", false, "3C3D3S AH2H3H", 4)]
    // Three jokers: each is used once.
    [InlineData("5C6C9D0DKHKS*J$J*J2S", true, "KHKS*J 9D0D*J 5C6C$J", 2)]
    [InlineData("2C", true, "", 2)]
    public void Melds_a_hand_in_any_order(string cards, bool isBeforeDiscard, string melds, int deadwood)
    {
        // The deadwood still includes the card to be discarded: with 2C and KD left over it is 12,
        // even before the discard.
        var best = OptimalMeldsCalculator.getOptimumMelds(new CardsList(cards), isBeforeDiscard);
        Assert.Equal((melds, deadwood), (string.Join(' ', best.myOptimumMelds), best.myDeadwood));
    }

    [Theory]
    [InlineData(0, true, Hands.AllRanks)]
    [InlineData(1, true, Hands.AllRanks)]
    [InlineData(2, true, Hands.AllRanks)]
    [InlineData(2, false, Hands.AllRanks)]
    [InlineData(6, true, Hands.AllRanks)]
    // Many of these can go out.
    [InlineData(1, true, "A2QK")]
    [InlineData(3, true, "A23QK")]
    [InlineData(2, false, "A2QK")]
    public void Finds_the_same_melds_as_the_plain_search(int jokers, bool isBeforeDiscard, string ranks)
    {
        // Values an ace as high, and lets a hand go out with one card left before the discard but
        // with none after it.
        var plain = new PlainSearch(
            cards => cards.Sum(card => RummyHandToolsContract.GetCardValueContract(card.Rank, GameController.AceRankMeldMode.AceHigh)),
            cards => cards.Count == (isBeforeDiscard ? 1 : 0), IsAnyJoker: true);
        foreach (var hand in Hands.WithJokers(1000, 14, decks: 2, jokers, ranks))
        {
            var melds = PlainMelds.Contract(hand);
            // The hand stands on both sides of the comparison so that a failure names it. The
            // lists of possible melds must agree before the best choice among them is looked at.
            Assert.Equal((hand, Hands.Text(melds)), (hand, Hands.Text(HandMelds.In(hand, new(hand), GameType.Contract).Select(meld => meld.ToMeld()))));
            // With more, the plain search takes too long.
            if (melds.Count > 40)
                continue;
            var expected = plain.Best(hand, melds);
            var best = OptimalMeldsCalculator.getOptimumMelds(hand, isBeforeDiscard);
            Assert.Equal((hand, expected.Deadwood, AnyJoker(expected.Melds)), (hand, best.myDeadwood, AnyJoker(best.myOptimumMelds)));
        }
    }

    /// <summary>
    /// Either joker can fill the same place, so two equally good answers may differ only in which
    /// one they use. Writing both alike keeps that from failing.
    /// </summary>
    private static string AnyJoker(List<Meld> melds) => Hands.Text(melds).Replace("$J", "*J");
}
