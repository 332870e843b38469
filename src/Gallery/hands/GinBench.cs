/*
 * A Gin hand that is solved in the order in which it is held, and compared with its best order.
 * Solve marks the discard, draws the melds and decides whether knocking is allowed; Knock then
 * sorts the hand and throws its last card.
 */
using cardGames.models;
using rummy.models;
using rummy.rules;

namespace Gallery.hands;

public sealed class GinBench : CardBench
{
    private readonly GinRulesController rules = new();
    private readonly RummyTable table = new(RummyTable.GIN_NUM_OF_PLAYERS);

    protected override int HandSize => rules.HandSize;

    protected override string Sample => "9S9D9C5H6H7H8HAC2D3SQD";

    protected override CardsList Cards => Decks.Of(1);

    /// <summary>
    /// The pack from Decks has two jokers, which would otherwise be dealt too.
    /// </summary>
    protected override bool IsDealt(Card card) => !card.IsJoker;

    /// <summary>Puts the melds first, and throws the last card.</summary>
    public void Knock()
    {
        // Hand builds a new list at each call, so this one is kept: SortHandForKnock puts it in
        // order, and the cards are then arranged by it.
        var hand = Hand;
        if (RummyHandToolsGin.SortHandForKnock(hand).CanGin)
            Confetti.Play();
        Held.Sort(hand);
        // Must follow the sort, which decides which card is last.
        Throw(Held.Cards[^1]);
        Refresh();
    }

    /// <summary>The melds, the other cards, and last the one to throw.</summary>
    protected override void SortHeld()
    {
        var hand = Hand;
        var state = RummyHandToolsGin.ArrangeOptimalHand(hand, IsDiscarding);
        if (state.DiscardCard is { } discard)
            state.Leftovers.MoveCardToEnd(discard);
        Held.Sort([.. state.Melds.SelectMany(meld => meld), .. state.Leftovers]);
    }

    protected override void Solve(CardsList hand)
    {
        var held = RummyHandToolsGin.GetOptimalMeldsInOrderedHand(hand, IsDiscarding);
        // The copy keeps this search for the best order apart from the hand as held. Its deadwood
        // tells whether sorting would help.
        var best = RummyHandToolsGin.ArrangeOptimalHand(new(hand), IsDiscarding);
        // The end is inclusive: a meld of 4 cards that starts at place 3 ends at 6.
        Lines.Show([.. held.Melds.Zip(held.MeldsIdx, (meld, first) => new HeldMeld(first, first + meld.Count - 1))]);
        Mark(held.DiscardCard);
        ShowDeadwood(held.Deadwood, best.Deadwood);
        // Low deadwood alone isn't enough: the hand must also have a card to discard, since Knock
        // throws one.
        var canKnock = held.CanDiscard && held.Deadwood <= table.MaximumDeadwood;
        Allow(canKnock, held.CanGin ? "Gin!" : canKnock ? $"Knock for {held.Deadwood}" : "Knock");
    }
}
