using common;
using Engine;

namespace rummy.views;

/// <summary>The strip at the table's side, with the panels of missions, quests and timed events.</summary>
public class TableBannerView : Component
{
    public static TableBannerView? Instance => Singles.Find<TableBannerView>();

    public void Init(bool isReconnect) => NotBuilt.Yet();

    public void TurnOff() => NotBuilt.Yet();

    public void CloseAllTooltips() => NotBuilt.Yet();

    public void EndGame() => NotBuilt.Yet();

    public void EnableBanners() => NotBuilt.Yet();

    public void OverrideSortingOrderForQuestAndMission() => NotBuilt.Yet();

    public void OverrideSortingOrderForQuestAndMission(int sortingOrder) => NotBuilt.Yet();

    /// <summary>Moves the panels of the daily mission and of a boost quest to their places on the end screen, and shows the counter of unclaimed prizes.</summary>
    public void MovePanelsToEndGamePositions() => NotBuilt.Yet();

    public void MakeTopicalPanelClickable() => NotBuilt.Yet();

    /// <summary>Puts both panels back in their places and hides their counters of unclaimed prizes.</summary>
    public void ResetMissionAndTopicalPanels() => NotBuilt.Yet();

    protected override void OnCreated() => Singles.Newest(this);
}
