using cardGames;
using cardGames.models;
using Engine;
using rummy.models;

namespace rummy.controllers;

/// <summary>Small values that the table and the lobby keep between runs.</summary>
public sealed class RummyStateController : CardGamesStateController
{
    private const string LastTab = "LastTab";
    private const string UseAlternativeFaces = "useAlt";

    // These two belong to the device, not to a player.
    private const string CardsStyleName = "cardsStyleName";
    private const string LastSeenTopDeckCard = "LastSeenTopDeckCard";

    public static new RummyStateController Instance => Singles.Get<RummyStateController>();

    /// <summary>In lower case.</summary>
    public string GetLastTabTitle() => Store.GetText(Own(LastTab), "regular").ToLowerInvariant();

    public void SetLastTabTitle(string title) => Store.SetText(Own(LastTab), title.ToLowerInvariant());

    public bool GetUseAlternativeCardFaces() => Store.GetInt(Own(UseAlternativeFaces)) == 1;

    public void SetUseAlternativeCardFaces(bool use) => Store.SetInt(Own(UseAlternativeFaces), use ? 1 : 0);

    public string GetLastUsedCardFaces() => Store.GetText(CardsStyleName);

    public void SetLastUsedCardFaces(string cardsStyleName) => Store.SetText(CardsStyleName, cardsStyleName);

    /// <summary>The card of a draw that the server has not confirmed yet; null if there is none. A reconnect completes that draw.</summary>
    public string? GetLastSeenTopDeckCard() => Store.GetText(LastSeenTopDeckCard) is { Length: > 0 } card ? card : null;

    public void SetLastSeenTopDeckCard(Card card) => SetLastSeenTopDeckCard(card.ToString());

    /// <summary>Saves at once, since the program may be ended in the middle of the draw.</summary>
    public void SetLastSeenTopDeckCard(string card)
    {
        Store.SetText(LastSeenTopDeckCard, card);
        Store.Flush();
    }

    public void ResetLastSeenTopDeckCard()
    {
        if (GetLastSeenTopDeckCard() != null)
            SetLastSeenTopDeckCard("");
    }

    /// <summary>The server keeps this count, so it follows the player to other devices.</summary>
    public int GetVariantNumberOfGamesPlayed(Variant variant) => ServerPlayerStateController.Instance.GetInt(GamesKey(variant), 0);

    /// <summary>Counts one more game.</summary>
    public void SetVariantNumberOfGamesPlayed(Variant variant) =>
        ServerPlayerStateController.Instance.Set(GamesKey(variant), GetVariantNumberOfGamesPlayed(variant) + 1);

    private static string GamesKey(Variant variant) => "VariantNumberOfGamesPlayed" + variant;
}
