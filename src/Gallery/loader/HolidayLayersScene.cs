using common;

namespace Gallery.loader;

/// <summary>The bundle that decorates the lobby when the setting "HolidayLayerVersionNew" is 1.</summary>
public sealed class HolidayLayersScene : GalleryScene
{
    public override string Player => "newcomer";

    public override void Build(Stage stage) => HolidayLayersController.Instance.LoadLayers(1, fourByThree: stage.Root.Width / stage.Root.Height < 1.4f, stage.Root);
}
