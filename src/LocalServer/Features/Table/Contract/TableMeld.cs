using cardGames.models;
using rummy.models;
using rummy.rules;

namespace LocalServer;

/// <summary>A meld on a Contract or tile table, and what may be done to it.</summary>
/// <param name="Id">The owner's seat letter, then the meld's place on the table, counted from 1.</param>
internal sealed record TableMeld(string Id, CardsList Cards)
{
    internal int Points => RummyHandToolsContract.CalcMeldsPoints([AsMeld]);

    private Meld AsMeld => new(Cards, RummyHandToolsContract.GetMeldType(Cards)!.Value);

    /// <summary>The order counts: a run goes upwards.</summary>
    public static bool IsMeld(CardsList cards) => ContractRummyCalculator_OrderedHand.isMeldValid(cards);

    /// <summary>Writes melds for the wire, where an empty list holds one empty text.</summary>
    /// <param name="before">If given, each meld is followed by whether it has changed since then, and by the cards that have come to it.</param>
    public static Block List(IEnumerable<TableMeld> melds, IReadOnlyList<TableMeld>? before = null)
    {
        return new([.. melds.Select(Entry).DefaultIfEmpty<object>("")]);

        Block Entry(TableMeld meld)
        {
            if (before == null)
                return new(meld.Cards, meld.Id);
            var added = new CardsList(meld.Cards);
            added.RemoveSomeCards(before.FirstOrDefault(each => each.Id == meld.Id)?.Cards ?? []);
            return new(meld.Cards, meld.Id, added.Count > 0, added);
        }
    }

    public static List<TableMeld> Read(Block list) =>
        [.. Enumerable.Range(0, list.Count).Select(list.Inner).Where(entry => entry.Count > 0).Select(entry => new TableMeld(entry.Text(1), new(entry.Text(0))))];

    public bool BelongsTo(string seatLetter) => Id.StartsWith(seatLetter, StringComparison.Ordinal);

    /// <summary>Returns null if the card doesn't fit at that end. Sets grow only on the right, and there a card that can take a joker must do that.</summary>
    public TableMeld? With(Card card, bool isLeft)
    {
        var isSet = AsMeld.Type == Meld.MeldType.SET;
        var isOneCardAndTwoJokers = isSet && Cards.Count == 3 && Cards.Count(each => each.IsJoker) == 2;
        if (isLeft ? isSet : !card.IsJoker && (isOneCardAndTwoJokers || JokerPlaceFor(card) >= 0))
            return null;
        CardsList longer = isLeft ? [card, .. Cards] : [.. Cards, card];
        return IsMeld(longer) ? this with { Cards = longer } : null;
    }

    /// <summary>Returns the place of the joker that the card can replace, or -1.</summary>
    public int JokerPlaceFor(Card card) => card.IsJoker ? -1 : RummyHandToolsContract.GetJokerIndex(card, AsMeld);

    /// <summary>Returns null if the card can replace no joker.</summary>
    public TableMeld? WithoutJoker(Card card) => JokerPlaceFor(card) is >= 0 and var place ? this with { Cards = new(Cards) { [place] = card } } : null;

    public bool Takes(Card card) => JokerPlaceFor(card) >= 0 || With(card, isLeft: false) != null || With(card, isLeft: true) != null;
}
