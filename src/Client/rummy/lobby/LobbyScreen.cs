/*
 * Passes the lobby's container to the holiday layers when the settings listener fires, and removes
 * that listener when the component ends.
 */
using common;
using Engine;
using rummy.controllers;

namespace rummy;

/// <summary>The lobby's room. It shows the holiday layers once the settings are reported.</summary>
[Element]
public sealed class LobbyScreen : Component
{
    public Node m_holidaysContainer = null!;

    protected override void OnStarted()
    {
        var settings = LocalDataController.instance;
        settings.AddRemoteSettingsLoadedListener(LoadLayers);
        AtEnd(() => settings.RemoveRemoteSettingsLoadedListener(LoadLayers));
    }

    public void LoadLayers()
    {
        // Without the setting the version is NoHoliday (-1), and no bundle is fetched; the first
        // call decides this for the whole run.
        var version = LocalDataController.instance.GetSettingAsInt("HolidayLayerVersionNew", HolidayLayersController.NoHoliday);
        HolidayLayersController.Instance.LoadLayers(version, ViewManager.Instance.Aspect43(), m_holidaysContainer);
    }
}
