using cardGames.models;

namespace Gallery.hands;

/// <summary>Hands as people type them: "5h 9C 10d *J". Blanks, commas and small letters don't matter.</summary>
public static class HandText
{
    public static string Write(IEnumerable<Card> cards) => string.Join(' ', cards);

    /// <summary>Null if the text is no hand; <paramref name="fault"/> then says why.</summary>
    /// <param name="goesOn">More is being typed, so the last card can still lack its suit.</param>
    public static CardsList? Read(string text, bool goesOn, out string fault)
    {
        fault = "";
        var words = text.ToUpperInvariant().Replace("10", "0").Split([' ', ','], StringSplitOptions.RemoveEmptyEntries);
        var codes = words.SelectMany(word => word.Chunk(2)).Select(code => new string(code)).ToList();
        if (goesOn && codes is [.., { Length: 1 }])
            codes.RemoveAt(codes.Count - 1);
        if (codes.Find(code => ReadCard(code) == null) is { } wrong)
        {
            fault = $"“{wrong}” is no card. Write the rank, then the suit: 5H, 10S, *J.";
            return null;
        }
        return new(codes.Select(code => ReadCard(code)!));
    }

    private static Card? ReadCard(string code)
    {
        try
        {
            var card = new Card(code);
            return card.IsJoker == card.Rank >= Card.RankType.JokerSmall ? card : null;
        }
        catch (FormatException)
        {
            return null;
        }
    }
}
