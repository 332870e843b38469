/*
 * Runs the quest panel's bars as coroutines that wait for one another. FillMomentum fills the
 * momentum bar and, if a step is reached, carries on with the next one. ShowStage moves the stage
 * bar through GrowStage; a full bar leads to the celebration and the prize, and then either to the
 * next stage or to the collect button. The end-screen fields decide the route: m_endGameQuestData
 * marks the end screen, and a null m_endQuestStage after it marks the last stage.
 */
using System.Collections;
using cardGames;
using cardGames.quests.models;
using common;
using common.ims.model;
using common.utils;
using Engine;

namespace rummy.views;

// The bars of momentum and stage, and the prize of a finished stage.
public sealed partial class GameQuestPanelView
{
    private const int Comets = 5;
    private const double CROSS_FADE_PANELS_TIME = .35;

    /// <summary>How far coins and goods lie above and below the middle if a stage pays both.</summary>
    private const float PrizeRowY = 26;

    private IEnumerator FillMomentum()
    {
        var start = m_startMomentumData;
        // At the top there is no target left to count towards, so the bar just runs full once.
        if (start.IsAtTop)
        {
            yield return GrowMomentum(0, 100, 100, secondsPerBar: 1);
            ShowMaximum();
            yield break;
        }
        yield return GrowMomentum(start.StartMomentumQuestPoints, start.CurrentMomentumQuestPoints, start.TargetMomentumQuestPoints, MOMENTUM_BAR_GROW_TIME_MAX);
        // The check for a positive target keeps 0 of 0 points from counting as a step reached.
        if (start.CurrentMomentumQuestPoints >= start.TargetMomentumQuestPoints && start.TargetMomentumQuestPoints > 0)
        {
            Sounds.MomentumLlvUp();
            var reached = m_endMomentumData ?? start;
            WriteFactor(reached.Factor);
            if (reached.IsAtTop)
                ShowMaximum();
            else
                yield return GrowMomentum(0, reached.CurrentMomentumQuestPoints, reached.TargetMomentumQuestPoints, MOMENTUM_BAR_GROW_TIME_MAX);
        }
        yield return Wait.Seconds(.5);
    }

    private IEnumerator GrowMomentum(long from, long to, long total, float secondsPerBar)
    {
        // IncreaseProgress reports its end through a callback; the flag turns that into something
        // a coroutine can wait for.
        var isDone = false;
        m_momentumProgressBarView.IncreaseProgress(from, to, total, secondsPerBar, () => isDone = true);
        yield return Wait.Until(() => isDone);
    }

    private void ShowMaximum()
    {
        m_momentumTitle.Active = false;
        m_maxMomentumTitle.Active = m_maxMomentumParticles.Active = true;
        m_maxMomentumTitle.PunchScale(PunchSize, PUNCH_TEXT_ANIM_TIME);
    }

    /// <summary>Moves the stage's bar on. On the end screen it starts empty, and may lead into the next stage or to the quest's prize.</summary>
    private IEnumerator ShowStage(float secondsPerBar)
    {
        var start = m_startQuestStage;
        var (from, to) = (start.StartQuestPoints, start.CurrentQuestPoints);
        if (m_endGameQuestData is { } record)
        {
            from = 0;
            /// <summary>
            /// If the match ended in a later stage, this one is filled to its target first, and the
            /// later stage gets its own run below.
            /// </summary>
            to = m_endQuestStage!.CurrentStageNum == start.CurrentStageNum ? m_endQuestStage.CurrentQuestPoints : start.TargetQuestPoints;
            /// <summary>
            /// Cleared only after its points were read above. From here on null means that no stage
            /// follows.
            /// </summary>
            if (record.State == QuestState.Complete)
                m_endQuestStage = null;
            if (questBoostCount > 0)
            {
                ShowBoostCounter();
                questBoostHolder.ChangeCount(0, playPulseAnime: true);
            }
        }
        yield return GrowStage(from, to, start, secondsPerBar);
        isMoving = false;
        // The bar has stopped inside the stage, so there is nothing to celebrate or to pay.
        if (to < start.TargetQuestPoints)
        {
            Host.Raise(OnIntroAnimDone, true);
            yield break;
        }
        m_progressIndicationGroup.Opacity = 0;
        yield return Celebrate();
        // A missing list is treated like an empty one, which is logged and skipped.
        yield return ShowStagePrize(start.ImsGoodsList ?? new(), isLastStage: m_endQuestStage == null);
        if (m_endQuestStage is { } next)
        {
            // The local copy is used from here on, and the field no longer announces a next stage.
            m_endQuestStage = null;
            m_stageNumber.Content = $"Stage {next.CurrentStageNum}";
            m_stageNumber.PunchScale(PunchSize, 1);
            m_progressIndicationGroup.Opacity = 1;
            yield return GrowStage(next.StartQuestPoints, next.CurrentQuestPoints, next, PROGRESS_BAR_GROW_TIME_MAX);
            Host.Raise(OnIntroAnimDone, true);
            yield break;
        }
        m_momentumTimer.Opacity = 0;
        if (start.ImsGoodsList?.CoinsValue >= 1)
            yield return Wait.Seconds(.5);
        // The button is made usable before it fades in. The event below passes false here, but
        // true where the bar stops within a stage.
        m_collectButton.Node.Active = m_collectButton.Reacts = m_collectPartCanvasGroup.Blocks = true;
        yield return CrossFade(m_sidePanelCanvasGroup, m_collectPartCanvasGroup);
        Host.Raise(OnIntroAnimDone, false);
    }

    private IEnumerator GrowStage(long fromPoints, long toPoints, QuestStage stage, float secondsPerBar)
    {
        // Points become shares of the stage. With start 100 and target 300, a run from 0 to 150
        // points goes from 0, as -.5 is raised to 0, to .25. At 2 seconds per bar it takes .5
        // seconds, so the speed is the same for short and long runs.
        var from = Math.Max(0, ShareOf(fromPoints));
        var to = ShareOf(Math.Min(toPoints, stage.TargetQuestPoints));
        Show(from);
        var seconds = Math.Max(0, (to - from) * secondsPerBar);
        barMotion = this.Animate(from, to, seconds, Show, Ease.Linear);
        // A bar that does not move makes no sound.
        if (seconds > 0)
            Sounds.QuestBarSlider(full: to >= 1, barMotion);
        yield return barMotion;

        float ShareOf(long points) => (float)(points - stage.StartQuestPoints) / Math.Max(1, stage.TargetQuestPoints - stage.StartQuestPoints);

        // The percentage travels along with the end of the bar, and stays on it, or the panel's edge would cut it.
        void Show(float share)
        {
            m_progressBar_image.Amount = share;
            var (bar, label) = (m_progressBar_image.Node.Width, m_progressIndicationGroup.Node);
            var farthest = Math.Max(0, (bar - label.Width) / 2);
            // With a bar of 200 and a label of 40, the label may go 80 to either side: a share of
            // .25 puts it at -50, and a full bar at 80 instead of 100. Right to left, the sign is
            // reversed.
            label.X = Math.Clamp((Host.RightToLeft ? .5f - share : share - .5f) * bar, -farthest, farthest);
            m_progress_text.Content = $"{(int)(share * 100)}%";
        }
    }

    private IEnumerator Celebrate()
    {
        m_stageNumber.Content = "Complete";
        Sounds.StageCleared();
        yield return Wait.Seconds(PUNCH_TEXT_ANIM_TIME);
        yield return m_stageNumber.PunchScale(PunchSize, 1);
        yield return Wait.Seconds(.25);
    }

    /// <summary>Shows what the stage has paid. The last stage's prize is claimed instead.</summary>
    private IEnumerator ShowStagePrize(IMSGoodsList prize, bool isLastStage)
    {
        if (prize.IsEmpty)
        {
            LoggerController.Error("No goods in goodslist for quest");
            yield break;
        }
        // A boost quest's stage prize is not shown here either.
        if (isLastStage || isBoostQuest)
            yield break;
        var (hasCoins, hasGoods) = (prize.CoinsValue >= 1, prize.CountOfGoods > 0);
        m_stageCoinsText.Content = hasCoins ? FormatUtils.FormatBalanceWithCoinSprite(prize.CoinsValue) : "";
        // Coins go above and goods below if there are both; one alone sits in the middle.
        m_stageCoinsText.Node.Y = hasGoods ? -PrizeRowY : 0;
        m_goodsListView.Node.Y = hasCoins ? PrizeRowY : 0;
        if (hasGoods)
            m_goodsListView.InitGoodsListView(prize, m_goodsListView.Node.Size, col: 3, row: 1, centerMode: true, activeTooltip: true, GoodsListType.AdditionalCoins);
        yield return CrossFade(m_sidePanelCanvasGroup, m_collectStageCoinsCanvasGroup);
        // Marked once the prize has faded in, without waiting for the coins to land.
        m_endGameQuestData?.IsPrizeSeen = true;
        if (hasCoins)
            yield return FlyCoins(prize.CoinsValue);
        yield return Wait.Seconds(1);
        yield return CrossFade(m_collectStageCoinsCanvasGroup, m_sidePanelCanvasGroup);
    }

    private IEnumerator FlyCoins(long coins)
    {
        var popups = CardGamesPopupManager.Instance;
        // Without a target the flight is skipped, and the prize sequence goes on.
        if (popups.Lobby_flight_target is not { } target)
        {
            LoggerController.Warning("coins comet target removed.");
            yield break;
        }
        var hasLanded = false;
        // The end screen has its buttons by now, and they stay usable.
        ModularEndGameOverlay.ShowComets().FlyComets(popups.CoinTrail, Comets, m_flight_source, target, flight_time: 1.5,
            text_object: popups.Lobby_coins_balance, amount: coins, animation_controller: popups.Lobby_coins_animator,
            comet_scale_factor: 1, comet_scale_timing: 1, comet_scale_delay: .5, CometsFlightDone: () => hasLanded = true);
        yield return Wait.Until(() => hasLanded);
    }

    private static IEnumerator CrossFade(Group from, Group to)
    {
        // Both fades start together and last equally long, so waiting for the second covers the
        // first.
        from.FadeTo(0, CROSS_FADE_PANELS_TIME);
        yield return to.FadeTo(1, CROSS_FADE_PANELS_TIME);
    }
}
