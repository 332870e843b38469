using Engine;
using Velmora.Bits.SharedAssets;

namespace Velmora.Bits.RemoteAssetManager;

public partial class VelmoraRemoteAssetManager
{
    private Request<WebAnswer<Bundle>>? latestBundleLoad;

    /// <returns>Null if the bundle can't be loaded or its clips or sprite sets have mistakes. The caller disposes the skin.</returns>
    /// <exception cref="InvalidOperationException">The bundle's text map can't be read.</exception>
    public virtual async Task<FeatureSkin?> LoadFeatureSkin(string bundlePath, bool anticache = false, Action<float>? onProgress = null, string? customHost = null)
    {
        var (bundle, _) = await LoadAssetBundle(bundlePath, 0u, anticache, onProgress, customHost);
        if (bundle == null)
            return null;
        try
        {
            return await FeatureSkinReader.Read(host, bundle);
        }
        catch (Exception e) when (IsFaultOfTemplate(e))
        {
            ReportUnusable(bundle, e);
            return null;
        }
        finally
        {
            bundle.Release();
        }
    }

    /// <summary>The first template of a bundle. The caller disposes it.</summary>
    public virtual async Task<(BundledTemplate? ScreenObject, string? Error)> LoadScreenObjectFromAssetBundle(
        string path, uint version, bool antiCache = false, Action<float>? onProgress = null, string? customHost = null, CancellationToken cancellationToken = default)
    {
        var (bundle, error) = await LoadAssetBundle(path, version, antiCache, onProgress, customHost, cancellationToken);
        if (bundle == null)
            return (null, error);
        try
        {
            if (bundle.FirstTemplate(host) is not { } template)
                return (null, $"Bundle {bundle.Name}does not contain any assets.");
            // A template's mistakes show only when it is opened, and then the load would have counted as a success.
            template.Inspect(node => node.Name);
            return (new(template, bundle.Share()), null);
        }
        catch (Exception e) when (IsFaultOfTemplate(e))
        {
            ReportUnusable(bundle, e);
            return (null, e.Message);
        }
        finally
        {
            bundle.Release();
        }
    }

    /// <summary>The caller releases the bundle; its templates, pictures and sounds are found only until then.</summary>
    public virtual Task<(Bundle? Bundle, string? Error)> LoadAssetBundle(
        string path, uint version, bool antiCache = false, Action<float>? onProgress = null, string? customHost = null, CancellationToken cancellationToken = default) =>
        LoadBundle(AddressOf(path, antiCache, customHost), $"{version}", onProgress,
            "Bundle is empty or its content are duplicate of already loaded bundle.", cancellationToken);

    /// <summary>The same for a bundle whose version is a hash.</summary>
    public virtual Task<(Bundle? Bundle, string? Error)> LoadAssetBundle(
        string path, UInt128 version, bool antiCache = false, Action<float>? onProgress = null, string? customHost = null) =>
        LoadBundle(AddressOf(path, antiCache, customHost), $"{version:x32}", onProgress, "Bundle is empty", CancellationToken.None);

    /// <summary>Cancels the latest bundle load; earlier ones go on.</summary>
    public void CancelGetAssetBundle() => latestBundleLoad?.Cancel();

    private static bool IsFaultOfTemplate(Exception e) => e is ContentException or InvalidDataException;

    private void ReportUnusable(Bundle bundle, Exception e) => Log.Error($"The {bundle} can't be used: {e.Message}", e);

    private async Task<(Bundle?, string?)> LoadBundle(Address address, string version, Action<float>? onProgress, string emptyText, CancellationToken cancellationToken)
    {
        var request = latestBundleLoad = address.Query == ""
            ? host.Bundles.Load(address.Path, version, cancellationToken, address.Base)
            : host.Bundles.LoadFresh(address.Path, address.Query, cancellationToken, address.Base);
        var answer = await Watch(request, onProgress);
        if (latestBundleLoad == request)
            latestBundleLoad = null;
        switch (answer.Result)
        {
            case WebResult.Success:
                Log.Info($"Asset bundle {address.Path} loaded successfully");
                return (answer.Value, null);
            case WebResult.Cancelled:
                Log.Info($"The asset bundle loading operation of {address} was cancelled.");
                return (null, answer.Error);
            case WebResult.DataError:
                Log.Error("Cannot download asset bundle: " + address);
                return (null, emptyText);
            default:
                Log.Error($"There was a web request exception when getting the {address} asset bundle: {answer.Error}");
                return (null, answer.Error);
        }
    }
}
