using cardGames.models;
using rummy.rules;

namespace LocalServer;

/// <summary>What the computer can put on the table in one turn.</summary>
/// <param name="Steps">In the words of a prepared deal's moves, without the discard.</param>
/// <param name="After">The turn after them, in which a discard is allowed.</param>
internal sealed record ContractPlan(IReadOnlyList<string> Steps, ContractTurn After)
{
    internal int CardsLeft => After.Hand.Count;

    /// <summary>Returns the plan that leaves the fewest cards, of a few that differ in what comes first.</summary>
    public static ContractPlan Best(ContractTurn turn)
    {
        var nothing = new ContractPlan([], turn);
        Func<ContractPlan, ContractPlan?>[][] orders =
        [
            [TakeJoker, LayMelds, LayOffCard, LayOffJoker],
            [LayMelds, LayOffCard, LayOffJoker],
            [TakeJoker, LayOffCard, LayMelds, LayOffJoker],
        ];
        return orders.Select(nothing.Continued).Where(plan => !plan.After.IsIncomplete).Append(nothing).MinBy(plan => plan.CardsLeft)!;
    }

    /// <summary>Returns the melds of a hand from which a card is still to be thrown.</summary>
    public static List<CardsList> MeldsIn(CardsList hand) =>
        [.. OptimalMeldsCalculator.getOptimumMelds(hand, isBeforeDiscard: true).myOptimumMelds.Select(meld => new CardsList(meld)).Where(TableMeld.IsMeld)];

    /// <summary>Returns the cards that are in none of the hand's melds.</summary>
    public static CardsList LooseIn(CardsList hand)
    {
        var loose = new CardsList(hand);
        loose.RemoveSomeCards(MeldsIn(hand).SelectMany(meld => meld));
        return loose;
    }

    private static ContractPlan? LayMelds(ContractPlan plan)
    {
        var laid = plan;
        foreach (var meld in MeldsIn(plan.After.Hand))
        {
            // A card must stay for the discard, so the last meld may have to give one up.
            CardsList cards = meld.Count < laid.CardsLeft ? meld : [.. meld.SkipLast(1)];
            laid = laid.Then($"meld {cards}", laid.After.Lay(cards)) ?? laid;
        }
        return laid.CardsLeft < plan.CardsLeft ? laid : null;
    }

    private static ContractPlan? TakeJoker(ContractPlan plan) =>
        plan.FirstAllowed(plan.After.Hand, (card, meld, place) => plan.Then($"switch {card} {place}", plan.After.Switch(card, meld)));

    private static ContractPlan? LayOffCard(ContractPlan plan) => plan.LayOff(plan.After.Hand.Where(card => !card.IsJoker));

    /// <summary>A joker is worth more in the hand, unless it has to be played or the round can be won with it.</summary>
    private static ContractPlan? LayOffJoker(ContractPlan plan)
    {
        var jokers = plan.After.Hand.FindAll(card => card.IsJoker);
        return plan.After.JokersOwed > 0 || plan.CardsLeft - jokers.Count <= 1 ? plan.LayOff(jokers) : null;
    }

    /// <summary>Again and again makes the first of the moves that is possible.</summary>
    private ContractPlan Continued(Func<ContractPlan, ContractPlan?>[] moves)
    {
        var plan = this;
        while (plan.CardsLeft > 1 && moves.Select(move => move(plan)).FirstOrDefault(next => next != null) is { } longer)
            plan = longer;
        return plan;
    }

    private ContractPlan? LayOff(IEnumerable<Card> cards) => FirstAllowed(cards, (card, meld, place) =>
        Then($"add {card} {place} right", After.LayOff(card, meld, isLeft: false)) ?? Then($"add {card} {place} left", After.LayOff(card, meld, isLeft: true)));

    private ContractPlan? FirstAllowed(IEnumerable<Card> cards, Func<Card, TableMeld, int, ContractPlan?> move) => After.IsContractMet
        ? cards.SelectMany(card => After.Melds.Select((meld, index) => move(card, meld, index + 1))).FirstOrDefault(plan => plan != null)
        : null;

    private ContractPlan? Then(string step, ContractTurn? after) => after == null ? null : new([.. Steps, step], after);
}
