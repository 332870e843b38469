using cardGames.models;
using rummy.models;

namespace rummy.rules;

public static partial class ContractRummyCalculator_OrderedHand
{
    /// <summary>One use for some cards of the hand.</summary>
    private interface IPiece
    {
        /// <summary>The cards' places in the hand.</summary>
        IEnumerable<int> Places { get; }

        /// <summary>What only one piece can have, on which meld of the table.</summary>
        IEnumerable<(int Meld, string What)> Claims { get; }
    }

    /// <summary>Neighbouring cards of the hand that form a meld.</summary>
    public sealed record IndexedMeld(Meld validMeld, int startIndex, int endIndex) : IPiece
    {
        IEnumerable<int> IPiece.Places => Enumerable.Range(startIndex, endIndex + 1 - startIndex);

        IEnumerable<(int, string)> IPiece.Claims => [];
    }

    /// <summary>A card of the hand that can take the place of a joker on the table.</summary>
    /// <param name="meldIndex">The meld's place among those on the table.</param>
    /// <param name="meldId">The server's id of the meld.</param>
    /// <param name="indexOfJoker">The joker's place in the meld.</param>
    public sealed record IndexedSwitch(int index, int meldIndex, string? meldId, Card replaces, int indexOfJoker) : IPiece
    {
        IEnumerable<int> IPiece.Places => [index];

        IEnumerable<(int, string)> IPiece.Claims => [(meldIndex, $"joker {indexOfJoker}"), (meldIndex, replaces.ToString())];
    }

    /// <summary>One or two cards of the hand that can be laid off on a meld on the table.</summary>
    /// <param name="endIndex">The place of the second card, or of the joker that goes with a card; the same place for one card.</param>
    /// <param name="isRight">At the meld's high end.</param>
    /// <param name="cardsToAdd">The card next to the meld first.</param>
    public sealed record IndexedAdd(int startIndex, int endIndex, bool isRight, int meldIndex, string? meldID, CardsList cardsToAdd) : IPiece
    {
        IEnumerable<int> IPiece.Places => [startIndex, endIndex];

        IEnumerable<(int, string)> IPiece.Claims => [(meldIndex, isRight ? "right" : "left"), (meldIndex, cardsToAdd[0].ToString())];
    }

    /// <summary>A way to use the whole hand.</summary>
    public sealed record IndexedCombo(CardsList orderedHand, List<IndexedMeld> indexedMelds, List<IndexedAdd> indexedAdds,
        List<IndexedSwitch> indexedSwitches, CardsList leftovers)
    {
        public int deadwood => calculateDeadwood(leftovers);

        public List<Meld> GetUnIndexedMeldList() => indexedMelds.ConvertAll(meld => meld.validMeld);
    }
}
