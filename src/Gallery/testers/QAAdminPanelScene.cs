using cardGames.views.popups;
using common;
using Engine;
using LocalServer;

namespace Gallery.testers;

/// <summary>The testers' panel above the sample player's lobby, with a step for each tab.</summary>
public sealed class QAAdminPanelScene : GalleryScene
{
    public override string? Player => SamplePlayer.Device;

    public override void Prepare(TestGame game) => game.LogInWithAlbums();

    public override void Build(Stage stage)
    {
        SampleLobby.OpenOnStore(stage.Root);
        var panel = stage.Open<QAAdminPanelPopup>();
        PopupManager.Instance.AddPopup(panel.Node, AddMode.ShowAndRemove);
        foreach (var tab in panel.Node.Find("Tabs")!.AllBelow<Toggle>())
            stage.Step(tab.Caption, tab.Click);
    }
}
