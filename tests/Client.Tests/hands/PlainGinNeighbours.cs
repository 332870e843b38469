/*
 * Builds the reference list of Gin melds that PlainSearch chooses from when the cards must stay in
 * the player's order. Runs walks along the hand once per direction and lets Grow extend a run as
 * far as it goes; Melds then cuts the long runs into shorter ones and adds the sets. The direction
 * lives in isUp, and IsOn, RanksAhead and RanksBehind translate it, so that the walk itself is the
 * same both ways.
 */
using cardGames.models;
using rummy.models;
using static Client.Tests.hands.PlainMelds;
using static rummy.models.Meld.MeldType;

namespace Client.Tests.hands;

/// <summary>Lists the Gin melds of neighbouring cards by walking along the hand: runs upwards, sets, runs downwards.</summary>
internal sealed class PlainGinNeighbours(CardsList hand, bool isUp)
{
    /// <summary>
    /// The order of the list matters, as PlainSearch keeps the first of equally good choices. Four
    /// of a kind also yield their first and last three cards; leaving out a middle card would not
    /// leave neighbours.
    /// </summary>
    public static List<Meld> Melds(CardsList hand) =>
    [
        .. new PlainGinNeighbours(hand, isUp: true).Runs().SelectMany(SubRuns),
        .. Sets(hand).SelectMany(set => set.Count == 3 ? [set] : new Meld[] { set, new(set[..3], SET), new(set[1..], SET) }),
        .. new PlainGinNeighbours(hand, isUp: false).Runs().SelectMany(SubRuns),
    ];

    /// <summary>
    /// Four cards are tried before three. Near the end of the hand Take(4) returns fewer cards,
    /// which is why IsSet checks the count itself.
    /// </summary>
    private static IEnumerable<Meld> Sets(CardsList hand) =>
        from start in Enumerable.Range(0, hand.Count)
        let cards = new[] { 4, 3 }.Select(length => hand.Skip(start).Take(length).ToList()).FirstOrDefault(IsSet)
        where cards != null
        select new Meld(cards, SET);

    /// <summary>
    /// Jokers are ignored here, but a repeated real card spoils the set: 7H7C*J passes, 7H7H*J
    /// doesn't.
    /// </summary>
    private static bool IsSet(List<Card> cards) => cards.Count >= 3 && cards.FindAll(card => !card.IsJoker) is var real
        && real.Distinct().Count() == real.Count && real.TrueForAll(card => card.Rank == real[0].Rank);

    private IEnumerable<Meld> Runs()
    {
        // The run being tried starts at a, and b is the next card to look at. Every path through
        // the body has to move them itself, since the loop has no step of its own.
        for (int a = 0, b = 1; a <= hand.Count - 3;)
        {
            int end = b;
            if (b + 1 >= hand.Count || !InRun(hand[a], hand[b], null))
            {
                (a, b) = (b, b + 1);
                continue;
            }
            if (a + 3 < hand.Count && !hand[a].IsJoker && hand[a + 1].IsJoker && hand[a + 2].IsJoker)
            {
                end = a + 3;
                if (!IsOn(hand[a], hand[end], 3))
                {
                    if (!isUp)
                        yield return new(hand[a..end], SET);
                    (a, b) = (a + 1, a + 3);
                    continue;
                }
            }
            else if (hand[a].IsJoker && hand[b].IsJoker && RanksBehind(hand[++end]) < 2)
            {
                (a, b) = (a + 1, a + 2);
                continue;
            }
            // If the run starts with two jokers, the condition above has already moved end to the
            // card behind them.
            end = Grow(end);
            // IsRun expects rising ranks, so it can check only the upward walk.
            if (end - a >= 2 && (!isUp || IsRun(hand[a..(end + 1)])))
                yield return new(hand[a..(end + 1)], RUN);
            // The last card may also start the next run: 5H6H*J9C0C gives 5H6H*J and then *J9C0C.
            // The loop below steps back so that a pair of jokers at the end is reused as a whole.
            a = end;
            while (hand[a].IsJoker && hand[a - 1].IsJoker)
                a--;
            b = a + 1;
        }
    }

    /// <summary>
    /// Returns the index of the last card that still belongs to the run.
    /// </summary>
    private int Grow(int end)
    {
        while (end + 1 < hand.Count && (hand[end].IsJoker || RanksAhead(hand[end]) > 0))
        {
            if (!hand[end].IsJoker && hand[end + 1].IsJoker)
            {
                int jokers = hand.Skip(end + 1).TakeWhile(card => card.IsJoker).Count(), behind = end + jokers + 1;
                // If the card behind the jokers doesn't fit, the run takes only as many jokers as
                // there are ranks left: upwards from QH that is one, for the king.
                if (behind == hand.Count || !IsOn(hand[end], hand[behind], jokers + 1))
                    return end + Math.Min(jokers, RanksAhead(hand[end]));
                end = behind;
            }
            if (end + 1 == hand.Count || !InRun(hand[end], hand[end + 1], hand[end - 1]))
                break;
            end++;
        }
        return end;
    }

    /// <summary>
    /// Behind a joker, the card before it decides: after 5H*J upwards only 7H fits. A joker that
    /// starts the run has no such card, so there must merely be a rank for it to stand for;
    /// upwards, none precedes the ace.
    /// </summary>
    private bool InRun(Card left, Card right, Card? last) =>
        left.IsJoker ? (last is null ? right.IsJoker || RanksBehind(right) > 0 : IsOn(last, right, 2))
        : right.IsJoker ? RanksAhead(left) > 0 : IsOn(left, right, 1);

    private static bool IsRun(List<Card> cards)
    {
        // The rank that the first place stands for, jokers included: 5 for *J6H7H. At least one
        // card must be real.
        int first = cards.FindIndex(card => !card.IsJoker), lowest = Rank(cards[first]) - first;
        return cards.Count(card => !card.IsJoker) >= (cards.Count == 3 ? 2 : 1) && lowest >= 1 && lowest + cards.Count <= 15
            && cards.Index().All(place => place.Item.IsJoker || IsAbove(cards[first], place.Item, place.Index - first));
    }

    private bool IsOn(Card from, Card to, int ranks) => IsAbove(from, to, isUp ? ranks : -ranks);

    private int RanksAhead(Card card) => isUp ? 13 - Rank(card) : Rank(card) - 1;

    /// <summary>
    /// From ace to king there are 12 steps: upwards a 9 has 4 ranks ahead and 8 behind.
    /// </summary>
    private int RanksBehind(Card card) => 12 - RanksAhead(card);
}
