/*
 * Holds the two built-in decks and puts the chosen one on the table. Loading a default deck ends
 * in SetManagerViewSprites, which tries to install the sheet and reports whether that worked.
 */
using cardGames;
using common;
using Engine;

namespace rummy.controllers;

/// <summary>Installs decks in the <see cref="TableGraphicsLoader"/>.</summary>
public sealed class RummyDeckController : DeckController
{
    private readonly DeckSheet defaultCards_Deck_2 = DeckSheet.BuiltIn("four", back: "card-back-2");

    public static new RummyDeckController Instance => Singles.Get<RummyDeckController>();

    public DeckSheet FourColourCards => defaultCards_Deck_2;

    public string DefaultCardBack => DefaultCards[DeckSheet.Back];

    public string DefaultFullDeck => DefaultCards[DeckSheet.FullDeck];

    public override bool SetManagerViewSprites(DeckSheet cards)
    {
        if (!TableGraphicsLoader.Instance.TryInstall(cards))
        {
            LoggerController.Error("Failed to load deck cards images. Probably misconfigured bundle");
            return false;
        }
        // Changed only after a successful install, so a failed one leaves the previous cards in
        // NameToCard.
        NameToCard = cards;
        return true;
    }

    /// <summary>
    /// Any id but DEFAULT_DECK_ID, null included, gives the four-colour deck.
    /// </summary>
    public override void LoadDefaultDeckFromLocal(string? deckId) => SetManagerViewSprites(deckId == DEFAULT_DECK_ID ? DefaultCards : defaultCards_Deck_2);
}
