using cardGames.models;

namespace Client.Tests.hands;

/// <summary>Random hands, the same in every run.</summary>
internal static class Hands
{
    public static IEnumerable<CardsList> Random(int hands, int size, int decks, int jokers, int seed = 1)
    {
        var random = new Random(seed);
        var codes = Enumerable.Range(0, decks).SelectMany(_ => "CDHS".SelectMany(suit => "234567890JQKA".Select(rank => $"{rank}{suit}")))
            .Concat(Enumerable.Range(0, jokers).Select(joker => joker % 2 == 0 ? "*J" : "$J")).ToArray();
        for (int i = 0; i < hands; i++)
        {
            random.Shuffle(codes);
            yield return new CardsList(string.Concat(codes.Take(size)));
        }
    }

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
}
