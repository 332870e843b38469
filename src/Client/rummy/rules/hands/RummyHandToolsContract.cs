using cardGames.models;
using rummy.models;
using static rummy.controllers.GameController;

namespace rummy.rules;

/// <summary>Scores and tests groups of cards in Contract and in the tile game.</summary>
public static class RummyHandToolsContract
{
    private static readonly int handSize = new Rummy51RulesController().HandSize;

    /// <summary>Each card of a run counts with its own value, in whatever order they lie.</summary>
    public static int CalcMeldsPoints(IEnumerable<Meld> melds) =>
        melds.Sum(meld => meld.Type == Meld.MeldType.SET ? SetScore(meld) : Enumerable.Range(0, meld.Count).Sum(at => ValueInRun(meld, at)));

    /// <summary>What the cards are worth as a meld of that kind, also while they aren't one yet. Jokers count as the cards they stand for.</summary>
    public static int FindMeldScore(CardsList cards, Meld.MeldType type) => type == Meld.MeldType.SET ? SetScore(cards) : RunScore(cards);

    /// <summary>The kind of meld that a group of cards could become; null without a real card.</summary>
    public static Meld.MeldType? GetMeldType(IReadOnlyCollection<Card> cards)
    {
        Card[] real = [.. cards.Where(card => !card.IsJoker).Take(2)];
        return real.Length switch
        {
            0 => null,
            1 => cards.Count <= Meld.MAX_SET_SIZE ? Meld.MeldType.SET : Meld.MeldType.RUN,
            _ => real[0].Suit != real[1].Suit ? Meld.MeldType.SET : Meld.MeldType.RUN,
        };
    }

    public static int GetCardValueContract(Card.RankType rank, AceRankMeldMode aceMode) => rank switch
    {
        Card.RankType.Ace => aceMode == AceRankMeldMode.AceLow ? 1 : 11,
        >= Card.RankType.JokerSmall => 15,
        _ => Math.Min((int)rank, 10),
    };

    public static bool IsPartOfValidMeld(Card card1, Card card2)
    {
        if (card1.IsJoker || card2.IsJoker)
            return true;
        if (card1.Suit != card2.Suit)
            return card1.Rank == card2.Rank;
        return Runs.Follows(card1, card2, aceLow: true) || Runs.Follows(card2, card1, aceLow: true)
            || Runs.Follows(card1, card2, aceLow: false) || Runs.Follows(card2, card1, aceLow: false);
    }

    /// <summary>The place of the joker that a card can replace in a meld; -1 if there is none.</summary>
    public static int GetJokerIndex(Card cardModel, Meld actualMeld)
    {
        if (actualMeld.Type == Meld.MeldType.RUN)
            return GetJokerIndexRun(cardModel, actualMeld);
        int joker = actualMeld.FindIndex(card => card.IsJoker);
        if (joker < 0)
            return -1;
        var replaced = new CardsList(actualMeld) { [joker] = cardModel };
        return MeldRules.isSet(replaced) ? joker : -1;
    }

    /// <summary>A hand's best melds, then the other cards, those that could still become a meld side by side.</summary>
    /// <param name="isBeforeDiscard">The hand still holds the card that will be discarded.</param>
    public static CardsList ArrangeOptimalHandContract(CardsList currHand, bool isBeforeDiscard = true)
    {
        var melds = OptimalMeldsCalculator.getOptimumMelds(currHand, isBeforeDiscard).myOptimumMelds;
        var leftovers = RummyHandToolsGin.CardsOutside(melds, currHand);
        if (leftovers.Count == 0 && currHand.Count == handSize + 1 && melds.Find(meld => meld.Count > Meld.MIN_MATCHED_SIZE) is { } meld)
            leftovers = meld.RemoveCardsFromEnd(1);
        Runs.SortByRank(leftovers, aceLow: false);
        RummyHandToolsGin.SortCouples(leftovers);
        return [.. melds.SelectMany(meld => meld), .. leftovers];
    }

    /// <summary>The run is tested with its jokers replaced: one real card with two jokers counts too.</summary>
    private static int GetJokerIndexRun(Card card, Meld run)
    {
        List<Card> replaced = [.. Enumerable.Range(0, run.Count).Select(at => CardInRun(run, at)).OfType<Card>()];
        var place = replaced.IndexOf(card);
        return replaced.Count == run.Count && place >= 0 && run[place].IsJoker && MeldRules.isRun(replaced) ? place : -1;
    }

    /// <summary>The card itself, or the one for which the joker there stands; null if there is none.</summary>
    private static Card? CardInRun(CardsList run, int at) => run[at].IsJoker ? MeldRules.getCardReplacedByJoker(run, at) : run[at];

    private static int ValueInRun(CardsList run, int at) =>
        CardInRun(run, at) is { } card ? GetCardValueContract(card.Rank, at == 0 ? AceRankMeldMode.AceLow : AceRankMeldMode.AceHigh) : 0;

    private static int SetScore(CardsList cards) =>
        cards.Find(card => !card.IsJoker) is { } real ? cards.Count * GetCardValueContract(real.Rank, AceRankMeldMode.AceHigh) : 0;

    /// <summary>Low cards count one more than the card before them: so a group that is no run yet gets the points of one.</summary>
    private static int RunScore(CardsList cards)
    {
        int sum = 0, value = 0;
        for (int i = 0; i < cards.Count; i++)
        {
            var isLowCard = !cards[i].IsJoker && cards[i].Rank < Card.RankType.Ten;
            value = isLowCard && i > 0 ? value + 1 : ValueInRun(cards, i);
            sum += value;
        }
        return sum;
    }
}
