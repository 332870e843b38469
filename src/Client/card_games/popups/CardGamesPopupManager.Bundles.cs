using System.Text.Json.Nodes;
using common;
using common.utils;
using platform;

namespace cardGames;

/// <summary>Fills the list of popup bundles.</summary>
public abstract partial class CardGamesPopupManager
{
    public PopupBundleList popupBundlesData { get; } = new();

    /// <returns>Null if the list does not name the album.</returns>
    public MAvatarController.BundleData? GetBundleData(int albumId) => popupBundlesData.Find($"album_{albumId}");

    private void ReadBundleLists()
    {
        if (EmbeddedFiles.ReadJson("popup_bundle_config.json") is JsonArray packaged)
            popupBundlesData.AddPackaged(packaged);
        else
            LoggerController.Write("No popup_bundle_config file in resources.");
        if (Platform.Current.Servers == ServerAddresses.None)
            return;
        var settings = LocalDataController.instance;
        settings.AddRemoteSettingsLoadedListener(ReadRemoteBundleList);
        AtEnd(() => settings.RemoveRemoteSettingsLoadedListener(ReadRemoteBundleList));
    }

    private void ReadRemoteBundleList()
    {
        LocalDataController.instance.RemoveRemoteSettingsLoadedListener(ReadRemoteBundleList);
        RemoteAssetManager.instance.LoadInBackground(
            $"Popups/{CDN_POPUP_VERSION}/popups_bundles_list.json", CahceRefreshInterval.EveryHour, owner: this, list => popupBundlesData.MergeRemote(list.AsArray()));
    }
}
