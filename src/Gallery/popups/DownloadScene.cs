/*
 * Loads one picture through the game's asset manager from a deliberately slow host. Load shows a
 * progress popup if the picture isn't cached, and the callback then sets the picture, names its
 * source and closes the popup. The button and the first step share this path.
 */
using cardGames;
using common;
using Engine;

namespace Gallery.popups;

/// <summary>A picture comes over a slow line, with its progress and a way to stop it. The second time it is on the disk.</summary>
public sealed class DownloadScene : GalleryScene
{
    private const string Address = "dataFiles/room-brisko.svg";

    public override void Build(Stage stage)
    {
        var line = new SlowHost();
        stage.Root.AtEnd(line.Dispose);
        var assets = RemoteAssetManager.instance;
        var popups = CardGamesPopupManager.Instance;
        var page = stage.Open("Downloaded");
        var (frame, source) = (page.Find("Shown")!.Get<Picture>()!, page.Find("Source")!.Get<Text>()!);
        page.Find("Load")!.Get<Button>()!.Clicked += Load;
        stage.Step("Load", Load);
        // Does nothing if the open popup is of another kind or there is none.
        stage.Step("Stop it", () => (popups.GetOpenPopup as LoadingAssetPopup)?.Cancel());
        // Empties the frame but not the cache, so the next load can come from the disk.
        stage.Step("Take the picture away", () => (frame.Art, source.Content) = (null, "Load it once more."));

        void Load()
        {
            // Looked up before the request, since afterwards the picture may be cached. A null
            // popup later also tells the callback that the disk was the source.
            var popup = assets.IsImageCached(Address) ? null : popups.ShowLoadingAssetPopup(Address, null, null, null);
            // Without a popup the right side isn't evaluated either, so popup isn't dereferenced
            // when null.
            popup?.Cancel_delegate = popup.CancelGetImages;
            assets.GetImage(line.Address, Address, null, (sprite, _, _) =>
            {
                frame.Art = sprite;
                source.Content = popup == null ? "It came from the disk." : "It came over the line.";
                popup?.ClosePopup();
            }, popup?.GetProgressFunction());
        }
    }
}
