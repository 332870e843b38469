/*
 * Checks how melds are compared, created and changed, how the table's model keeps a meld's own key
 * apart from its changeable ID, and how a lay-off is written as text.
 */
using cardGames.models;
using rummy.models;
using static rummy.models.Meld.MeldType;

namespace Client.Tests.tables;

public class MeldTests
{
    [Fact]
    public void Equal_melds_have_the_same_cards_in_any_order()
    {
        Assert.True(Meld("2H3H4H", RUN) == Meld("4H2H3H", RUN));
        Assert.False(Meld("2H3H4H", RUN) == Meld("2H3H4H", SET));
        // Different cards with one hash.
        Assert.Equal(Meld("2C2D$J", SET).GetHashCode(), Meld("4C4D4H", SET).GetHashCode());
        // The hashes are equal, so only a comparison of the cards tells these two apart.
        Assert.False(Meld("2C2D$J", SET) == Meld("4C4D4H", SET));
        // Both have the same two distinct cards, so the comparison has to count duplicates.
        Assert.False(Meld("2C2C3C", SET) == Meld("2C3C3C", SET));
    }

    [Fact]
    public void Needs_three_cards_and_a_kind()
    {
        Assert.Null(rummy.models.Meld.TryToCreateMeld(new CardsList("2H3H"), RUN));
        // Three cards are enough, but without a kind there is still no meld.
        Assert.Null(rummy.models.Meld.TryToCreateMeld(new CardsList("2H3H4H")));
        // The constructor throws where TryToCreateMeld returns null.
        Assert.Throws<ArgumentException>(() => Meld("2H3H", RUN));
    }

    /// <summary>
    /// In the last row only one of the two jokers changes, and the result has two alike.
    /// </summary>
    [Theory]
    [InlineData("5S*J7S", "5S$J7S")]
    [InlineData("5S$J7S", "5S*J7S")]
    [InlineData("5S*J$J", "5S$J$J")]
    public void Interchanges_the_joker(string meld, string expected) => Assert.Equal(expected, Meld(meld, RUN).InterchangeJoker().ToString());

    [Fact]
    public void Melds_on_the_table_keep_their_keys()
    {
        int reconnects = 0;
        var table = new OnTableMeldsModel { ForceReconnect = () => reconnects++ };
        Assert.Equal(["1", "2", "3"], new[] { "2H3H4H", "5C5D5S", "7S8S9S" }.Select(cards => table.AddMeld(Meld(cards, RUN))));

        table.UpdateMeldID("2", "57");
        // The key outlives the removal: the longer meld returns under key 2 but at the end, at
        // index 2 after melds 1 and 3.
        table.RemoveMeldById("2");
        var longer = Meld("5C5D5S5H", SET);
        longer.ID = "57";
        Assert.Equal("2", table.AddMeld(longer, "2"));
        Assert.Equal((2, "2", "57"), (table.GetMeldIndexById("2"), table.GetRummmy51IdByMeldID("57"), table.GetMeldIDByRummmy51Id("2")));
        Assert.Null(table.GetMeldById("9"));

        // An unknown ID throws and also asks for one reconnect, while an unknown key above just
        // gives null.
        Assert.Contains("meld id 99", Assert.Throws<InvalidOperationException>(() => table.GetRummmy51IdByMeldID("99")).Message);
        Assert.Equal(1, reconnects);
    }

    [Fact]
    public void Lay_offs_write_their_side_and_order() =>
        Assert.Equal("0H7L2", new AddOperation(new Card("0H"), "7", attachToLeft: true, 2).ToString());

    /// <summary>
    /// Hides the type's name for calls in this class, which is why TryToCreateMeld is called by its
    /// full name.
    /// </summary>
    private static Meld Meld(string cards, Meld.MeldType type) => new(new CardsList(cards), type);
}
