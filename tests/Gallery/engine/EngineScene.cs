using Engine;

namespace Gallery.engine;

/// <summary>What the engine can.</summary>
public sealed class EngineScene : GalleryScene
{
    public override void Build(Stage stage)
    {
        new Node(stage.Root, "Title", node => node.Add<Text>(text => text.Content = "What the engine can"));
    }
}
