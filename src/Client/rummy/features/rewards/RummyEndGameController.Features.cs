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

    protected override void UnlockContent()
    {
        LobbyController.Instance.HandleUnlockTable();
        PiggyController.Instance.LockUnlockPiggy(showPopup: true);
        LobbyController.Instance.UpdateContestsLock();
        base.UnlockContent();
    }

    private static void RaiseStrip()
    {
        TableBannerView.Instance?.Node.Active = true;
        TableBannerView.Instance?.OverrideSortingOrderForQuestAndMission(layerAboveEndGameOverlay);
    }

    private void AddPiggyPhase(ModularEndGameOverlay outcome)
    {
        if (PiggyController.Instance.IsPiggyActiveForEndGamePhase)
            AddPhase(outcome.PlayPiggyAnimation, outcome.SkipPiggyAnimation);
        else
            AddEmptyPhase();
    }

    private void AddAdHocMissionsPhase(MissionEndGameExtraData? update)
    {
        AddPhase(Collect, Collect);

        void Collect() => MissionController.Instance.HandleAdHocMissionsCollectFromEndGame(update, PlayNextPhase);
    }

    private void AddContestPhase(ModularEndGameOverlay outcome, Contest? contest)
    {
        if (contest == null || ContestPanelController.Instance is not { Node.IsActive: true } panel)
        {
            AddEmptyPhase();
            return;
        }
        panel.OnGameEnded(contest);
        panel.AutoClosePanelAtEndGame();
        AddPhase(PlayContestOverlayedAnimation, HandleSkipContests);

        void PlayContestOverlayedAnimation()
        {
            panel.TriggerEndGameAnimation();
            outcome.Delay(overlapProgressDelay, PlayNextPhase);
        }

        void HandleSkipContests()
        {
            if (!panel.PlayedEndGameAnimation)
                panel.HidePanel();
            PlayNextPhase();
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
        AddPhase(HandleQuestProgress, HandleQuestProgress);

        void HandleQuestProgress() => PlayAnimationOnLeftBanner(outcome, QuestsController.Instance.PlayEndGameAnimation, showOnlyOnMovingStage: true);
    }

    private void HandleMissionProgress_Normal()
    {
        RaiseStrip();
        PlayNextPhase();
    }

    /// <summary>Mostly doesn't advance: one tap on skip advances twice, and the second advance carries the sequence on from here.</summary>
    private void HandleMissionProgress_Skip()
    {
        if (QuestsController.Instance.IsQuestPlayedAtTable || NewTopicalsController.instance.IsTopicalActiveOnTable)
            PlayNextPhase();
        else
            RaiseStrip();
    }

    private void AddTopicalPhase(ModularEndGameOverlay outcome)
    {
        AddPhase(() => Play(showOnlyOnMovingStage: false), () => Play(showOnlyOnMovingStage: true));

        void Play(bool showOnlyOnMovingStage) => PlayAnimationOnLeftBanner(outcome, NewTopicalsController.instance.PlayEndGameAnimation, showOnlyOnMovingStage);
    }

    /// <param name="animation">Takes showOnlyOnMovingStage, and whether to forget the match's data afterwards.</param>
    private void PlayAnimationOnLeftBanner(ModularEndGameOverlay outcome, Action<bool, bool> animation, bool showOnlyOnMovingStage)
    {
        RaiseStrip();
        animation(showOnlyOnMovingStage, false);
        InvokingUtils.InvokeNextFrame(PlayNextPhase, outcome);
        TableBannerView.Instance?.MovePanelsToEndGamePositions();
    }
}
