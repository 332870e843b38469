using cardGames.models;

namespace cardGames.utils;

public static class CardGamesFormatUtils
{
    /// <summary>The codes of the cards, the highest suit and rank first.</summary>
    public static string FormatHand(CardsList cards, string? delimiter = ",")
    {
        var sorted = new CardsList(cards);
        sorted.SortHighToLowSuitFirst();
        return string.Join(delimiter, sorted);
    }
}
