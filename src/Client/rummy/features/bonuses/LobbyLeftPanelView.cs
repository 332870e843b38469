using common;
using Engine;

namespace rummy.views;

/// <summary>The lobby's panel with the bonuses.</summary>
[Element]
public sealed class LobbyLeftPanelView : Component
{
    private static readonly PerHost<bool> hourlyBonusTaken = new(() => true);

    /// <summary>Outlasts the panel. Each login sets it to whether the hourly bonus is due.</summary>
    public static bool m_hourlyBonusTaken { get => hourlyBonusTaken.Value; set => hourlyBonusTaken.Value = value; }

    public void ShowRules() => RummyPopupManager.Instance.ShowHowToPlayPopup();

    public void UpdateBonusView() => NotBuilt.Yet();
}
