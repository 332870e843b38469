/*
 * Checks the Contract solver for hands whose cards keep their places, where a meld must be made of
 * neighbours. Fixed hands show single rules, and random hands compare the solver with the
 * exhaustive search of PlainNeighbours. The remaining tests put melds on the table and check which
 * cards can replace a joker there or be laid off. Expected strings also fix the order of the
 * results, so a solver that finds the same things in another order fails.
 */
using cardGames.models;
using rummy.models;
using rummy.rules;
using static rummy.rules.ContractRummyCalculator_OrderedHand;

namespace Client.Tests.hands;

/// <summary>Contract and tile hands in the player's own order.</summary>
public class NeighbourTests
{
    /// <summary>
    /// Runs go upwards only, and an ace is low at the start of a run or high at its end, so KHAH2H
    /// is none. A set takes at most four cards, which leaves one of the four jokers before AH over.
    /// </summary>
    [Theory]
    [InlineData("5H6H7H8H", false, "5H6H7H8H", "")]
    [InlineData("6H5H4H", false, "", "6H5H4H")]
    [InlineData("AH2H3HQSKSAS", false, "AH2H3H QSKSAS", "")]
    [InlineData("KHAH2H", false, "", "KHAH2H")]
    [InlineData("*JAH2H3H", false, "AH2H3H", "*J")]
    [InlineData("JHQHKHAH*J", false, "JHQHKHAH", "*J")]
    [InlineData("*J*J$J$JAH", false, "*J$J$JAH", "*J")]
    [InlineData("7H7C7D7S7H", false, "7H7C7D7S", "7H")]
    // Without the need to, no card is left over; with a discard to come, one is.
    [InlineData("5H6H7H8H", true, "5H6H7H", "8H")]
    public void Melds_neighbours(string cards, bool isDiscarding, string melds, string leftovers)
    {
        var best = detectOrderedMeldsAddsSwitches(new CardsList(cards), null, isDiscarding);
        Assert.Equal((melds, leftovers), (string.Join(' ', best.GetUnIndexedMeldList()), best.leftovers.ToString()));
    }

    [Theory]
    [InlineData(4, true)]
    [InlineData(8, false)]
    [InlineData(30, true)]
    public void Finds_the_same_melds_as_the_plain_search(int jokers, bool isDiscarding)
    {
        // One generator serves the whole loop, so the way a hand is held depends on the hands
        // before it. Changing the number of hands or their order changes the later cases too.
        var random = new Random(1);
        foreach (var hand in Hands.Random(2000, 14, decks: 2, jokers).Select(hand => Hands.Held(hand, random)))
        {
            var expected = PlainNeighbours.Best(hand, PlainNeighbours.Melds(hand), isDiscarding);
            var best = detectOrderedMeldsAddsSwitches(hand, [], isDiscarding);
            // Type and position are compared, not only deadwood: where several arrangements are
            // equally good, both searches must settle on the same one.
            Assert.Equal((hand, Places(expected)), (hand, Places(best.indexedMelds)));
        }
    }

    /// <summary>
    /// The number is the joker's index in the meld on the table. In 7H7C*J both missing suits are
    /// offered for the one joker, but not 7H, which the set already holds.
    /// </summary>
    [Theory]
    [InlineData("5H*J7H", Meld.MeldType.RUN, "2C3C9D6H", "6H at 1")]
    [InlineData("5H*J7H*J", Meld.MeldType.RUN, "8H6H", "6H at 1, 8H at 3")]
    [InlineData("7H7C*J", Meld.MeldType.SET, "7S7D7H", "7D at 2, 7S at 2")]
    [InlineData("QHKH*J", Meld.MeldType.RUN, "AH0H", "AH at 2")]
    [InlineData("7H7C7D", Meld.MeldType.SET, "7S", "")]
    public void Switches_jokers_on_the_table(string meld, Meld.MeldType type, string hand, string expected)
    {
        var onTable = new Meld(new CardsList(meld), type) { ID = "12" };
        var switches = getAllSwitchesOrderedHand(new CardsList(hand), [onTable]);
        Assert.Equal(expected, string.Join(", ", switches.Select(found => $"{found.replaces} at {found.indexOfJoker}")));
        Assert.All(switches, found => Assert.Equal(found.indexOfJoker, RummyHandToolsContract.GetJokerIndex(found.replaces, onTable)));
    }

    /// <summary>
    /// Single cards come before pairs in the expected text. A joker can bridge a gap: *J9H fits
    /// behind 7H because the joker stands for the 8. Nothing goes above a high ace or below a low
    /// one.
    /// </summary>
    [Theory]
    [InlineData("5H6H7H", "4H8H9H", "8H right, 4H left, 8H9H right")]
    [InlineData("QHKHAH", "JH2H", "JH left")]
    [InlineData("2H3H4H", "AHKH", "AH left")]
    [InlineData("5H6H*J", "8H", "8H right")]
    [InlineData("5H6H7H", "2C*J9H$J", "*J9H right, $J9H right, *J$J right")]
    [InlineData("7H7C7D", "7S7H", "7S right")]
    [InlineData("7H7C7D7S", "7S", "")]
    public void Lays_off_on_either_end(string meld, string hand, string expected)
    {
        var onTable = new Meld(new CardsList(meld), Meld.MeldType.RUN);
        var adds = getAllAddsOrderedHand(new CardsList(hand), [onTable]);
        Assert.Equal(expected, string.Join(", ", adds.Select(add => $"{add.cardsToAdd} {(add.isRight ? "right" : "left")}")));
    }

    /// <summary>
    /// 33 is three times 11, so both jokers count as much as the ace.
    /// </summary>
    [Fact]
    public void A_card_with_two_jokers_counts_as_the_set_that_it_is_laid_as() =>
        Assert.Equal(33, RummyHandToolsContract.CalcMeldsPoints(detectOrderedMeldsAddsSwitches(new("AH*J$J"), null, false).GetUnIndexedMeldList()));

    [Fact]
    public void Uses_the_melds_on_the_table_once()
    {
        // The hand holds 8H and 6H twice, but the run has one place for an 8 and one joker to
        // replace. The second copies must therefore stay among the leftovers, with QC.
        Meld[] onTable = [new(new CardsList("5H*J7H"), Meld.MeldType.RUN), new(new CardsList("9S9C9D"), Meld.MeldType.SET)];
        var best = detectOrderedMeldsAddsSwitches(new CardsList("KSKDKH8H8H6H6H9HQC"), onTable, isDiscarding: false);
        Assert.Equal("KSKDKH", Assert.Single(best.indexedMelds).validMeld.ToString());
        Assert.Equal(["8H", "9H"], best.indexedAdds.Select(add => add.cardsToAdd.ToString()));
        Assert.Equal("6H", Assert.Single(best.indexedSwitches).replaces.ToString());
        Assert.Equal("8H6HQC", best.leftovers.ToString());
    }

    private static string Places(List<IndexedMeld> melds) => string.Join(' ', melds.Select(meld => $"{meld.validMeld.Type}@{meld.startIndex}-{meld.endIndex}"));
}
