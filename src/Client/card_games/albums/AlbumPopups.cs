using common;
using Engine;

namespace cardGames.views;

/// <summary>The screen of one album.</summary>
public class CollectiblesPopup : PopupBase
{
    /// <summary>The bundle that the popup came from, which it unloads at its end.</summary>
    public string bundlename { get; set; } = "";

    protected override void OnDestroyed() => Singles.Find<RemoteAssetManager>()?.UnloadBundle(bundlename, unloadAllLoadedObjects: true);
}

public class AlbumsArchivePopup : PopupBase
{
    public void SetData() => NotBuilt.Yet();
}
