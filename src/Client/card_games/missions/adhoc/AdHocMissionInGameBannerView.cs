using cardGames.models;
using common;
using common.utils;
using Engine;

namespace cardGames.views;

public sealed class AdHocMissionInGameBannerView : AdHocMissionView
{
    private Mission? counted;

    public Node? currentChallengeContainer;
    public Text challengeInfoText = null!;
    public ProgressBar progressBarFill = null!;
    public Text progressBarText = null!;
    public Text stagesProgressText = null!;
    public Node? StagesContainer;
    public Node? completedContainer;
    public Node? expiredContainer;

    public void UpdateView(Mission mission)
    {
        if (mission.GetActiveChallenge() is not { } challenge)
            return;
        stagesProgressText.Content = StageOf(mission, challenge.Order);
        if (MissionController.IsMissionFinished(mission.Status))
            ShowOnly(completedContainer);
        if (mission.Status != MissionController.MissionStatus.InProgress)
            return;
        challengeInfoText.Content = MissionController.Instance.GetDescriptionFromChallenge(challenge);
        progressBarFill.Amount = (float)challenge.Progress / Math.Max(1, challenge.TotalProgress);
        progressBarText.Content = $"{FormatUtils.FormatPrice(challenge.Progress)}/{FormatUtils.FormatPrice(challenge.TotalProgress)}";
        ShowOnly(currentChallengeContainer);
        timerContainer?.Active = true;
        counted = mission;
        StartTimer(mission.TimeLeft.Duration());
    }

    public void MissionExpired()
    {
        counted = null;
        ShowOnly(expiredContainer);
        StagesContainer?.Active = false;
    }

    // The strip is hidden whenever the table is cleared, and that ends the countdown's routine.
    protected override void OnEnabled()
    {
        if (counted?.IsExpired() == true)
            MissionExpired();
        else if (counted != null)
            StartTimer(counted.TimeLeft);
    }

    protected override void OnTimeIsUp() => MissionExpired();

    private void ShowOnly(Node? shown) =>
        new[] { timerContainer, currentChallengeContainer, completedContainer, expiredContainer }.Each(part => part?.Active = part == shown);
}
