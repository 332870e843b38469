/*
 * Introduces the mini-game with an overlay on its button in the lobby's footer, and opens it from
 * there.
 */
using common.ims;
using Engine;
using rummy.controllers;

namespace rummy.views;

public sealed class MiniGameLobbyFTUE_Overlay : FooterButtonOverlay
{
    /// <summary>A banner here says what a click on the mini-game does.</summary>
    private const string EntryLocation = "EB1";

    protected override string? FirstTimeFlag => "MiniGame_FTUE_Shown";

    public void OpenMiniGameFromFTUE()
    {
        // Closes first, whatever follows. A banner at the entry location then takes precedence
        // over opening the mini-game; if it has no zone, nothing more happens.
        CloseOverlay();
        var messages = IMSController.Instance;
        if (!messages.HasBannerByLocation(EntryLocation))
            RummyMiniGameController.Instance.OpenMiniGame();
        else if (messages.GetFirstIZoneByLocationIfExists(EntryLocation) is { } zone)
            messages.ExecuteAction(zone);
    }

    protected override Node TargetIn(LobbyFooterView footer) => footer.MiniGameHolder;
}
