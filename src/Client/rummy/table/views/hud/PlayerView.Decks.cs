using cardGames.views;
using common;
using Engine;
using rummy.models;

namespace rummy.views;

// The switcher of decks, which belongs to the player's own panel.
public sealed partial class PlayerView
{
    /// <summary>Null on the opponent's panel and at a tile table.</summary>
    private InGameDecksButton? decksButton;

    public void FadeDecksButton(float target, float fadeTime) => decksButton?.Node.GetOrAdd<Group>().FadeTo(target, fadeTime);

    private void SetUpDecksButton()
    {
        if (!AmIClient)
            return;

        // It lies beside the panel, because its menu covers the whole screen.
        decksButton = Node.Parent?.GetBelow<InGameDecksButton>();
        decksButton?.Node.Active = Store.GetUser()?.DeckIDs.Length > 1 && MultiAppManager.GetApp() != MultiAppManager.App.Tessora;
        decksButton?.ShowActiveDeck();
    }

    /// <summary>It is shown only once, so it waits for a turn in which no lesson covers it.</summary>
    private void OfferDecksTooltip()
    {
        if (decksButton is not { Node.Active: true } || OverlaysManager.Instance.IsOverlayShown)
            return;
        if (MultiAppManager.GetApp() == MultiAppManager.App.Kavrels || (Store.GetUser() as RummyUser)?.GetGamesPlayed().ContractGamesPlayed is 4 or > 5)
            decksButton.ShowTooltip();
    }
}
