/*
 * Opens the sample lobby and shows the overlay for the tables unlocked between one level and the
 * next, removing earlier popups first.
 */
using common;
using rummy;
using rummy.controllers;

namespace Gallery.lobby;

public sealed class OverlayTableUnlockedScene : GalleryScene
{
    public override void Build(Stage stage)
    {
        SampleLobby.Open(stage);
        Show(level: 5);
        stage.Step("One table", () => Show(level: 2));

        static void Show(int level)
        {
            PopupManager.Instance.RemovePopups();
            RummyPopupManager.Instance.ShowTableUnlockedOverlay(LobbyController.TablesUnlockedBetween(level - 1, level), close_delegate: null);
        }
    }
}
