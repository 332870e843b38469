using cardGames;
using cardGames.comm;
using cardGames.models;
using cardGames.views;
using cardGames.views.popups;
using common;
using Engine;

namespace rummy.views;

public sealed class RummyDailyChallengeItem : DailyChallengeItem
{
    protected override void CollectRewards()
    {
        m_popup.SetBlocker(true);
        CardGamesCommManager.Instance.ClaimSingleChallenge(m_mission.Mission_id, $"{m_challenge.Order}", (success, _, _) => OnClaimAnswered(success));
    }

    private static void RefreshCounters()
    {
        TableBannerView.Instance?.UpdateUnclaimedDaily();
        LobbyFooterView.Instance?.DailyMissionButton_SetView();
    }

    /// <summary>Runs a second time if a lost claim is sent again, when this item may be gone. The answer's balance is not taken: the prize's popup adds the coins.</summary>
    private void OnClaimAnswered(bool success)
    {
        if (m_popup.IsAlive())
            m_popup.SetBlocker(false);
        if (success)
            ShowPrize();
        else
            ShowRefusal();
    }

    private void ShowPrize()
    {
        // The list may be built anew before the server has sent the missions again.
        ModelManager.Instance.Latest(m_mission).GetChallenge(m_challenge.Order - 1)?.Status = MissionController.ChallengeStatus.Awarded;
        CardGamesPopupManager.Instance.ShowDailyMissionsCollectPopup(Mission.MissionTypes.Standard, m_mission.Number, m_challenge.Order,
            m_mission.GetNumChallenges(), m_challenge.GoodsList, AddMode.ShowAndKeep, RefreshCounters);
        MissionController.Instance.MissionPopupTimerFinished(null);
    }

    private void ShowRefusal()
    {
        if (this.IsAlive())
            SetButtonsUsable(true);
        m_popup.RefreshWhenShownAgain();
        AdHocMissionClaimPopup.ShowRefusal();
    }
}
