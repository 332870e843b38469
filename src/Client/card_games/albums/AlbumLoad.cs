using cardGames.collectibles.controllers;
using cardGames.views;
using common;
using common.collectibles;
using common.utils;
using Engine;
using rummy.controllers;

namespace cardGames;

/// <summary>
/// One request to open an album: fetches the bundle of its screen, has its pictures loaded, and shows it. However the request
/// ends, this component is destroyed, and the download, the progress popup and the waiting sign end with it.
/// </summary>
internal sealed class AlbumLoad : Component
{
    private const float LongestWaitingSign = 15;

    private CardGamesPopupManager popups = null!;
    private int albumId;
    private AddMode addMode;
    private Action<CollectiblesView>? loadingCompleted;

    // The name under which the bundle is registered and unloaded.
    private string bundleName = "";

    // A share of our own, because an earlier popup of the same album may unload the registered one at any time.
    private Bundle? bundle;
    private bool hasRegistered;

    private static CardGamesCollectiblesController Albums => CardGamesCollectiblesController.Instance;

    private static RemoteAssetManager Assets => RemoteAssetManager.instance;

    public void Begin(CardGamesPopupManager manager, int albumID, AddMode mode, Action<CollectiblesView>? callback)
    {
        popups = manager;
        albumId = albumID;
        addMode = mode;
        loadingCompleted = callback;
        bundleName = $"{StateController.Instance.GetPlatformCode()}_album_{albumId}.bundle";
        Albums.m_albumLoadCanceled = false;
        if (popups.m_collectibles_popup is { } builtIn)
            LoadPictures(builtIn);
        else
            LoadBundle();
    }

    /// <summary>The player has gone on to a match.</summary>
    protected override void OnUpdate()
    {
        if (PopupTiming.Instance.IsPlayerOccupied)
            GiveUp();
    }

    protected override void OnDestroyed()
    {
        bundle?.Release();
        if (hasRegistered)
            Singles.Find<RemoteAssetManager>()?.UnloadBundle(bundleName, unloadAllLoadedObjects: true);
    }

    private void LoadBundle()
    {
        var fileName = bundleName;
        Albums.m_lastBundleName = fileName;
        var entry = popups.GetBundleData(albumId);
        if (entry is { IsLocal: true })
        {
            // A bundle that ships with the program is replaced with it, and needs no version.
            Fetch(Assets.CdnBase, "Album/" + fileName, version: "");
            return;
        }
        var hash = AssetBundleUtils.HashOfVersion(entry?.Version ?? "-1");
        bundleName = $"{fileName}?v={hash}";
        if (!Host.Bundles.IsHere(bundleName, hash))
            Host.Bundles.Forget(fileName);
        Fetch($"{Assets.CdnBase}Popups/{PopupManager.CDN_POPUP_VERSION}/{albumId}/", bundleName, hash);
    }

    private void Fetch(string place, string path, string version)
    {
        if (Host.Bundles.IsHere(path, version))
            AtEnd(popups.AwaitAnswer(LongestWaitingSign));
        else
            ShowProgress(path);
        // The pictures that follow are the other half.
        Run(Assets.LoadAssetBundle(
            place, path, version, (loaded, _) => OnBundleLoaded(loaded), progress => Assets.ReportLoadingProgress(progress / 2), onAssetLoadStopped: GiveUp));
    }

    private void ShowProgress(string path)
    {
        var assets = Assets;
        var progress = popups.ShowLoadingAssetPopup(image_url: null, popup_shown: null, close_delegate: null, cancel_delegate: () =>
        {
            // The popup of a request that is over can still be pressed while it fades out.
            if (!this.IsAlive())
                return;
            Albums.m_albumLoadCanceled = true;
            assets.StopLoadAssetBundle(path);
        });
        assets.OnLoadingProgress += progress.UpdateProgress;
        AtEnd(() => assets.OnLoadingProgress -= progress.UpdateProgress);
        AtEnd(() =>
        {
            // Not when the popups themselves are going.
            if (popups.IsAlive() && popups.m_popups.IsAlive())
                popups.HidePopup(progress);
        });
    }

    private void OnBundleLoaded(Bundle? loaded)
    {
        bundle = loaded;
        if (Albums.m_albumLoadCanceled)
        {
            LoggerController.Error("Album Downloading canceled");
            GiveUp();
            return;
        }
        if (bundle == null)
        {
            Albums.ShowLoadFailure();
            GiveUp();
            return;
        }
        var screen = $"CardGamesCollectiblesPopup_Album_{albumId}";
        if (bundle.NameOf(screen) is not { } file)
        {
            LoggerController.Error($"The bundle {bundleName} has no template '{screen}' for album {albumId}.");
            GiveUp();
            return;
        }
        hasRegistered = !Assets.IsBundleLoaded(bundleName);
        if (hasRegistered)
            Assets.AddToLoaded(bundle.Share(), bundleName);
        var template = Host.Templates.Find(Path.ChangeExtension(file, null));
        // The pictures arrive in a later frame. So the largest screen of the game is compiled in one frame and opened in another.
        try
        {
            template.Prepare(Host);
        }
        catch (ContentException)
        {
            GiveUp();
            throw;
        }
        LoadPictures(template);
    }

    private void LoadPictures(Template screen) => Albums.DownloadSpritesForSetsAndCards(albumId, OnPicturesLoaded, screen, unloadFirstBundle: GiveUp);

    private void OnPicturesLoaded(Template? screen)
    {
        if (!this.IsAlive())
            return;
        if (screen == null)
            Albums.ShowLoadFailure();
        if (screen == null || Albums.m_albumLoadCanceled)
        {
            GiveUp();
            return;
        }
        CollectiblesView view;
        // The request also ends if the template has mistakes.
        try
        {
            view = Open(screen);
        }
        finally
        {
            DestroyNow();
        }
        loadingCompleted?.Invoke(view);
    }

    private CollectiblesView Open(Template screen)
    {
        var popup = screen.Open<CollectiblesPopup>(popups.m_popups.Node);
        // From here on the popup holds the bundle.
        popup.bundlename = bundleName;
        hasRegistered = false;
        foreach (var held in new[] { bundle, Albums.Pictures })
        {
            if (held?.Share() is { } share)
                popup.AtEnd(share.Dispose);
        }
        if (bundle != null)
            Albums.KeepScreen(bundle);
        LoggerController.Write("Instantiate Collectibles");
        CardGamesSoundsController.Instance.PlayAlbumButtonClicked();
        popups.AddPopup(popup.Node, addMode);
        var view = popup.Node.GetBelow<CollectiblesView>() ?? throw new InvalidOperationException($"The template '{screen}' has no {nameof(CollectiblesView)}.");
        view.cardArtList = Albums.CardArtList;
        view.setIconSpriteList = Albums.SetIconSpriteList;
        view.albumView.UpdateView(wildcard: null, wildcardIndex: 0);
        return view;
    }

    private void GiveUp()
    {
        if (!this.IsAlive())
            return;
        Albums.m_albumLoadCanceled = false;
        Albums.ArchiveSelectionIdempotence = false;
        DestroyNow();
    }
}
