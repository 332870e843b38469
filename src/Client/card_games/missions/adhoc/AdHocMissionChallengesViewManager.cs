using cardGames.models;
using static cardGames.MissionController;
using static cardGames.views.AdHocMissionPopupController;

namespace cardGames.views;

/// <summary>Replays on a layout what has changed since the player last looked, one step at a time. Each step moves the viewed mission on.</summary>
/// <param name="setLastViewed">True saves after each step, so that a replay that is cut off goes on from there the next time.</param>
public sealed class AdHocMissionChallengesViewManager(ChallengesContainerView container, ChallengeDisplayType displayType, bool setLastViewed)
{
    public void SetMissionView(Mission mission, PrizeFormat format, bool showGoods)
    {
        foreach (var (index, challenge) in mission.GetChallenges.Index())
            container.GetChallengeView(index).SetupChallengeView(challenge, format);
        if (showGoods)
            container.SetMissionGoodsView(mission.GoodsList, format);
        if (IsMissionFinished(mission.Status))
            container.PlayMissionPrizeCompleteAnimation();
    }

    /// <summary>Starts the first step that is due. The end of that step calls this again.</summary>
    public void PlayAnimationIfNeeded(Mission lastViewed, Mission current)
    {
        current = ModelManager.Instance.Latest(current);
        foreach (var (index, (viewed, now)) in lastViewed.GetChallenges.Zip(current.GetChallenges).Index())
        {
            var view = container.GetChallengeView(index);
            if (viewed.Status == ChallengeStatus.Locked && now.Status != ChallengeStatus.Locked)
                view.PlayAnimation("Unlock", Then(() => viewed.Status = ChallengeStatus.InProgress));
            else if (viewed.Progress != now.Progress)
                Fill(view, viewed, now.Progress, Then(() => viewed.Progress = now.Progress));
            else if (!IsChallengeFinished(viewed.Status) && IsChallengeFinished(now.Status))
                view.PlayAnimation("Complete", Then(() => Complete(lastViewed, viewed, now.Status)));
            else
                continue;
            return;
        }
        if (!IsMissionFinished(current.Status) || lastViewed.Status != MissionStatus.InProgress)
            return;
        container.PlayMissionPrizeCompleteAnimation();
        lastViewed.Status = current.Status;
        Save(lastViewed);

        Action Then(Action takeOver) => () =>
        {
            takeOver();
            Save(lastViewed);
            PlayAnimationIfNeeded(lastViewed, current);
        };
    }

    private static void Complete(Mission lastViewed, Challenge viewed, ChallengeStatus status)
    {
        viewed.Status = status;
        viewed.ShowStamp = false;
        lastViewed.IncreaseActiveChallenge();
    }

    private void Fill(ChallengeView view, Challenge viewed, int progress, Action done)
    {
        if (displayType == ChallengeDisplayType.Stamps)
            done();
        else
            view.PlayChallengeFillAnimation(viewed.Progress, progress, viewed.TotalProgress, done);
    }

    private void Save(Mission lastViewed)
    {
        if (setLastViewed)
            SetLastViewedAdHocMission(lastViewed, shouldInvokeLastViewedMissionChanged: true);
    }
}
