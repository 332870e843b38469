using Engine;

namespace Gallery;

/// <summary>The gallery's window.</summary>
public sealed class GalleryShell : Component
{
    public static void Open(Host host, SceneList scenes, GalleryScene scene, Look look) => host.Scenes.Open("Gallery", SceneContent.From(root =>
    {
        new Node(root, "Stage", node =>
        {
            node.Fill();
            node.Add<StageView>();
        });
        root.Host.MainThread.Post(() => root.GetBelow<StageView>()!.Show(scene, look));
    }));
}
