using cardGames.topicals.models;
using cardGames.views;
using cardGames.views.popups;
using common;
using Engine;
using Velmora.Bits.SharedAssets;

namespace cardGames;

// Chests and popup come from the content host.
public partial class TopicalsController
{
    /// <summary>Events have no versions: changed art gets a new address.</summary>
    private const string BundleVersion = "-1";

    private readonly List<NamedSprite> m_chestData = [];
    private readonly Dictionary<int, string> m_lootBoxesSpritesDict = [];
    private string?[] m_lastSeenSprites = [null, null, null];

    public Template PopupActiveChest => Host.Templates.Find(nameof(TopicalActiveChestView));

    public Template PopupWheel => Host.Templates.Find(nameof(TopicalChestWheelView));

    public Template PopupProgressBar => Host.Templates.Find(nameof(TopicalLoungeProgressBar));

    private static RemoteAssetManager Assets => RemoteAssetManager.instance;

    /// <param name="name">The id of a kind of chest. So it is below too.</param>
    public string? GetLootboxSpriteByName(string name) => FindChest(name)?.sprite;

    public Template? GetLootboxObjectForTopical(string name) => FindChest(name)?.chestObject;

    /// <summary>The picture must have been loaded by <see cref="LoadTopicalLootboxesSprites"/>.</summary>
    public string GetLootboxSpriteByIndex(int id) => m_lootBoxesSpritesDict[id];

    /// <summary>Returns the three chests on which the reel stopped last; null each before its first run.</summary>
    public IReadOnlyList<string?> GetLastSeenSprites() => m_lastSeenSprites;

    public void SetLastSeenSprite(string? s1, string? s2, string? s3) => m_lastSeenSprites = [s1, s2, s3];

    /// <summary>Loads the moving chests. Their bundles stay, since the chests are opened again and again.</summary>
    public void LoadChestsSprites(Topical topical)
    {
        foreach (var kind in topical.PossibleLootBoxes.Where(kind => FindChest($"{kind.ID}") == null))
            Run(Assets.LoadAssetBundle(Assets.CdnBase, kind.BundleAddr, BundleVersion, (bundle, _) => KeepChest($"{kind.ID}", kind.BundleAddr, bundle)));
    }

    /// <summary>Loads the pictures of all kinds of chests.</summary>
    /// <param name="onComplete">Gets those that are there, by their ids.</param>
    public void LoadTopicalLootboxesSprites(Action<IReadOnlyDictionary<int, string>> onComplete)
    {
        if (GetActiveTopical() is not { PossibleLootBoxes: { Count: > 0 } kinds })
        {
            LoggerController.Error("Topical has no possible lootboxes");
            onComplete(m_lootBoxesSpritesDict);
            return;
        }
        var missing = kinds.Count;
        foreach (var kind in kinds.ToArray())
        {
            if (kind.BundleAddr == "" || m_lootBoxesSpritesDict.ContainsKey(kind.ID))
            {
                CountDown();
                continue;
            }
            Assets.GetImage(Assets.CdnBase, kind.BoxImageAddr, userData: null, (picture, _, _) =>
            {
                if (picture == null)
                    LoggerController.Error("Failed to get Lootbox sprite for lootbox ID - " + kind.ID);
                else
                    m_lootBoxesSpritesDict[kind.ID] = picture;
                CountDown();
            });
        }

        void CountDown()
        {
            if (--missing == 0)
                onComplete(m_lootBoxesSpritesDict);
        }
    }

    /// <summary>Shows the popup that the event brings in its own bundle.</summary>
    /// <param name="onFail">Runs if there is nothing to show, also after the player has stopped the download.</param>
    public void BuildTopicalPopupFromBundles(Topical topical, Action? onFail)
    {
        var name = topical.TopicalPopupBundleAddr;
        if (Assets.IsBundleLoaded(name))
        {
            InstantiateTopicalPopupFromBundle(Assets.GetLoadedBundle(name), name, onFail);
            return;
        }
        var progress = CardGamesPopupManager.Instance.ShowLoadingAssetPopup(image_url: null, popup_shown: null, close_delegate: null,
            cancel_delegate: () => Assets.StopLoadAssetBundle(name));
        Assets.OnLoadingProgress += progress.UpdateProgress;
        Run(Assets.LoadAssetBundle(Assets.CdnBase, name, BundleVersion, OnLoaded, Assets.ReportLoadingProgress, onAssetLoadStopped: () =>
        {
            Assets.OnLoadingProgress -= progress.UpdateProgress;
            onFail?.Invoke();
        }));

        void OnLoaded(Bundle? bundle, string? error)
        {
            Assets.OnLoadingProgress -= progress.UpdateProgress;
            if (bundle == null)
                LoggerController.Error("Error while loading remove bundle for topical popup");
            else
                Assets.AddToLoaded(bundle, name);
            InstantiateTopicalPopupFromBundle(bundle, name, onFail);
        }
    }

    /// <summary>Fills a popup's places with chest, reel and bar.</summary>
    /// <param name="pageSprites">The pictures of the two info pages.</param>
    public void InjectComponentsToTopicalPopup(TopicalPopup popup, string?[] pageSprites) => new TopicalPopupInjector(popup).SetSpritesForInfoPage(pageSprites);

    protected virtual void InstantiateTopicalPopupFromBundle(Bundle? bundle, string bundleName, Action? onFail)
    {
        var popups = CardGamesPopupManager.Instance;
        if (Assemble(bundle, popups.m_popups.Node) is { } popup)
        {
            popups.ShowTopicalPopup(AddMode.ShowAndRemove, popup);
            return;
        }
        popups.ShowMessagePopup("Cannot open the Topical lounge at the moment\n Please try again later", AddMode.ShowAndRemove);
        Assets.UnloadBundle(bundleName, unloadAllLoadedObjects: true);
        onFail?.Invoke();
    }

    /// <summary>Opens the bundle's popup. It comes from outside, so it may be missing or have mistakes: then this returns null.</summary>
    private Node? Assemble(Bundle? bundle, Node parent)
    {
        if (bundle == null)
        {
            LoggerController.Error("Topical popup bundle is null");
            return null;
        }
        if (bundle.FirstTemplate(Host) is not { } template)
        {
            LoggerController.Error("Cannot find prefab for topical popup in bundle " + bundle.Name);
            return null;
        }
        Node? screen = null;
        try
        {
            LoggerController.Write("Instantiate Topical popup");
            screen = template.Open(parent);
            InjectComponentsToTopicalPopup(screen.GetOrAdd<TopicalPopup>(), [PictureOf("Info_Page1"), PictureOf("Info_Page2")]);
            return screen;
        }
        catch (Exception e) when (e is ContentException or InvalidDataException)
        {
            LoggerController.Error($"The topical popup in bundle {bundle.Name} can't be opened: {e.Message}");
            screen?.DestroyNow();
            return null;
        }

        string? PictureOf(string page) => screen.FindDeepChild(page)?.Get<Picture>()?.Art;
    }

    private NamedSprite? FindChest(string name) => m_chestData.Find(chest => chest.name == name);

    private void KeepChest(string name, string path, Bundle? bundle)
    {
        if (bundle == null)
        {
            LoggerController.Error("LoadChestBundle: Bundle is null: chest " + path);
            return;
        }
        var chest = ChestObjectOf(bundle);
        if (bundle.NameOf("chest") is not { } picture || chest == null)
            LoggerController.Error("LoadChestSprites: sprite is null: chest " + path);
        else if (FindChest(name) == null)
        {
            m_chestData.Add(new(name, picture, chest));
            AtEnd(bundle.Dispose);
            return;
        }
        bundle.Dispose();
    }

    /// <summary>Returns the template "chestPrefab", or else the bundle's first; null if it has none.</summary>
    private Template? ChestObjectOf(Bundle bundle) =>
        bundle.TemplateFiles().FirstOrDefault(file => Path.GetFileNameWithoutExtension(file).Equals("chestPrefab", StringComparison.OrdinalIgnoreCase)) is { } file
            ? bundle.TemplateOf(file, Host)
            : bundle.FirstTemplate(Host);
}
