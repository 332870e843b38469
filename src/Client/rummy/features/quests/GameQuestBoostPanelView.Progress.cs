/*
 * Animates the stage bar and its label, both during play and on the end screen.
 * CreateStageProgressInGameSequence builds the motion, and AddStageProgressToSequence adds one run
 * of the bar to it. The end screen comes in through PlayInGameIntro and needs the record that
 * EndGameDataArrived stores; after the stage bar it goes on to the momentum bar. Both uses keep
 * their motion in animationSequence, so a running one is finished before the next is built.
 */
using cardGames;
using Engine;

namespace rummy.views;

// The moving bar: its label takes turns between the stage and the percentage.
public sealed partial class GameQuestBoostPanelView
{
    private const double PROGRESS_BAR_VISUALLY_NOTICEABLE_DURATION = .4;
    private const double FLIP_TEXT_DURATION = .4;
    private const double BETWEEN_FLIP_DURATION = 2;
    private const float LargestLabel = 1.25f;

    /// <summary>On the end screen: shows the match's progress once more, and then folds the momentum out.</summary>
    public void PlayInGameIntro(bool endGame)
    {
        m_EndGame = endGame;
        EnableManualButton(false);
        collectGroup.Active = false;
        if (!endGame)
        {
            ShowFactor();
            return;
        }
        if (questData != null)
            UpdateCollectButton(questData);
        AnimateEndGameProgresses(() => momentumMiniFactor.Content = $"{(int)momentum.Factor}x");
    }

    public void AnimateEndGameProgresses(Action? OnCompleteCallback)
    {
        // Without a record nothing moves, and neither the callback nor OnIntroAnimDone is called.
        if (_endGameQuestData is not { StageData: { } stage, Momentum: { } reached })
            return;
        // The share is counted within the stage: start 100, now 150 and target 300 give .25. The
        // lower bound of 1 avoids a division by zero.
        var progress = (float)(stage.CurrQuestPosint - stage.StartQuestPosint) / Math.Max(1, stage.TargetQuestPosint - stage.StartQuestPosint);
        animationSequence?.Finish();
        var isNewStage = stage.CurrStageNumber > startQuestStage.CurrentStageNum;
        animationSequence = CreateStageProgressInGameSequence(progress, isNewStage, stage.CurrStageNumber, endgame: true).Then(() =>
        {
            Host.Raise(OnIntroAnimDone, false);
            // TogglePanel flips the state, so calling it on an open panel would close it.
            if (!isPanelOpen)
                TogglePanel(updateTableBannerView: true);
            var filled = MOMENTUM_PROGRESS_BAR_VISUAL_THRESHOLDS[StepOf(reached.Factor)];
            momentumProgressView.ProgressBar_image.Grow(filled, PROGRESS_BAR_VISUALLY_NOTICEABLE_DURATION).Then(() => OnCompleteCallback?.Invoke());
        });
    }

    private Sequence CreateStageProgressInGameSequence(float progress, bool increaseStage, int newStageNumber, bool endgame) => this.Sequence(steps =>
    {
        if (increaseStage)
        {
            // The old stage is filled to the end before its title changes.
            AddStageProgressToSequence(steps, progress: 1, delay: 0, flipTwice: false);
            steps.Append(stageNumber.Node.ScaleTo(LargestLabel, PROGRESS_BAR_VISUALLY_NOTICEABLE_DURATION));
            steps.Call(() =>
            {
                CardGamesSoundsController.Instance.StageCleared();
                stageNumber.Content = $"Stage {newStageNumber}";
                // Emptied here, so that the run added below starts the new stage from zero.
                stageProgressView.UpdateProgresBar(0);
            });
            steps.Append(stageNumber.Node.ScaleTo(1, PROGRESS_BAR_VISUALLY_NOTICEABLE_DURATION));
        }
        AddStageProgressToSequence(steps, progress, delay: 1, flipTwice: !endgame);
    });

    private void AddStageProgressToSequence(Sequence steps, float progress, double delay, bool flipTwice)
    {
        // With no share to show the label does not flip, and the bar stays as it is, empty after a
        // new stage.
        if (progress == 0)
            return;
        steps.Delay(delay);
        Flip(stageNumber, stagePercent);
        var bar = stageProgressView.ProgressBar_image;
        steps.Append(this.Animate(() => bar.Amount, amount =>
        {
            bar.Amount = amount;
            stagePercent.Content = $"{Math.Min(100, (int)(amount * 100))}%";
        }, progress, PROGRESS_BAR_VISUALLY_NOTICEABLE_DURATION));
        steps.Delay(BETWEEN_FLIP_DURATION);
        Flip(stagePercent, stageNumber);
        if (!flipTwice)
            return;
        steps.Delay(BETWEEN_FLIP_DURATION);
        Flip(stageNumber, stagePercent);
        steps.Delay(BETWEEN_FLIP_DURATION);
        Flip(stagePercent, stageNumber);

        // The fades are appended one after the other, so the two labels do not overlap.
        void Flip(Text from, Text to) => steps.Append(from.FadeTo(0, FLIP_TEXT_DURATION)).Append(to.FadeTo(1, FLIP_TEXT_DURATION));
    }
}
