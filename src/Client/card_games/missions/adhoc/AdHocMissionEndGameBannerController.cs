using cardGames.models;
using common;
using common.controllers;
using common.ims.model;
using common.ims.views;
using Engine;
using static cardGames.MissionController;
using static cardGames.views.AdHocMissionPopupController;

namespace cardGames.views;

/// <summary>
/// An ad-hoc mission on the end screen, where it replays what the match has done and slides on to the next stage, or as a page
/// of the lobby's carousel, where it shows the mission as it is.
/// </summary>
public sealed class AdHocMissionEndGameBannerController() : AdHocMissionBinding(Mission.MissionTypes.PlayOnly)
{
    private const double SecondsBeforeReplay = .1;

    private AdHocMissionEndGameBannerView view = null!;
    private Mission lastViewed = null!;
    private bool isInRotatingBanner;

    public ChallengeDisplayType challengeDisplayType = ChallengeDisplayType.Stamps;

    public void OnShowBanner()
    {
        var viewed = lastViewed.GetActiveChallenge();
        if (isInRotatingBanner || viewed == null || Mission.GetChallenge(viewed.Order - 1)?.Progress < viewed.Progress)
            view.SetMissionView(Mission);
        else
            Delay(SecondsBeforeReplay, () => view.PlayAnimationIfNeeded(lastViewed, Mission), Clock.Real);
    }

    public void MissionExpired()
    {
        MarkExpired(Mission);
        view.MissionExpired();
    }

    /// <summary>Shows the next stage. The banner slides out and in for that, but only once for each index in a run of the program.</summary>
    public void ChallengeCompleteAnimationDone()
    {
        var missions = MissionController.Instance;
        var challenge = lastViewed.GetActiveChallenge()!;
        var index = challenge.Order - 1;
        LoggerController.Write($"Num Challneges: {Mission.GetNumChallenges()}challenge Index: {index}Challenge Status: {challenge.Status}");
        if (index >= Mission.GetNumChallenges() || challenge.Status == ChallengeStatus.Completed)
            return;
        if (index == missions.m_lastShownAdHocChallengeIndex)
        {
            view.ResetBannerView();
            Save();
            return;
        }
        missions.m_lastShownAdHocChallengeIndex = index;
        view.PlayBannerInOut(playOut: true, () =>
        {
            view.ResetBannerView();
            view.SetMissionView(Mission);
            view.PlayBannerInOut(playOut: false, Save);
        });

        // Every view of the mission, this one too, then shows it as it is.
        void Save() => SetLastViewedAdHocMission(lastViewed, shouldInvokeLastViewedMissionChanged: true);
    }

    public void PrintBannerInfo()
    {
        LoggerController.Write(Node.Name);
        LoggerController.Write("Banner's mission type:" + missionType);
    }

    /// <summary>Stops following the other views. The banner itself stays.</summary>
    public void CloseBanner() => Singles.Find<MissionController>()?.OnLastViewedAdHocMissionChanged -= OnLastMissionViewUpdate;

    protected override void OnStarted()
    {
        if (Node.Get<AdHocMissionEndGameBannerView>() is not { } found)
        {
            LoggerController.Write("AdHocMissionEndGameBannerView is null");
            PrintBannerInfo();
            return;
        }
        view = found;
        isInRotatingBanner = Node.GetAbove<IMSRotatingBannerView>() != null;
        if (!Bind())
        {
            PrintBannerInfo();
            if (isInRotatingBanner)
                view.MissionExpired();
        }
        else if (Mission.IsExpired())
        {
            view.MissionExpired();
        }
        else if (IsMissionFinished(Mission.Status))
        {
            view.MissionAwarded(Mission);
            view.StartTimerOnly(Mission, MissionExpired);
        }
        else
        {
            ShowLastViewed();
        }
    }

    private void ShowLastViewed()
    {
        var missions = MissionController.Instance;
        view.Init(this, Mission);
        lastViewed = GetLastViewedAdHocMission(missionType);
        view.SetMissionView(lastViewed);
        missions.OnLastViewedAdHocMissionChanged += OnLastMissionViewUpdate;
        AtEnd(CloseBanner);
        if (isInRotatingBanner)
        {
            OnShowBanner();
            return;
        }
        var cashier = CashierController.Instance;
        missions.OnShowAdHocBanner += OnShowBanner;
        cashier.PurchaseCompleted += OnPurchaseCompleted;
        AtEnd(() =>
        {
            missions.OnShowAdHocBanner -= OnShowBanner;
            cashier.PurchaseCompleted -= OnPurchaseCompleted;
        });
    }

    private void OnPurchaseCompleted(string packageId, IMSGoodsList goods)
    {
        if (Mission.IsPurchaseMission)
            OnShowBanner();
    }

    private void OnLastMissionViewUpdate(Mission viewedMission)
    {
        if (viewedMission.Mission_id == Mission.Mission_id)
            view.SetMissionView(Mission);
    }
}
