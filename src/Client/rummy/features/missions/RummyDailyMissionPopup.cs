using cardGames;
using cardGames.views.popups;
using common;

namespace rummy.views;

public sealed class RummyDailyMissionPopup : DailyMissionPopup
{
    public override void CloseButtonClicked()
    {
        if (BaseAsyncSceneLoader.Instance.CurrentScene == BaseAsyncSceneLoader.ActiveScene.Game)
            MissionController.Instance.RefreshDailyMission(null);
        LobbyFooterView.Instance?.MiniGameButtonUpdate();
        base.CloseButtonClicked();
    }
}
