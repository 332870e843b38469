/*
 * Switches between two bare screens, a lobby and a gin table, through a ScreensManager, and
 * finally to none. Make creates both as children of the stage's root before the lobby is shown and
 * the steps are registered.
 */
using common;
using Engine;

namespace Gallery.popups;

/// <summary>Views as large as the screen, one at a time.</summary>
public sealed class ScreensScene : GalleryScene
{
    public override void Build(Stage stage)
    {
        var screens = stage.Root.Add<ScreensManager>();
        var lobby = Make("Lobby");
        var table = Make("GinTableScreen");
        stage.Host.Templates.Open("GinTableScreen", table);
        screens.ShowScreen(lobby);
        SampleLobby.Open(lobby);
        stage.Step("To the table", () => screens.ShowScreen(table));
        stage.Step("To the lobby", () => screens.ShowScreen(lobby));
        stage.Step("None", screens.HideScreen);

        Node Make(string name) => new(stage.Root, name, screen =>
        {
            screen.Fill();
            // Switched off from the start, so neither screen shows before ShowScreen is called.
            screen.Active = false;
            screen.Add<PlainScreen>();
        });
    }

    private sealed class PlainScreen : ScreenBase;
}
