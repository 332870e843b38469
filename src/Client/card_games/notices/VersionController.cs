using cardGames;
using common.utils;
using Engine;
using platform;

namespace common;

/// <summary>The server's verdict on the program's version.</summary>
/// <param name="m_version">The code of the latest version.</param>
public sealed record VersionData(int m_version, bool m_force_update, bool m_show_age_verification = false);

/// <summary>Compares versions, and leads to the store for a new one.</summary>
public sealed class VersionController : Component
{
    public static VersionController Instance => Singles.Get<VersionController>();

    public static int GetCurrentVersionCode() => GetVersionCode(Platform.Current.AppVersion);

    public static int GetVersionCode(string versionString) => FormatUtils.VersionToVersionCode(versionString);

    protected override void OnCreated() => Singles.Newest(this);

    public void OpenAppStore() =>
        WebExternalController.Instance.OpenUrl($"{MultiAppManager.AppModel!.IDS.StoreUrl}store/apps/details?id={Uri.EscapeDataString(Platform.Current.PackageId)}");

    /// <param name="on_no_new_version">Runs at once if there is no newer version, and later if the player turns an optional one down.</param>
    public void CheckVersion(VersionData? versionData, int current_version, Action? on_no_new_version)
    {
        if (versionData != null && current_version < versionData.m_version)
            CardGamesPopupManager.Instance.ShowNewVersionPopup(versionData, current_version, on_no_new_version);
        else
            on_no_new_version?.Invoke();
    }
}
