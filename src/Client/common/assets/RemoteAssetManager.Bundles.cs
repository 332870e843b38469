using System.Collections;
using Engine;
using Velmora.Bits.SharedAssets;

namespace common;

public sealed partial class RemoteAssetManager
{
    private const int AnswersPerFrame = 2;

    /// <summary>A bundle that features share, by the path under which they know it.</summary>
    private sealed class LoadedBundle
    {
        /// <summary>One share for each who asked; empty while the bundle is on its way.</summary>
        public List<Bundle> Holders { get; } = [];

        /// <summary>Who waits for it, in their order; they hear of a bundle or of an error.</summary>
        public List<(Delegate Asker, Action<Bundle?, string?> Answer)> Waiting { get; } = [];

        /// <summary>Gave it up before it was there.</summary>
        public int GivenUp { get; set; }
        public bool IsAvatar { get; init; }
    }

    private sealed record BundleLoad(string Path, Request<WebAnswer<Bundle>> Request)
    {
        /// <summary>A request that has ended can't be cancelled any more, but its bundle may still wait to be handed out.</summary>
        public bool IsStopped { get; set; }
    }

    private readonly Dictionary<string, LoadedBundle> m_loadedBundles = [];
    private readonly List<BundleLoad> loads = [];

    /// <summary>When the latest bundles were handed out, and how many in that frame.</summary>
    private (double Time, int Count) answered;

    /// <summary>Loads a bundle for the caller alone, who runs this as a routine and releases the bundle. If the routine is stopped, so is the load.</summary>
    /// <param name="path">Below the base address, or an address of its own.</param>
    /// <param name="onAssetLoaded">Gets the bundle or an error.</param>
    public IEnumerator LoadAssetBundle(
        string base_url, string path, string version,
        Action<Bundle?, string?> onAssetLoaded, Action<float>? onProgress = null, Action? onAssetLoadStopped = null)
    {
        var isAddress = path.StartsWith("https://", StringComparison.Ordinal);
        var address = isAddress ? new Uri(path) : null;
        var load = new BundleLoad(path, Host.Bundles.Load(
            address?.PathAndQuery.TrimStart('/') ?? path, version, from: address?.GetLeftPart(UriPartial.Authority) ?? base_url));
        loads.Add(load);
        var hasEnded = false;
        try
        {
            while (!load.Request.IsDone)
            {
                var next = Host.Time.Real + ProgressInterval;
                yield return Wait.Until(() => load.Request.IsDone || Host.Time.Real >= next);
                if (!load.Request.IsDone)
                    onProgress?.Invoke(load.Request.Progress);
            }
            while (!load.IsStopped && !MayAnswer())
                yield return null;
            hasEnded = !load.IsStopped;
        }
        finally
        {
            loads.Remove(load);
            load.Request.Cancel();
            if (!hasEnded)
                load.Request.Answer?.Value?.Release();
        }
        var answer = load.Request.Answer!;
        if (load.IsStopped || answer.Result == WebResult.Cancelled)
        {
            onAssetLoadStopped?.Invoke();
            yield break;
        }
        if (answer.Value == null)
            LoggerController.Error($"Cannot find asset bundle file: {(isAddress ? path : base_url + path)}. Error is: {answer.Error}");
        else
            LoggerController.Write($"Asset bundle {path} loaded successfully");
        onAssetLoaded(answer.Value, answer.Value == null ? answer.Error : null);
    }

    /// <summary>Stops the loads of one bundle; those of others go on.</summary>
    public void StopLoadAssetBundle(string path)
    {
        foreach (var load in loads.FindAll(load => load.Path == path))
        {
            load.IsStopped = true;
            load.Request.Cancel();
        }
    }

    /// <summary>The first template of a shared bundle. Whoever got it gives it back by <see cref="UnloadBundle"/>.</summary>
    /// <param name="asset_ready">Gets the template or an error; within this call if the bundle is there.</param>
    public void LoadIMSAsset(string base_url, string path, string version, Action<Template?, string?> asset_ready) =>
        Hold(base_url, path, version, asset_ready, false, (bundle, error) =>
        {
            var template = bundle?.FirstTemplate(Host);
            if (bundle != null && template == null)
            {
                LoggerController.Error(error = $"Didnt find any asset in asset bundle: {base_url}{path}");
                // The caller sees a failure, so he won't give the share back.
                UnloadBundle(path, false);
            }
            asset_ready(template, error);
        });

    /// <summary>A shared bundle with parts of avatars. It stays when the others are unloaded.</summary>
    public void LoadAvatarBundle(string base_url, string path, string version, Action<Bundle?> asset_ready) =>
        Hold(base_url, path, version, asset_ready, true, (bundle, _) => asset_ready(bundle));

    /// <summary>A shared bundle with pictures. Whoever got it gives it back by <see cref="UnloadBundle"/>.</summary>
    /// <param name="asset_ready">Gets the bundle or an error; within this call if the bundle is there.</param>
    public void LoadBundle(string base_url, string path, string version, Action<Bundle?, string?> asset_ready) =>
        Hold(base_url, path, version, asset_ready, isAvatar: false, asset_ready);

    /// <summary>Shares a bundle that somebody loaded alone, whose share it takes over.</summary>
    public void AddToLoaded(Bundle bundle, string key)
    {
        var loaded = new LoadedBundle { Holders = { bundle } };
        if (!m_loadedBundles.TryAdd(key, loaded))
            LoggerController.Error("Duplicate Asset Bundle Loading Attempt");
    }

    /// <returns>None while it is on its way.</returns>
    public Bundle? GetLoadedBundle(string key)
    {
        if (m_loadedBundles.TryGetValue(key, out var loaded))
            return loaded.Holders.FirstOrDefault();
        LoggerController.Error($"Asset bundle {{{key}}} was requested but was never loaded");
        return null;
    }

    /// <summary>Also true while it is on its way.</summary>
    public bool IsBundleLoaded(string key) => m_loadedBundles.ContainsKey(key);

    /// <summary>Gives back one share. The last one takes the bundle from the memory.</summary>
    public void UnloadBundle(string path, bool unloadAllLoadedObjects)
    {
        if (!m_loadedBundles.TryGetValue(path, out var loaded))
            return;
        if (loaded.Holders.Count == 0)
        {
            loaded.GivenUp++;
            return;
        }
        loaded.Holders[^1].Release(unloadAllLoadedObjects);
        loaded.Holders.RemoveAt(loaded.Holders.Count - 1);
        if (loaded.Holders.Count == 0)
            m_loadedBundles.Remove(path);
    }

    /// <summary>Takes all shared bundles from the memory, those of avatars excepted. What is on its way is stopped.</summary>
    public void UnloadAllBundles()
    {
        var all = m_loadedBundles.ToArray();
        m_loadedBundles.Clear();
        foreach (var (path, loaded) in all)
        {
            if (loaded.Holders.Count == 0)
                StopLoadAssetBundle(path);
            else if (!loaded.IsAvatar)
                loaded.Holders.ForEach(bundle => bundle.Release(withObjects: true));
        }
    }

    /// <summary>Whoever gets a bundle builds something with it. A login brings a dozen at once, which would hold up one frame for long.</summary>
    private bool MayAnswer()
    {
        var now = Host.Time.Real;
        answered = (now, answered.Time == now ? answered.Count + 1 : 1);
        return answered.Count <= AnswersPerFrame;
    }

    private void Hold(string base_url, string path, string version, Delegate asker, bool isAvatar, Action<Bundle?, string?> answer)
    {
        if (m_loadedBundles.TryGetValue(path, out var loaded))
        {
            if (loaded.Holders.Count > 0)
                Share(loaded, answer);
            else if (!loaded.Waiting.Exists(waiting => waiting.Asker == asker))
                loaded.Waiting.Add((asker, answer));
            return;
        }
        m_loadedBundles[path] = loaded = new() { IsAvatar = isAvatar, Waiting = { (asker, answer) } };
        Run(LoadAssetBundle(
            base_url, path, version,
            (bundle, error) => Settle(path, loaded, bundle, error),
            onAssetLoadStopped: () => Settle(path, loaded, null, "The load was stopped.")));
    }

    /// <summary>Answers all who wait. After a failure the path is free for another try.</summary>
    private void Settle(string path, LoadedBundle loaded, Bundle? bundle, string? error)
    {
        var waiting = loaded.Waiting.ToArray();
        loaded.Waiting.Clear();
        var isWanted = m_loadedBundles.GetValueOrDefault(path) == loaded;
        if (bundle == null || !isWanted)
        {
            bundle?.Release();
            if (isWanted)
                m_loadedBundles.Remove(path);
            waiting.Each(asker => Host.Guard(() => asker.Answer(null, error), this, "the answer to a failed load"));
            return;
        }
        // This first share keeps the bundle until all have theirs.
        loaded.Holders.Add(bundle);
        waiting.Each(asker => Share(loaded, asker.Answer));
        for (; loaded.GivenUp >= 0; loaded.GivenUp--)
            UnloadBundle(path, false);
    }

    private void Share(LoadedBundle loaded, Action<Bundle?, string?> answer)
    {
        var bundle = loaded.Holders[0].Share();
        loaded.Holders.Add(bundle);
        Host.Guard(() => answer(bundle, null), this, "the answer to a load");
    }
}
