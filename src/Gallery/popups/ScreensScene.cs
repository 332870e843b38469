using common;
using Engine;

namespace Gallery.popups;

/// <summary>Views as large as the screen, one at a time.</summary>
public sealed class ScreensScene : GalleryScene
{
    public override void Build(Stage stage)
    {
        var screens = stage.Root.Add<ScreensManager>();
        var (lobby, table) = (Make("Lobby"), Make("GinTable"));
        screens.ShowScreen(lobby);
        stage.Step("To the table", () => screens.ShowScreen(table));
        stage.Step("To the lobby", () => screens.ShowScreen(lobby));
        stage.Step("None", screens.HideScreen);

        Node Make(string template) => new(stage.Root, template, screen =>
        {
            screen.Fill();
            screen.Active = false;
            screen.Add<PlainScreen>();
            stage.Host.Templates.Open(template, screen);
        });
    }

    private sealed class PlainScreen : ScreenBase;
}
