using cardGames;
using cardGames.comm;
using cardGames.models;
using cardGames.views;
using cardGames.views.popups;
using common;
using common.comm;
using common.models;
using Engine;
using rummy.controllers;

namespace rummy.views;

public sealed class RummyDailyChallengeItem : DailyChallengeItem
{
    private const double LongestWaitingSeconds = 20;
    private const double SecondsBeforeSign = 1;

    protected override void CollectRewards()
    {
        // A popup that was opened again offers the prize until the answer to the first press has come. That shows it, once.
        var claim = (m_mission.Mission_id, m_challenge.Order);
        if (!MissionController.Instance.ClaimsUnderWay.Add(claim))
            return;
        m_popup.SetBlocker(true);
        // The blocked popup would seem dead on a slow line. Whoever has left it doesn't wait.
        var endWait = CardGamesPopupManager.Instance.AwaitAnswer(LongestWaitingSeconds, SecondsBeforeSign);
        m_popup.AtEnd(endWait);
        CardGamesCommManager.Instance.ClaimSingleChallenge(
            m_mission.Mission_id, $"{m_challenge.Order}",
            (success, balance, _) => End(success ? () => ShowPrize(balance) : ShowRefusal),
            unanswered: reason => End(() => OfferAgain(reason)));

        void End(Action show)
        {
            endWait();
            MissionController.Instance.ClaimsUnderWay.Remove(claim);
            if (m_popup.IsAlive())
                m_popup.SetBlocker(false);
            show();
        }
    }

    private static void RefreshCounters()
    {
        TableBannerView.Instance?.UpdateUnclaimedDaily();
        LobbyFooterView.Instance?.DailyMissionButton_SetView();
    }

    private void ShowPrize(CoinBalance balance)
    {
        (m_challenge.GoodsList ?? new()).GiveToPlayer(balance);
        // The list may be built anew before the server has sent the missions again.
        ModelManager.Instance.Latest(m_mission).GetChallenge(m_challenge.Order - 1)?.Status = MissionController.ChallengeStatus.Awarded;
        PopupTiming.Instance.ShowAnswer(() => CardGamesPopupManager.Instance.ShowDailyMissionsCollectPopup(Mission.MissionTypes.Standard, m_mission.Number,
            m_challenge.Order, m_mission.GetNumChallenges(), m_challenge.GoodsList, AddMode.ShowAndKeep, RefreshCounters));
        MissionController.Instance.MissionPopupTimerFinished(null);
    }

    private void ShowRefusal()
    {
        Unlock();
        m_popup.RefreshWhenShownAgain();
        AdHocMissionClaimPopup.ShowRefusal();
    }

    private void OfferAgain(NoAnswer reason)
    {
        Unlock();
        CardGamesPopupManager.Instance.ShowClaimFailure(reason);
    }

    private void Unlock()
    {
        if (this.IsAlive())
            SetButtonsUsable(true);
    }
}
