using cardGames.models;
using rummy.models;

namespace Client.Tests.hands;

/// <summary>The plain search for the best melds of a hand: it tries them in every order. Slow, but easy to follow.</summary>
/// <param name="Value">What the cards left over are worth.</param>
/// <param name="GoesOut">Cards left over that let the player go out: they win over anything found before them.</param>
/// <param name="IsAnyJoker">Any joker of the hand serves for a joker in a meld.</param>
internal sealed record PlainSearch(Func<CardsList, int> Value, Func<CardsList, bool> GoesOut, bool IsAnyJoker)
{
    /// <summary>Only less deadwood than this is worth an arrangement.</summary>
    public int WorthNothing { get; init; } = 130;

    public sealed record Choice(List<Meld> Melds, int Deadwood, CardsList Leftovers);

    public Choice Best(CardsList hand, List<Meld> melds)
    {
        var best = Better(new Choice([], WorthNothing, hand), Leave(hand));
        // The first meld stays in the list: a hand from two decks can hold it twice.
        for (int first = 0; first < melds.Count && best.Deadwood > 0 && !GoesOut(best.Leftovers); first++)
            best = Better(best, Take(melds[first], hand, melds[first..]));
        return best;
    }

    private Choice Search(CardsList cards, List<Meld> melds)
    {
        var available = melds.FindAll(meld => Holds(cards, meld));
        return available.Count == 0 || cards.Count <= 2
            ? Leave(cards)
            : available.Aggregate(new Choice([], WorthNothing, cards), (best, meld) => Better(best, Take(meld, cards, available)));
    }

    private Choice Leave(CardsList cards) => new([], Value(cards), cards);

    private Choice Take(Meld meld, CardsList cards, List<Meld> available)
    {
        var choice = Search(Without(cards, meld), available);
        return choice with { Melds = [meld, .. choice.Melds] };
    }

    private Choice Better(Choice best, Choice choice) => choice.Deadwood < best.Deadwood || GoesOut(choice.Leftovers) ? choice : best;

    private bool Serves(Card card, Card wanted) => card == wanted || (IsAnyJoker && card.IsJoker && wanted.IsJoker);

    private bool Holds(CardsList cards, Meld meld) =>
        meld.TrueForAll(wanted => cards.Count(card => Serves(card, wanted)) >= meld.Count(card => Serves(card, wanted)));

    private CardsList Without(CardsList cards, Meld meld)
    {
        var rest = new CardsList(cards);
        foreach (var wanted in meld)
            rest.RemoveAt(rest.FindIndex(card => Serves(card, wanted)));
        return rest;
    }
}
