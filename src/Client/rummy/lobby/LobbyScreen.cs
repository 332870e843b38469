using common;
using Engine;

namespace rummy;

/// <summary>The lobby's room. It lets the device identify itself, and shows the holiday layers once the settings are reported.</summary>
[Element]
public sealed class LobbyScreen : Component
{
    /// <summary>Seconds that the settings have to arrive. Whoever reads them at the report gets the defaults if they haven't.</summary>
    private const double SettingsHeadStart = 1;

    private const float WidestFourByThree = 1.3533334f;

    public Node m_holidaysContainer = null!;

    protected override void OnStarted()
    {
        var settings = LocalDataController.instance;
        settings.AddRemoteSettingsLoadedListener(LoadLayers);
        AtEnd(() => settings.RemoveRemoteSettingsLoadedListener(LoadLayers));
        Delay(SettingsHeadStart, Game.Identify);
    }

    private void LoadLayers()
    {
        var version = LocalDataController.instance.GetSettingAsInt("HolidayLayerVersionNew", HolidayLayersController.NoHoliday);
        var aspect = Host.Root.Width / Host.Root.Height;
        HolidayLayersController.Instance.LoadLayers(version, fourByThree: aspect is >= 1 and <= WidestFourByThree, m_holidaysContainer);
    }
}
