using cardGames.models;
using common;
using common.utils;
using Engine;
using static cardGames.MissionController;

namespace cardGames.views;

/// <summary>Its animator has the states "InProgress", "Completing", which must call <see cref="PlayCompleteAnimationDone"/>, and "Completed".</summary>
public sealed class AdHocMissionEndGameBannerView : AdHocMissionView
{
    private const float SlideDistance = 500;
    private const double SlideSeconds = .2;
    private const double SecondsAfterSlideBegins = .3;
    private const double SecondsAfterCompleting = 1;

    private static readonly PrizeFormat missionPrizeFormat = new(IsBuyinFormat: false, IsCoinSpriteInjected: true);

    private AdHocMissionEndGameBannerController? controller;
    private AdHocMissionChallengesViewManager? stamps;
    private Mission? completing;
    private Routine? filling;
    private bool isStampsFormat;

    public Node currentChallengeContainer = null!;
    public ProgressBar progressBarFill = null!;
    public Text progressBarText = null!;
    public Text challengeTitle = null!;
    public Node stagesContainer = null!;
    public Text stagesProgress = null!;
    public Node CompletedMission = null!;
    public Node ExpiredMission = null!;
    public Node? ChallengesContainer;

    /// <summary>The layouts of stamps, the first for one challenge. A banner of stages has none.</summary>
    private List<ChallengesContainerView> ChallengesContainerViewList => [.. Node.AllBelow<ChallengesContainerView>()];

    private Animator? animator => Node.Get<Animator>();

    private ChallengeBar Bar => new(progressBarFill, progressBarText);

    public void Init(AdHocMissionEndGameBannerController controller, Mission mission)
    {
        this.controller = controller;
        isStampsFormat = controller.challengeDisplayType == AdHocMissionPopupController.ChallengeDisplayType.Stamps;
        CompletedMission.Active = false;
        if (!isStampsFormat)
            return;
        currentChallengeContainer.Active = false;
        if (ShowStampLayout(mission) is { } layout)
            stamps = new(layout, controller.challengeDisplayType, setLastViewed: false);
    }

    public void SetMissionView(Mission mission)
    {
        StartTimer(mission.TimeLeft.Duration());
        stamps?.SetMissionView(mission, default, showGoods: false);
        if (mission.GetActiveChallenge() is { } challenge)
        {
            SetFillAndText(challenge.Progress, challenge.TotalProgress);
            stagesProgress.Content = StageOf(mission, challenge.Order);
            challengeTitle.Content = MissionController.Instance.GetDescriptionFromChallenge(challenge);
        }
        if (mission.IsExpired())
            MissionExpired();
    }

    public void SetFillAndText(int progress, int threshold)
    {
        Bar.Show(progress, threshold);
        Bar.Write(progress, threshold);
    }

    public void PlayAnimationIfNeeded(Mission lastViewed, Mission current)
    {
        if (isStampsFormat)
        {
            stamps?.PlayAnimationIfNeeded(lastViewed, current);
            return;
        }
        if (lastViewed.GetActiveChallenge() is not { } viewed || ModelManager.Instance.Latest(current).GetChallenge(viewed.Order - 1) is not { } now)
            return;
        if (viewed.Progress != now.Progress)
        {
            filling?.Stop();
            filling = Run(Bar.Fill(viewed.Progress, now.Progress, viewed.TotalProgress, ChallengeView.BarsPerSecond, OnFilled));
        }
        else if (!IsChallengeFinished(viewed.Status) && IsChallengeFinished(now.Status) && animator != null)
        {
            animator.Play("Completing");
            viewed.Status = ChallengeStatus.Completed;
            completing = lastViewed;
        }

        void OnFilled()
        {
            LoggerController.Write("ADHOC end game end  play fill");
            viewed.Progress = now.Progress;
            SetLastViewedAdHocMission(lastViewed, shouldInvokeLastViewedMissionChanged: false);
            PlayAnimationIfNeeded(lastViewed, current);
        }
    }

    public void PlayStamp() => CardGamesSoundsController.Instance.EndGameKavrelStamp();

    public void PlayCompleteAnimationDone()
    {
        completing?.IncreaseActiveChallenge();
        Delay(SecondsAfterCompleting, () => controller?.ChallengeCompleteAnimationDone(), Clock.Real);
    }

    /// <summary>For templates. The state's name ends with a blank.</summary>
    public void PlaySwitchChallengeAnimation() => animator?.Play("MoveToInProgress ");

    public void PlayBannerInOut(bool playOut, Action onDone)
    {
        Node.Parent!.MoveXTo(playOut ? SlideDistance : 0, SlideSeconds, Ease.In);
        Delay(SecondsAfterSlideBegins, onDone, Clock.Real);
    }

    public void ResetBannerView() => animator?.Play("InProgress");

    public void MissionAwarded(Mission mission)
    {
        stagesProgress.Content = StageOf(mission, mission.GetNumChallenges());
        if (ShowStampLayout(mission) is not { } layout)
        {
            animator?.Play("Completed");
            return;
        }
        layout.SetAllStampsActive();
        layout.PlayMissionPrizeCompleteAnimation();
        animator?.Enabled = false;
        timerContainer?.Active = false;
    }

    /// <summary>Runs the action at the mission's end, and shows no countdown.</summary>
    public void StartTimerOnly(Mission mission, Action action) => RunCountdown(DateUtils.DelayAction(mission.TimeLeft.Duration(), action));

    public void MissionExpired()
    {
        new[] { timerContainer, currentChallengeContainer, stagesContainer, CompletedMission, ChallengesContainer }.Each(part => part?.Active = false);
        ExpiredMission.Active = true;
        animator?.Enabled = false;
    }

    protected override void OnTimeIsUp() => controller?.MissionExpired();

    private ChallengesContainerView? ShowStampLayout(Mission mission)
    {
        var layout = ChallengesContainerView.Choose(ChallengesContainerViewList, mission.GetNumChallenges());
        layout?.SetMissionGoodsView(mission.GoodsList, missionPrizeFormat);
        return layout;
    }
}
