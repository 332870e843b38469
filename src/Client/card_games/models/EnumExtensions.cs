/*
 * Turns card ranks and suits into text. The SingleChar methods write the codes that Card.ToString
 * joins and Card's constructor parses back, so a changed character must change on both sides.
 */
using common;

namespace cardGames.models;

public static class EnumExtensions
{
    /// <summary>
    /// Two to Nine print their enum number, so Seven gives "7"; Ten is "0" to keep the code one
    /// character long. An undefined rank gives null.
    /// </summary>
    public static string? SingleChar(this Card.RankType rank) => rank switch
    {
        >= Card.RankType.Two and <= Card.RankType.Nine => ((int)rank).ToString(),
        Card.RankType.Ten => "0",
        Card.RankType.Jack => "J",
        Card.RankType.Queen => "Q",
        Card.RankType.King => "K",
        Card.RankType.Ace => "A",
        Card.RankType.JokerSmall => "*",
        Card.RankType.JokerBig => "$",
        _ => null,
    };

    /// <summary>
    /// "J" is the joker suit here but the jack as a rank; position tells them apart, as in "JH" and
    /// "*J".
    /// </summary>
    public static string? SingleChar(this Card.SuitType suit) => suit switch
    {
        Card.SuitType.Clubs => "C",
        Card.SuitType.Diamonds => "D",
        Card.SuitType.Hearts => "H",
        Card.SuitType.Spades => "S",
        Card.SuitType.Joker => "J",
        _ => null,
    };

    /// <summary>The rank as players of this brand read it; tiles have numbers in place of the court cards.</summary>
    public static string? GetCardRankStringForUser(this Card.RankType rank, MultiAppManager.App app) => (app, rank) switch
    {
        (MultiAppManager.App.None, _) => null,
        (_, Card.RankType.Ten) => "10",
        (MultiAppManager.App.Tessora, Card.RankType.Jack) => "11",
        (MultiAppManager.App.Tessora, Card.RankType.Queen) => "12",
        (MultiAppManager.App.Tessora, Card.RankType.King) => "13",
        _ => rank.SingleChar(),
    };
}
