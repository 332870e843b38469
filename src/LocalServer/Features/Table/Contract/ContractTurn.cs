using cardGames.models;

namespace LocalServer;

/// <summary>
/// A turn between the draw and the discard. It never changes: a move returns the turn after it, or null if the rules forbid the move.
/// So the referee keeps an earlier one for undo, and the computer can try its moves out. The cards of a move must be in the hand.
/// </summary>
/// <param name="Owner">The seat letter of the player on turn.</param>
/// <param name="Contract">The points that his melds must reach before he may lay off or switch; 0 for none.</param>
internal sealed record ContractTurn(string Owner, int Contract, CardsList Hand, IReadOnlyList<TableMeld> Melds)
{
    /// <summary>The card that was picked up and may not be thrown back; empty if there is none.</summary>
    public string Barred { get; init; } = "";

    /// <summary>The jokers that were taken from the table and are still to be played.</summary>
    public int JokersOwed { get; init; }

    public bool HasLaidMeld { get; init; }

    internal bool IsContractMet => Melds.Where(meld => meld.BelongsTo(Owner)).Sum(meld => meld.Points) >= Contract;

    /// <summary>True if no discard would be allowed without more moves or an undo.</summary>
    internal bool IsIncomplete => Hand.TrueForAll(card => JudgeDiscard(card) != MoveStatus.Ok);

    /// <summary>Notes that the card, which the hand holds already, came from the pile. With a twin nobody could tell which of the two is thrown.</summary>
    public ContractTurn AfterPickUp(Card card) => Hand.Count(card.Equals) > 1 ? this : this with { Barred = card.ToString() };

    public bool Holds(CardsList cards) => cards.TrueForAll(card => cards.Count(card.Equals) <= Hand.Count(card.Equals));

    public ContractTurn? Lay(CardsList cards) => TableMeld.IsMeld(cards) && cards.Count < Hand.Count
        ? Without(cards) with { Melds = [.. Melds, new($"{Owner}{Melds.Count + 1}", cards)], HasLaidMeld = true }
        : null;

    public ContractTurn? LayOff(Card card, TableMeld meld, bool isLeft) => Hand.Count > 1 && meld.With(card, isLeft) is { } longer && IsContractMet
        ? Without([card]) with { Melds = Replacing(longer) }
        : null;

    /// <summary>The joker becomes the last card of the hand.</summary>
    public ContractTurn? Switch(Card card, TableMeld meld) => meld.WithoutJoker(card) is { } changed && IsContractMet
        ? this with { Hand = [.. Without([card]).Hand, meld.Cards[meld.JokerPlaceFor(card)]], Melds = Replacing(changed), JokersOwed = JokersOwed + 1 }
        : null;

    public MoveStatus JudgeDiscard(Card card)
    {
        if (Hand.Count == 1)
            return MoveStatus.Ok;
        if (HasLaidMeld && !IsContractMet)
            return MoveStatus.IllegalContract;
        if (card.ToString() == Barred)
            return MoveStatus.IllegalDiscard;
        return JokersOwed > 0 ? MoveStatus.IllegalSwitchDiscard : MoveStatus.Ok;
    }

    private ContractTurn Without(CardsList cards)
    {
        var rest = new CardsList(Hand);
        rest.RemoveSomeCards(cards);
        return this with { Hand = rest, JokersOwed = Math.Max(0, JokersOwed - cards.Count(card => card.IsJoker)) };
    }

    private TableMeld[] Replacing(TableMeld changed) => [.. Melds.Select(meld => meld.Id == changed.Id ? changed : meld)];
}
