using common.ims.model;
using Engine;

namespace common.ims.views;

/// <summary>One view's share of a message's bundle. Disposing gives the share back, also if the bundle is still on its way.</summary>
public sealed class MessageBundle(string source) : IDisposable
{
    /// <summary>Messages have one version: a changed template comes under a new path.</summary>
    private const string Version = "1";

    private readonly RemoteAssetManager assets = RemoteAssetManager.instance;
    private Bundle? held;
    private bool isDisposed;

    /// <summary>Notes when the zone's content began to load, for the report of its impression.</summary>
    public static void StampStart(IMSInteractionZone zone)
    {
        zone.LoadingStartTime = Host.Current.Time.Now.LocalDateTime;
        zone.LoadingFinishTime = null;
        zone.LoadedFromCache = zone.IsAssetBundle && Host.Current.Bundles.IsHere(zone.Source, Version);
    }

    public static void StampFinish(IMSInteractionZone? zone) => zone?.LoadingFinishTime = Host.Current.Time.Now.LocalDateTime;

    /// <summary>Opens a template that came from outside, in the middle of its parent. Returns null, and the reason, if it has mistakes.</summary>
    public static Node? TryOpen(Template template, Node parent, out string? error)
    {
        try
        {
            var content = template.Open(parent);
            content.Position = default;
            error = null;
            return content;
        }
        catch (ContentException mistakes)
        {
            error = mistakes.Message;
            return null;
        }
    }

    /// <param name="loaded">Gets the bundle's first template or an error. It runs within this call if the bundle is there, and never after disposal.</param>
    public void Load(Action<Template?, string?> loaded) => assets.LoadIMSAsset(assets.CdnBase, source, Version, (template, error) =>
    {
        if (template != null)
            held = assets.GetLoadedBundle(source);
        if (isDisposed)
            GiveBack();
        else
            loaded(template, error);
    });

    public void Dispose()
    {
        isDisposed = true;
        GiveBack();
    }

    private void GiveBack()
    {
        // The end of a session unloads all bundles. If this one has been loaded again since, its shares belong to others.
        if (held != null && assets.IsBundleLoaded(source) && assets.GetLoadedBundle(source) == held)
            assets.UnloadBundle(source, unloadAllLoadedObjects: true);
        held = null;
    }
}
