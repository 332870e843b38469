using common;
using common.collectibles;
using common.utils;
using Engine;
using rummy.controllers;

namespace cardGames.collectibles.controllers;

// Opens the album's screen, and loads the pictures for it.
public partial class CardGamesCollectiblesController
{
    private const int CardsInSet = 10;
    private const int SetsOfFirstAsset = 12;
    private const int SetsOfOtherAssets = 16;

    private Routine? pictureLoad;

    /// <summary>A share of the bundle whose album was opened last. It has templates but no pictures, and keeps them compiled for the next time.</summary>
    private Bundle? keptScreen;

    /// <summary>The album whose screen is being opened.</summary>
    private int m_albumId;

    /// <summary>Set when the player cancels the download of an album; the step that gives up clears it.</summary>
    public bool m_albumLoadCanceled { get; set; }

    public string? m_lastBundleName { get; set; }

    /// <summary>The bundle of the album's pictures while its screen is being opened, which takes a share of its own.</summary>
    public Bundle? Pictures { get; private set; }

    /// <summary>The pictures of the album are there.</summary>
    public bool DownloadingIsDone { get; private set; }

    /// <summary>Names of the cards' pictures. A missing one leaves a null, so that the others keep their places.</summary>
    public List<string?> CardArtList { get; private set; } = [];

    /// <inheritdoc cref="CardArtList"/>
    public List<string?> SetIconSpriteList { get; private set; } = [];

    public void OpenCollectiblesView(CollectiblesAlbumModel album, AddMode addMode)
    {
        // The album's data has come too late.
        if (PopupTiming.Instance.IsPlayerOccupied)
            return;
        if (album.sets.Sum(set => set.setCounter) == 0 && album.packs.Exists(pack => pack.maxRarity == 1) && !album.isAlbumEnded())
        {
            inFTUEmode = true;
            m_startingPage = StartingPage.Main;
        }
        m_albumId = album.id;
        Popups.ShowCollectiblesPopup(AfterColletiblesLoad, album.clientAsset, addMode);
    }

    /// <summary>Loads the pictures of an album, and calls at least one callback. Only an album that <paramref name="action"/> opens can keep them.</summary>
    /// <param name="action">Gets <paramref name="obj"/> once the pictures are there, or null after a failure.</param>
    /// <param name="unloadFirstBundle">Gives up the album's screen.</param>
    public void DownloadSpritesForSetsAndCards(int clientAssetId, Action<Template?> action, Template obj, Action unloadFirstBundle)
    {
        DownloadingIsDone = false;
        pictureLoad?.Stop();
        if (m_albumLoadCanceled)
        {
            unloadFirstBundle();
            return;
        }
        var assets = RemoteAssetManager.instance;
        var (path, version) = FindPictures(clientAssetId);
        pictureLoad = Run(assets.LoadAssetBundle($"{assets.CdnBase}Popups/{PopupManager.CDN_POPUP_VERSION}/", path, version, (bundle, _) => Take(bundle),
            progress => assets.ReportLoadingProgress((1 + progress) / 2), onAssetLoadStopped: unloadFirstBundle));

        void Take(Bundle? bundle)
        {
            using var held = Pictures = bundle;
            if (m_albumLoadCanceled)
                unloadFirstBundle();
            else if (bundle != null && ReadPictures(bundle, clientAssetId))
            {
                action(obj);
                DownloadingIsDone = true;
            }
            else
            {
                action(null);
                unloadFirstBundle();
            }
        }
    }

    /// <summary>Keeps the templates of an album's screen until another album is opened.</summary>
    internal void KeepScreen(Bundle screen)
    {
        var last = keptScreen;
        keptScreen = screen.Share();
        last?.Release();
    }

    public void ShowLoadFailure() => PopupManager.Instance.ShowGenericPopup(AddMode.ShowAndKeep, "Whoops", "Something went wrong.\n Please try again later.",
        subTitleText: null, regularButtonText: null, regularAction: null, ctaBtnText: "OK", ctaAction: null, quitBtnText: null, quitAction: null);

    private static (string Path, string Version) FindPictures(int clientAssetId)
    {
        var version = Popups.GetBundleData(clientAssetId)?.ImageVersion ?? "-1";
        return ($"{clientAssetId}/android_album{clientAssetId}.bundle?v={version}", AssetBundleUtils.HashOfVersion(version));
    }

    private bool ReadPictures(Bundle bundle, int clientAssetId)
    {
        if (bundle.NameOf("BundleImage" + clientAssetId) is not { } file)
        {
            LoggerController.Error($"Cannot find prefab for album {clientAssetId} in bundle {bundle.Name}");
            return false;
        }
        var pictures = Host.Templates.Find(Path.ChangeExtension(file, null)).Open<SetOrCard>(Node);
        var sets = Enumerable.Range(1, clientAssetId == 1 ? SetsOfFirstAsset : SetsOfOtherAssets).ToList();
        SetIconSpriteList = [.. sets.Select(set => pictures.SetData(clientAssetId, "set_icon_" + set))];
        CardArtList = [.. from set in sets from card in Enumerable.Range(0, CardsInSet) select pictures.CardData($"card_{set}_{card}")];
        pictures.Node.DestroyNow();
        return true;
    }

    private void AfterColletiblesLoad(CollectiblesView view)
    {
        if (Model.GetAlbum(m_albumId) is not { } album)
            return;
        view.Init(album, Basecontroller);
        switch (m_startingPage)
        {
            case StartingPage.Info: view.OnInfoClick(); break;
            case StartingPage.Inventory: view.OpenPacksView(); break;
            case StartingPage.Gift: view.OpenGiftView(); break;
            case StartingPage.WildCard: view.OpenWildCardPopup(album); break;
        }
        Basecontroller.CheckForCompleted(album);
        view.CheckForCompletedPopups();
        if (!inFTUEmode)
            return;
        inFTUEmode = false;
        if (album.isAssignedByClientAlbum)
            view.SetFTUEToolTip();
        else
            view.InFTUEmode = true;
    }
}
