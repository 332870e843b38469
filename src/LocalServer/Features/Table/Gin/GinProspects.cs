using System.Numerics;
using cardGames.models;

namespace LocalServer;

/// <summary>
/// Weighs the cards of a hand where only a gin wins. Low deadwood is no guide there: three melds of three leave one card, yet may never become a gin.
/// It lists the gin hands that are nearest and can still be completed. A set of cards is a mask with one bit for each card of the plain pack.
/// </summary>
internal sealed class GinProspects
{
    /// <summary>Each card that a gin lacks multiplies its weight by this.</summary>
    private const double WeightPerMissingCard = .1;

    /// <summary>Gins that lack more than this many cards beyond the nearest one are left out.</summary>
    private const int Horizon = 1;

    private const int Suits = 4;
    private const int Ranks = 13;

    /// <summary>Runs of six and more are left out, since they split into shorter ones.</summary>
    private static readonly ulong[] allMelds = [.. Runs(3), .. Runs(4), .. Runs(5), .. Sets()];

    private static readonly Dictionary<Card, ulong> bits = CardPacks.Plain.Index().ToDictionary(each => each.Item, each => 1UL << each.Index);

    private readonly (ulong Cards, int Missing)[] melds;
    private readonly List<(ulong Cards, double Weight)> gins = [];

    /// <param name="hand">Its jokers are not counted: they bring every gin equally near.</param>
    /// <param name="gone">The cards that can't come any more.</param>
    public GinProspects(IEnumerable<Card> hand, IEnumerable<Card> gone, int handSize)
    {
        var held = MaskOf(hand);
        var lost = MaskOf(gone) & ~held;
        melds = [.. allMelds.Where(meld => (meld & lost) == 0).Select(meld => (meld, Missing: BitOperations.PopCount(meld & ~held))).OrderBy(meld => meld.Missing)];
        var nearest = 0;
        while (nearest < handSize && !Gins(0, 0, handSize, nearest).Any())
            nearest++;
        foreach (var gin in Gins(0, 0, handSize, nearest + Horizon))
            gins.Add((gin, Math.Pow(WeightPerMissingCard, BitOperations.PopCount(gin & ~held))));
    }

    /// <summary>Returns the share of the prospects, from 0 to 1, that is lost without this card.</summary>
    public double ShareOf(Card card)
    {
        var bit = bits.GetValueOrDefault(card);
        return gins.Count == 0 ? 0 : gins.Sum(gin => (gin.Cards & bit) == 0 ? 0 : gin.Weight) / gins.Sum(gin => gin.Weight);
    }

    private static ulong MaskOf(IEnumerable<Card> cards) => cards.Aggregate(0UL, (mask, card) => mask | bits.GetValueOrDefault(card));

    private static IEnumerable<ulong> Runs(int length) =>
        from suit in Enumerable.Range(0, Suits)
        from lowest in Enumerable.Range(0, Ranks - length + 1)
        select ((1UL << length) - 1) << (suit * Ranks + lowest);

    private static IEnumerable<ulong> Sets()
    {
        for (var rank = 0; rank < Ranks; rank++)
        {
            var cards = Enumerable.Range(0, Suits).Select(suit => 1UL << (suit * Ranks + rank)).ToList();
            var four = cards.Aggregate((a, b) => a | b);
            yield return four;
            foreach (var card in cards)
                yield return four & ~card;
        }
    }

    /// <summary>Returns each way to add exactly <paramref name="room"/> cards to those taken, with the melds from <paramref name="first"/> on.</summary>
    private IEnumerable<ulong> Gins(int first, ulong taken, int room, int mayLack)
    {
        for (var index = first; index < melds.Length && melds[index].Missing <= mayLack; index++)
        {
            var (cards, missing) = melds[index];
            var left = room - BitOperations.PopCount(cards);
            if ((cards & taken) != 0 || left is < 0 or 1 or 2)
                continue;
            foreach (var gin in left == 0 ? [taken | cards] : Gins(index + 1, taken | cards, left, mayLack - missing))
                yield return gin;
        }
    }
}
