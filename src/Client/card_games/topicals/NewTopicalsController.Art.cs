using System.Collections;
using cardGames.topicals.models;
using common;
using Engine;
using rummy;
using rummy.controllers;

namespace cardGames;

// The event's pictures, which come in two bundles, and the chests that come with the program.
public sealed partial class NewTopicalsController
{
    public const string Topical_Background_AssetName = "BG";
    public const string Topical_Header_AssetName = "Header";
    public const string Topical_Theme_Small = "LowResolutionIcon";
    public const string Topical_Theme_Large = "HighResolutionIcon";

    private const string BundleVersion = "-1";

    /// <summary>The art of the event's pictures by their names, which are the same in all events.</summary>
    private readonly Dictionary<string, string> _spritesMap = [];
    private string dressedAs = "";
    private IReadOnlyList<RummyTopicalSpriteMap> _defaultChestObjects = [];

    private static RemoteAssetManager Assets => RemoteAssetManager.instance;

    /// <param name="onLoaded">Hears whether the theme has come. Without both paths nothing is loaded.</param>
    public void LoadTopicalBundles(Action<bool> onLoaded)
    {
        LoadDefaultTopicalChests();
        if (CurrentlyActiveTopical is not { TopicalPopupBundleAddr: { Length: > 0 } popup, TopicalThemeBundleAddr: { Length: > 0 } theme })
        {
            onLoaded(false);
            return;
        }
        // The bundles of earlier events stay, because screens may still show their pictures.
        if (dressedAs != theme)
            _spritesMap.Clear();
        dressedAs = theme;
        LoadTopicalSprites(popup, hasPopup =>
        {
            if (!hasPopup)
                LoggerController.Write("Failed to load topical popup bundle.");
            LoadTopicalSprites(theme, onLoaded);
        });
    }

    public void LoadTopicalSprites(string path, Action<bool> onLoaded)
    {
        if (Assets.IsBundleLoaded(path))
        {
            onLoaded(GetSpriteAssetsFromBundle(Assets.GetLoadedBundle(path)));
            return;
        }
        Run(Assets.LoadAssetBundle(Assets.CdnBase, path, BundleVersion, OnLoaded, Assets.ReportLoadingProgress, onAssetLoadStopped: () => onLoaded(false)));

        void OnLoaded(Bundle? bundle, string? error)
        {
            if (bundle == null)
            {
                LoggerController.Error($"Error while trying to load sprites from Topical bundle, bundle: {path} , error: {error}");
                onLoaded(false);
                return;
            }
            // Two builds in a row can both have asked for it.
            if (Assets.IsBundleLoaded(path))
                bundle.Release();
            else
                Assets.AddToLoaded(bundle, path);
            onLoaded(GetSpriteAssetsFromBundle(Assets.GetLoadedBundle(path)));
        }
    }

    public bool GetSpriteAssetsFromBundle(Bundle? bundle)
    {
        var pictures = bundle?.Files.Where(file => file.StartsWith("art/", StringComparison.Ordinal)).ToList() ?? [];
        if (pictures.Count == 0)
            LoggerController.Error("Failed to load Topical assets, no sprite assets were found.");
        foreach (var picture in pictures)
            _spritesMap[Path.GetFileNameWithoutExtension(picture)] = bundle!.NameOf(picture)!;
        return pictures.Count > 0;
    }

    /// <returns>The name of the art; null until it is loaded.</returns>
    public string? GetLoadedTopicalSprite(string name) => _spritesMap.GetValueOrDefault(name);

    /// <returns>The art of a default chest; null for an id that none has.</returns>
    public string? GetLoadedTopicalChestSprite(string chestAssetId) => _defaultChestObjects.FirstOrDefault(chest => chest.chestAssetId == chestAssetId)?.Picture;

    /// <returns>The art of the chest that is reached next, or of the last one; null if the event has no chests.</returns>
    public string? GetCurrentChestSprite()
    {
        var (last, next) = GetLastAndNextCheckpoints();
        return GetLoadedTopicalChestSprite($"{(next.IsInitialized ? next : last).ChestAssetId}");
    }

    public RummyTopicalSpriteMap[] GetDefaultChests()
    {
        LoadDefaultTopicalChests();
        return [.. _defaultChestObjects];
    }

    public string? GetDefaultChest() => GetDefaultChests().FirstOrDefault()?.Picture;

    private static bool LacksPictures(TopicalModel model) =>
        model is { TopicalPopupBundleAddr: { Length: > 0 } popup, TopicalThemeBundleAddr: { Length: > 0 } theme } && !(Assets.IsBundleLoaded(popup) && Assets.IsBundleLoaded(theme));

    /// <summary>Without them the event's popup would have neither header nor ground until the next event is built. A table shows the plain ones to the end of its match.</summary>
    private IEnumerator FetchLostPictures(TopicalModel model)
    {
        var losses = 0;
        while (LacksPictures(model) && losses < GrowingPause.MostForContent)
        {
            yield return Wait.Seconds(GrowingPause.After(++losses), Clock.Real);
            if (CurrentlyActiveTopical != model)
                yield break;
            var hasEnded = false;
            LoadTopicalBundles(_ => hasEnded = true);
            yield return Wait.Until(() => hasEnded);
        }
        if (losses > 0 && CurrentlyActiveTopical == model && LobbyController.Instance.IsLobbyScene)
            Host.Raise(OnTopicalsDataReceived, model);
    }

    private void LoadDefaultTopicalChests()
    {
        if (_defaultChestObjects.Count == 0)
            _defaultChestObjects = Host.Templates.Open<SpriteMap>(Node).TakeChests();
    }
}
