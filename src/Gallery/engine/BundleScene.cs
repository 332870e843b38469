namespace Gallery.engine;

/// <summary>A bundle comes from the content host once, and from the disk at the next start.</summary>
public sealed class BundleScene : GalleryScene
{
    public override void Build(Stage stage)
    {
        var shelf = stage.Open<BundleShelf>();
        stage.Step("Load", () =>
        {
            var loading = shelf.Load();
            // The host answers on threads of its own, which the scene's time knows nothing of.
            stage.Host.RunUntil(() => loading.IsCompleted, "the bundle");
            loading.GetAwaiter().GetResult();
        });
        stage.Step("Start again, offline", shelf.StartAgainWithoutHost);
        stage.Step("Empty the cache", shelf.EmptyCache);
    }
}
