using cardGames;
using common;
using Engine;

namespace rummy.views;

public sealed class DailyMissionLobbyFTUE_Overlay : FooterButtonOverlay
{
    protected override string? FirstTimeFlag => "DailyMission_FTUE_Shown";

    public void OpenDailyMissionsFromFTUE()
    {
        CloseOverlay();
        CardGamesPopupManager.Instance.ShowDailyMissionsPopup(AddMode.ShowAndRemove, close_delegate: null);
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        CardGamesSoundsController.Instance.PlayMissionsUnlocked();
    }

    protected override Node TargetIn(LobbyFooterView footer) => footer.MissionsHolder;
}
