using cardGames.models;
using rummy.models;

namespace Client.Tests.hands;

/// <summary>Random hands, the same in every run.</summary>
internal static class Hands
{
    public const string AllRanks = "234567890JQKA";

    public static IEnumerable<CardsList> Random(int hands, int size, int decks, int jokers, int seed = 1)
    {
        var random = new Random(seed);
        var codes = Codes(decks, AllRanks).Concat(Jokers(jokers)).ToArray();
        for (int i = 0; i < hands; i++)
        {
            random.Shuffle(codes);
            yield return new CardsList(string.Concat(codes.Take(size)));
        }
    }

    /// <summary>Hands that hold exactly so many jokers. The fewer ranks there are, the more melds.</summary>
    public static IEnumerable<CardsList> WithJokers(int hands, int size, int decks, int jokers, string ranks = AllRanks)
    {
        var random = new Random(1);
        var codes = Codes(decks, ranks).ToArray();
        for (int i = 0; i < hands; i++)
        {
            random.Shuffle(codes);
            string[] hand = [.. codes.Take(size - jokers), .. Jokers(jokers + 1).Skip(i % 2).Take(jokers)];
            random.Shuffle(hand);
            yield return new CardsList(string.Concat(hand));
        }
    }

    /// <summary>Melds with their kinds, to be compared.</summary>
    public static string Text(IEnumerable<Meld> melds) => string.Join(", ", melds.Select(meld => meld.MeldInfo));

    /// <summary>The hand roughly sorted, as players hold it: by suit or rank, with a few cards out of place.</summary>
    public static CardsList Held(CardsList hand, Random random)
    {
        var held = new CardsList(hand);
        if (random.Next(2) == 0)
            held.SortLowToHighSuitFirst();
        else
            held.SortHighToLowRankFirst();
        for (int moves = random.Next(4); moves > 0; moves--)
        {
            var card = held[random.Next(held.Count)];
            held.Remove(card);
            held.Insert(random.Next(held.Count + 1), card);
        }
        return held;
    }

    private static IEnumerable<string> Codes(int decks, string ranks) =>
        Enumerable.Range(0, decks).SelectMany(_ => "CDHS".SelectMany(suit => ranks.Select(rank => $"{rank}{suit}")));

    private static IEnumerable<string> Jokers(int count) => Enumerable.Range(0, count).Select(joker => joker % 2 == 0 ? "*J" : "$J");
}
