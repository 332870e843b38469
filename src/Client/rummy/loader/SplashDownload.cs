using System.Text.Json.Nodes;
using common.utils;
using Engine;

namespace common;

/// <summary>Fetches the brand's splash picture. It tries once and gives up soon, because the start of the program waits for it.</summary>
internal sealed class SplashDownload : Component
{
    /// <summary>For the configuration and the picture together.</summary>
    private const double TimeOutSeconds = 5;

    private const string Folder = "Splash/";

    public bool HasEnded => !this.IsAlive();

    /// <summary>The name for <see cref="Picture.Art"/>; null if no picture came.</summary>
    public string? Sprite { get; private set; }

    private static RemoteAssetManager Assets => RemoteAssetManager.instance;

    // Every way to end destroys this component. A picture that comes later is on the disk for the next start.
    protected override void OnCreated()
    {
        Delay(TimeOutSeconds, GiveUp, Clock.Real);
        Assets.LoadJSON(MultiAppManager.GetCDNWithBaseURL(Folder + "splash_config.json"), OnConfiguration, CahceRefreshInterval.EveryHour, owner: this);
    }

    private void OnConfiguration(bool success, JsonNode? configuration)
    {
        if (HasEnded)
            return;
        LoaderTrackerController.instance.TrackLoaderEvent(2, isCheckLastEventID: true);
        var file = configuration.Text("file");
        if (!success || file.Length == 0)
        {
            DestroyNow();
            return;
        }
        Assets.GetImage(Assets.m_cdnBase, MultiAppManager.GetCDNWithBaseURL(Folder + file), userData: null, OnPicture);
    }

    private void OnPicture(string? sprite, RemoteTexture? texture, object? userData)
    {
        if (HasEnded)
            return;
        LoaderTrackerController.instance.TrackLoaderEvent(3, isCheckLastEventID: true);
        Sprite = sprite;
        DestroyNow();
    }

    private void GiveUp()
    {
        LoggerController.Warning($"The splash picture did not come within {TimeOutSeconds} seconds. The start goes on with the built-in logo.");
        DestroyNow();
    }
}
