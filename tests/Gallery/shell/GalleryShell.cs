using Engine;

namespace Gallery;

/// <summary>The gallery's window.</summary>
public sealed class GalleryShell : Component
{
    public static void Open(Host host, GalleryScene scene) => host.Scenes.Open("Gallery", SceneContent.From(root =>
    {
        new Node(root, "Stage", node =>
        {
            node.Fill();
            node.Add<StageView>();
        });
        root.Host.MainThread.Post(() => root.GetBelow<StageView>()!.Show(scene, new Look()));
    }));
}
