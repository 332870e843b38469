/*
 * Queues the end-of-match phases of the piggy, missions, contests, quests and topicals. Each phase
 * gets an action that plays it and must report done, and some get another for a skip. Every Add
 * method adds exactly one phase, an empty one where it finds nothing to show, so the number of
 * phases doesn't depend on the match. Phases that use the table's strip raise it above the end
 * screen first.
 */
using cardGames;
using cardGames.models;
using cardGames.models.contests;
using cardGames.piggy.controllers;
using cardGames.quests;
using cardGames.quests.models;
using common;
using common.utils;
using rummy.views;

namespace rummy.controllers;

// The phases in which the features show what the match has done for them. The sequence goes on while their panels still move.
public sealed partial class RummyEndGameController
{
    private const double overlapProgressDelay = 2.5;
    private const int layerAboveEndGameOverlay = Depths.Overlay + 1;

    public override void ReActivateContestsPanel()
    {
        ContestPanelController.Instance?.showContestsButtonAtEndGame();
        ContestPanelController.Instance?.ShowPanel();
    }

    /// <summary>
    /// Only the base gets done, after the unlocks here, so it is not reported twice.
    /// </summary>
    protected override void UnlockContent(Action done)
    {
        LobbyController.Instance.HandleUnlockTable();
        PiggyController.Instance.LockUnlockPiggy(showPopup: true);
        LobbyController.Instance.UpdateContestsLock();
        TableBannerView.Instance?.ShowNewMission();
        base.UnlockContent(done);
    }

    /// <summary>
    /// The strip may have been switched off when the table was cleared, so it is activated as well
    /// as lifted. Without a strip nothing happens.
    /// </summary>
    private static void RaiseStrip()
    {
        TableBannerView.Instance?.Node.Active = true;
        TableBannerView.Instance?.OverrideSortingOrderForQuestAndMission(layerAboveEndGameOverlay);
    }

    private void AddPiggyPhase(ModularEndGameOverlay outcome)
    {
        if (PiggyController.Instance.IsPiggyActiveForEndGamePhase)
            AddPhase(outcome.PlayPiggyAnimation, outcome.m_piggyHeaderView.LeavePhase);
        else
            AddEmptyPhase();
    }

    private void AddAdHocMissionsPhase(MissionEndGameExtraData? update) =>
        AddPhase(done => MissionController.Instance.HandleAdHocMissionsCollectFromEndGame(update, done));

    private void AddContestPhase(ModularEndGameOverlay outcome, Contest? contest)
    {
        if (contest == null || ContestPanelController.Instance is not { Node.IsActive: true } panel)
        {
            AddEmptyPhase();
            return;
        }
        // The panel learns of the result while the phase is being queued, not when it plays, so a
        // skip doesn't lose it.
        panel.OnGameEnded(contest);
        panel.AutoClosePanelAtEndGame();
        AddPhase(PlayContestOverlayedAnimation, HandleSkipContests);

        void PlayContestOverlayedAnimation(Action done)
        {
            panel.TriggerEndGameAnimation();
            // Reports done after 2.5 seconds, whether or not the panel has finished.
            outcome.Delay(overlapProgressDelay, done);
        }

        void HandleSkipContests()
        {
            // A panel that has played its animation is left alone; one that hasn't is hidden.
            if (!panel.PlayedEndGameAnimation)
                panel.HidePanel();
        }
    }

    private void AddQuestPhase(ModularEndGameOverlay outcome, Quest? quest)
    {
        if (quest == null)
        {
            AddEmptyPhase();
            return;
        }
        QuestsController.Instance.GameOver();
        QuestsController.Instance.SetEndGame(true);
        AddPhase(done => PlayAnimationOnLeftBanner(outcome, QuestsController.Instance.PlayEndGameAnimation, showOnlyOnMovingStage: true, done));
    }

    private static void HandleMissionProgress(Action done)
    {
        RaiseStrip();
        done();
    }

    /// <summary>
    /// IsSkipping is read when the phase runs, not when it is queued, so a skip during an earlier
    /// phase counts.
    /// </summary>
    private void AddTopicalPhase(ModularEndGameOverlay outcome) =>
        AddPhase(done => PlayAnimationOnLeftBanner(outcome, NewTopicalsController.instance.PlayEndGameAnimation, showOnlyOnMovingStage: IsSkipping, done));

    /// <param name="animation">Takes showOnlyOnMovingStage, and whether to forget the match's data afterwards.</param>
    private static void PlayAnimationOnLeftBanner(ModularEndGameOverlay outcome, Action<bool, bool> animation, bool showOnlyOnMovingStage, Action done)
    {
        RaiseStrip();
        animation(showOnlyOnMovingStage, false);
        // Waits for the next frame, not for the animation, so the panels below are moved before
        // the next phase starts. It is dropped if the screen has gone.
        InvokingUtils.InvokeNextFrame(done, outcome);
        TableBannerView.Instance?.MovePanelsToEndGamePositions();
    }
}
