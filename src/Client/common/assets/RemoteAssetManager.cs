using Engine;
using platform;
using Velmora.Bits;

namespace common;

/// <summary>Loads documents, bundles and pictures from the content host, and keeps what will be needed again.</summary>
public sealed partial class RemoteAssetManager : SingletonBehaviour<RemoteAssetManager>
{
    private const double ProgressInterval = .2;

    private LocalDataController? settings;

    /// <summary>The content host's base address.</summary>
    public string m_cdnBase = "";

    public string CdnBase => m_cdnBase;

    /// <summary>The picture that the program began with, for the screens that show it again.</summary>
    public string? BgSprite { get; set; }

    /// <summary>For views of a progress: whoever loads something can hand this event's listeners to the load.</summary>
    public event Action<float>? OnLoadingProgress;

    public void ReportLoadingProgress(float progress) => Host.Raise(OnLoadingProgress, progress);

    protected override void OnCreated()
    {
        base.OnCreated();
        m_cdnBase = Platform.Current.Servers.Web.TrimEnd('/') + "/content/";
    }

    protected override void OnStarted()
    {
        settings = LocalDataController.instance;
        settings.AddRemoteSettingsLoadedListener(ReadSettings);
        var background = BackgroundController.Instance;
        background.OnSessionTimeout += UnloadAllBundles;
        AtEnd(() => background.OnSessionTimeout -= UnloadAllBundles);
    }

    protected override void OnDestroyed()
    {
        settings?.RemoveRemoteSettingsLoadedListener(ReadSettings);
        base.OnDestroyed();
    }

    private void ReadSettings() => m_useCache = settings!.GetSettingAsBool("UseCacheForRemoteAssets", true);
}
