/*
 * Shows the settings popup for the sample player, with steps that press its switches, put the
 * Facebook button into its sign-out mode, and show the popup again as it is at a table, where that
 * button is disabled.
 */
using cardGames;
using common;
using common.facebook.views;
using LocalServer;

namespace Gallery.settings;

public sealed class SettingsPopupScene : GalleryScene
{
    public override string Player => SamplePlayer.Device;

    public override void Build(Stage stage)
    {
        Show(isAtTable: false);
        stage.Step("Mute", () => stage.Host.PressButton("MuteSound"));
        stage.Step("No notifications", () => stage.Host.PressButton("Notifications"));
        stage.Step("Signed in", () => stage.Host.Root.GetBelow<FacebookButton>()!.SetMode(FacebookButton.ButtonMode.SignOut));
        stage.Step("At a table", () => Show(isAtTable: true));

        static void Show(bool isAtTable) => CardGamesPopupManager.Instance.ShowSettingsPopup(AddMode.ShowAndRemove, disable_FB_button: isAtTable);
    }
}
