/*
 * Shows the welcome overlay while loading, with its buttons, and while logging in, then the
 * lobby's error popup. The steps reuse one overlay, so the last has to bring back the progress bar
 * that the buttons replaced.
 */
using rummy;
using rummy.views;

namespace Gallery.lobby;

/// <summary>The welcome overlay in each of its states.</summary>
public sealed class WelcomeOverlayScene : GalleryScene
{
    public override void Build(Stage stage)
    {
        var overlay = RummyOverlaysManager.Instance.ShowWelcomeOverlay(close_delegate: null);
        overlay.UpdateProgress(.7f);
        stage.Step("A first start", overlay.ShowButtons);
        stage.Step("Logging in", () =>
        {
            overlay.ShowProgressBar();
            overlay.UpdateProgress(1);
        });
    }
}

public sealed class LobbyErrorMessagePopupScene : GalleryScene
{
    public override void Build(Stage stage)
    {
        // Opened without a click handler, so the click on OK shows what the popup does by itself.
        stage.Open<LobbyErrorMessagePopup>().SetActive(true, clickingHandlerDelegate: null);
        stage.Click("OK");
    }
}
