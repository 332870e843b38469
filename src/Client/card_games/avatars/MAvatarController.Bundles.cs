using common;
using common.utils;
using Engine;

namespace cardGames;

// Bundles of items are loaded when the first item is needed, and leave the memory with the last instance of their items.
public sealed partial class MAvatarController
{
    private const string LocalFolder = "AvatarBundles/";

    /// <summary>One entry of a list of bundles.</summary>
    public sealed class BundleData(string id, string version, string imageVersion, bool local, string action)
    {
        public string Id { get; set; } = id;

        /// <summary>A whole number.</summary>
        public string Version { get; set; } = version;

        public string ImageVersion { get; set; } = imageVersion;

        /// <summary>The bundle comes with the program.</summary>
        public bool IsLocal { get; set; } = local;

        /// <summary>"add", "remove" or "replace": what its catalogue does to the items that it lists.</summary>
        public string Action { get; set; } = action;
    }

    /// <param name="Version">The hash of the version, as 32 hexadecimal digits.</param>
    private sealed record AssetBundleWithVerison(Bundle AssetBundle, string Version)
    {
        /// <summary>The templates that were taken out of the bundle, by name.</summary>
        public Dictionary<string, Template> Templates { get; } = [];

        /// <summary>How many instances of its items are alive.</summary>
        public int Instances { get; set; }
    }

    private readonly Dictionary<string, AssetBundleWithVerison> m_loadedBundles = [];
    private readonly Dictionary<string, Action> awaitedBundles = [];

    public static string CreateBundleNameById(string bundleId) => $"{StateController.PlatformCode}_AvatarItems_{bundleId}.bundle";

    public bool IsBundleLoaded(string bundleId) => m_loadedBundles.ContainsKey(bundleId);

    /// <param name="onComplete">Is called once, whether the bundle came or not; within this call if it is loaded or not listed.</param>
    private void LoadBundle(string bundleId, Action onComplete)
    {
        if (IsBundleLoaded(bundleId) || m_bundlesData.Find(known => known.Id == bundleId) is not { } bundle)
            onComplete();
        else if (!awaitedBundles.TryAdd(bundleId, onComplete))
            awaitedBundles[bundleId] += onComplete;
        else if (bundle.IsLocal)
            LoadLocalBundle(bundle);
        else
            LoadRemoteBundle(bundle);
    }

    private async void LoadLocalBundle(BundleData bundle)
    {
        var file = CreateBundleNameById(bundle.Id);
        LoggerController.Write($"Loading local avatars bundle {file} with version {bundle.Version}");
        var answer = await Host.Bundles.Load(LocalFolder + file, version: "").For(this);
        if (answer.Result == WebResult.Cancelled)
            return;
        if (answer.Value == null)
            LoggerController.Error($"The avatar bundle {file} is missing or damaged. Install the game anew. {answer.Error}");
        OnBundleLoaded(bundle, answer.Value);
    }

    private void LoadRemoteBundle(BundleData bundle)
    {
        var file = CreateBundleNameById(bundle.Id);
        var hash = AssetBundleUtils.HashOfVersion(bundle.Version);
        var path = $"{RemoteFolder}{file}?v={hash}";
        if (Host.Bundles.IsHere(path, hash))
        {
            LoggerController.Write($"Remote avatars bundle {file} version {bundle.Version} found in cache");
        }
        else
        {
            LoggerController.Write($"Remote avatars bundle {file} version {bundle.Version} not found in cache. Clearing old versions...");
            Host.Guard(() => Host.Bundles.Forget(RemoteFolder + file), this, "clearing old versions");
        }
        var assets = RemoteAssetManager.instance;
        assets.LoadAvatarBundle(assets.CdnBase, path, hash, loaded =>
        {
            // The asset manager forgets its shares when the session times out, so it gets its one back at once.
            var ownShare = loaded?.Share();
            assets.UnloadBundle(path, unloadAllLoadedObjects: false);
            OnBundleLoaded(bundle, ownShare);
        });
    }

    private void OnBundleLoaded(BundleData bundle, Bundle? loaded)
    {
        if (loaded != null)
            m_loadedBundles[bundle.Id] = new(loaded, AssetBundleUtils.HashOfVersion(bundle.Version));
        awaitedBundles.Remove(bundle.Id, out var waiting);
        Host.Raise(waiting);
        // All who asked may have gone while it was on its way.
        DropBundleIfUnused(bundle.Id);
    }

    private void DropBundleIfUnused(string bundleId)
    {
        if (bundleId != BuiltInBundle && m_loadedBundles.GetValueOrDefault(bundleId) is { Instances: 0 })
            DropBundle(bundleId);
    }

    private void DropBundle(string bundleId)
    {
        if (m_loadedBundles.Remove(bundleId, out var loaded))
            loaded.AssetBundle.Release(withObjects: true);
    }

    protected override void OnDestroyed() => m_loadedBundles.Keys.ToArray().Each(DropBundle);
}
