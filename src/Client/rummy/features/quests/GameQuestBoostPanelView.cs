/*
 * Shows a boost quest's stage and momentum beside the table, during play and on the end screen.
 * InitPanel sets the panel up and takes a copy of the quest's stage as the match's baseline.
 * AddQuestBoost then adds single awards to the running points, while SetQuestBoost works them out
 * anew from the baseline and a total. EndGameDataArrived stores the final record and puts the
 * panel into its end-screen state, from which the end-screen animation starts. The momentum timer
 * runs beside all this and resets the display when it expires.
 */
using cardGames;
using cardGames.models;
using cardGames.quests;
using cardGames.quests.models;
using common;
using common.utils;
using Engine;
using QuestBar = cardGames.quests.views.ProgressView;

namespace rummy.views;

/// <summary>
/// The table's panel for a boost quest. Bags arrive at certain turns and move its bar, across stages if need be. Its running values
/// last for a whole match, because the quest itself learns of the bags only at the end.
/// </summary>
[Element]
public sealed partial class GameQuestBoostPanelView : Component, IGameQuestPanelView
{
    private const double FadeSeconds = .5;
    private const float ClosedX = 500;
    private const float LargestPulse = 1.4f;
    private const double LongestPulse = .18;
    private const double PulsesTogether = 2;
    private const int HighestStep = 4;

    /// <summary>How full the momentum bar is at each step of the factor.</summary>
    private static readonly float[] MOMENTUM_PROGRESS_BAR_VISUAL_THRESHOLDS = [0, .34f, .64f, 1];

    private Quest? questData;
    /// <summary>
    /// Baseline for the match: SetQuestBoost adds totals to it, and the end-screen animation
    /// compares its stage number with the final one.
    /// </summary>
    private QuestStage startQuestStage = new();
    private Momentum momentum = new();
    /// <summary>
    /// Set by EndGameDataArrived and cleared by InitPanel; the end-screen animation does nothing
    /// while it is null.
    /// </summary>
    private EndGameQuestData? _endGameQuestData;
    private Sequence? animationSequence;
    private Routine? momentumTimerRoutine;
    private Routine? showAndHide;
    /// <summary>
    /// Makes the next InitPanel with a quest take its running values from that quest instead of
    /// keeping those of the round before.
    /// </summary>
    private bool firstInit = true;
    private bool m_EndGame;
    private bool isPanelOpen;
    private bool takesPresses = true;
    /// <summary>
    /// The running values: share of the current stage, its number counted from 1, and the quest's
    /// points in total, not per stage.
    /// </summary>
    private float curStageProgress;
    private int curStageNumber;
    private long curPoints;

    public Group entirePanelCanvas = null!;
    public QuestBar stageProgressView = null!;
    public QuestBar momentumProgressView = null!;

    /// <summary>The part that folds out: at 0 it is open, at 500 closed.</summary>
    public Node momentumMaskablePanelRect = null!;

    public Node inGameQuestPanelRect = null!;
    public Text stageNumber = null!;
    public Text stagePercent = null!;
    public Text momentumTimer = null!;
    public Text momentumMiniFactor = null!;
    public Group momentumMiniIndication = null!;
    public Node collectGroup = null!;
    public Picture questIcon = null!;
    public bool ShowX1Mommentum;
    public Node unclaimedCounter = null!;
    public Text unclaimedCounterText = null!;
    public QuestBoostTooltipsView? tooltipView;

    public Action<bool>? OnIntroAnimDone { get; set; }

    /// <summary>The stages whose prizes wait.</summary>
    public int CompletedStages => (questData ?? Quests.GetActiveQuest())?.StagesToCollect ?? 0;

    private static QuestsController Quests => QuestsController.Instance;

    public void InitPanel(Quest? quest, bool missionPanelPresent, bool newgame)
    {
        m_EndGame = false;
        questData = quest;
        if (newgame)
            firstInit = true;
        // Comes before the null check, so leftovers of an earlier quest are cleared even if there
        // is no new one.
        ResetToStart();
        if (quest == null)
            return;
        startQuestStage = quest.CurrentStageData.Copy();
        questIcon.Art = Quests.GetQuestBoostIcon_Ingame(quest.QuestId);
        momentum = quest.CurrentMomentumData;
        momentum.ResetIfLapsed();
        ShowFactor();
        tooltipView?.SetMultiplyer((int)momentum.Factor);
        // In later rounds the running values are kept, since the quest does not yet contain the
        // points won in this match.
        if (firstInit || ModelManager.Instance.GetTable()?.GetRoundNumber() == 1)
        {
            firstInit = false;
            curStageProgress = startQuestStage.StageProgressPercent / 100f;
            curStageNumber = startQuestStage.CurrentStageNum;
            curPoints = startQuestStage.CurrentQuestPoints;
        }
        ShowStage(curStageProgress, curStageNumber);
        RunTimer();
        _endGameQuestData = null;
        UpdateUnclaimedCounter();
        HideUnclaimedNotification();
        entirePanelCanvas.FadeTo(1, FadeSeconds);
    }

    public void HideQuestView()
    {
        Node.Active = false;
        StopListening();
    }

    /// <summary>
    /// Adds one award on top of the running points and animates the bar to its new place. It does
    /// nothing without a quest.
    /// </summary>
    public void AddQuestBoost(QuestBoostAward award)
    {
        if (questData == null)
            return;
        curPoints += award.DicePoints;
        var isNewStage = MoveToStageOfPoints();
        Pulse((int)award.Momentum);
        // Two sequences at once would both write the bar and the labels.
        animationSequence?.Finish();
        animationSequence = CreateStageProgressInGameSequence(curStageProgress, isNewStage, curStageNumber, endgame: false);
    }

    /// <summary>
    /// Sets the state from the match's total instead of adding to it, so repeating a call with the
    /// same total changes nothing. The bar jumps there without animation.
    /// </summary>
    public void SetQuestBoost(QuestBoostAward totalAward, bool endgame)
    {
        if (questData is not { StagesTargetDPs.Count: > 0 } || totalAward.DicePoints == 0)
            return;
        // The quest itself may have got the match's points by now.
        curPoints = startQuestStage.CurrentQuestPoints + totalAward.DicePoints;
        // MoveToStageOfPoints only counts upwards, so it has to begin again at the baseline's
        // stage.
        curStageNumber = startQuestStage.CurrentStageNum;
        MoveToStageOfPoints();
        ShowStage(curStageProgress, curStageNumber);
    }

    public void SetEndGame(bool value) => m_EndGame = value;

    public void EndGameDataArrived(Quest quest, EndGameQuestData endGameQuestData, bool skipping)
    {
        _endGameQuestData = endGameQuestData;
        LoggerController.Write("Quest Data Update arrived");
        // A quest with less than a second left is not shown; the record above is stored all the
        // same.
        if (DateUtils.TotalSeconds(quest.EndDate) < 1)
            return;
        // Removing the handler first keeps it from being subscribed twice when data arrives again.
        StopListening();
        Quests.OnQuestsDataReceived += FollowPrizes;
        ResetToStart();
        questData = quest;
        momentum = skipping ? quest.CurrentMomentumData : momentum;
        // When skipping, the final stage becomes the baseline and is shown at once. Otherwise the
        // old baseline stays, so that the animation can still lead from it to the final stage.
        if (skipping)
            startQuestStage = quest.CurrentStageData.Copy();
        else
            momentum.LeadTo(quest.CurrentMomentumData);
        ShowFactor();
        ShowStage(startQuestStage.StageProgressPercent / 100f, startQuestStage.CurrentStageNum);
        RunTimer();
        UpdateCollectButton(quest);
        ShowUnclaimedNotification();
        entirePanelCanvas.FadeTo(1, FadeSeconds);
        EnableManualButton(true);
        m_EndGame = true;
        // Or the mission's panel would soon open over this one.
        TableBannerView.Instance?.HandleQuestPanel(true);
    }

    /// <summary>Called by the end screen once the panel has its data. There the momentum lies open, beside its factor.</summary>
    public void MoveToEndGamePosition()
    {
        inGameQuestPanelRect.Position = TableBannerView.EndGameShift;
        momentumMaskablePanelRect.X = 0;
    }

    public void HideUnclaimedNotification() => unclaimedCounter.Active = false;

    public void ShowUnclaimedNotification()
    {
        UpdateUnclaimedCounter();
        unclaimedCounter.Active = CompletedStages > 0;
    }

    public void UpdateCollectButton(Quest quest)
    {
        // The label is looked up below the group's second child, so the order of the children in
        // the template matters.
        collectGroup.Active = quest.StagesToCollect > 0;
        if (collectGroup.Active)
            collectGroup.Children[1].GetBelow<Text>()?.Content = "YOUR PRIZES AWAIT!";
    }

    /// <summary>The button itself stays enabled, or the whole panel would turn grey.</summary>
    public void EnableManualButton(bool enable) => takesPresses = enable;

    /// <summary>
    /// During play a press handles the tooltip; after the match it opens the quest popup. Presses
    /// are ignored while a rematch is awaited or while EnableManualButton has turned them off.
    /// </summary>
    public void ButtonPanelClicked()
    {
        if (EndGameController.Instance.waitingForRematch || !takesPresses)
            return;
        if (m_EndGame)
            Quests.OpenQuestPopup();
        else
            tooltipView?.HandleTooltip(() => showAndHide = Run(tooltipView.ShowAndHide()));
    }

    public void ButtonCollectClicked()
    {
        if (!EndGameController.Instance.waitingForRematch)
            Quests.OpenQuestPopup();
    }

    /// <summary>Folds the momentum out or in.</summary>
    public void TogglePanel(bool updateTableBannerView)
    {
        // This flips the state, so callers that want a certain one must check isPanelOpen first.
        isPanelOpen = !isPanelOpen;
        momentumMaskablePanelRect.MoveXTo(isPanelOpen ? 0 : ClosedX, FadeSeconds);
        momentumMiniIndication.FadeTo(isPanelOpen ? 0 : 1, FadeSeconds);
        if (isPanelOpen)
            RunTimer();
        if (updateTableBannerView)
            TableBannerView.Instance?.HandleQuestPanel(isPanelOpen);
    }

    public void CloseIfOpen()
    {
        // The banner is not told about this close, unlike one that passes true.
        if (isPanelOpen)
            TogglePanel(updateTableBannerView: false);
        tooltipView?.CloseIFOpened();
    }

    protected override void OnStarted()
    {
        // The instance is kept in a local so that the handler is removed from the same object it
        // was added to.
        var background = BackgroundController.Instance;
        background.OnBackFromBackground += RunTimerAgain;
        AtEnd(() => background.OnBackFromBackground -= RunTimerAgain);
        tooltipView?.onKillCorutine += StopTooltip;
    }

    protected override void OnDestroyed() => StopListening();

    /// <summary>
    /// Brings the panel to its folded state with the stage title showing. Both InitPanel and
    /// EndGameDataArrived call it before they fill in their data, as it also hides the collect
    /// button and allows presses again.
    /// </summary>
    private void ResetToStart()
    {
        // Cancelled before the values below are set, or the sequence could go on to overwrite
        // them.
        animationSequence?.Cancel();
        Node.Active = true;
        isPanelOpen = false;
        inGameQuestPanelRect.Position = default;
        // Has to agree with isPanelOpen, which TogglePanel uses to choose the direction.
        momentumMaskablePanelRect.X = ClosedX;
        momentumMiniIndication.Opacity = 1;
        questIcon.Node.Scale = stageNumber.Node.Scale = new(1);
        stageNumber.Opacity = 1;
        stagePercent.Opacity = 0;
        collectGroup.Active = false;
        EnableManualButton(true);
    }

    /// <summary>Goes on through the stages that the points have passed. Each begins where the one before ends.</summary>
    /// <returns>True if a new stage is reached.</returns>
    private bool MoveToStageOfPoints()
    {
        // Targets are running totals, with stage n at index n - 1. With targets 100, 300 and 600,
        // 350 points lead from stage 1 to stage 3, which starts at 300, so the progress is 50 /
        // 300, about .17. The last stage is not left, so there the progress can exceed 1.
        var targets = questData!.StagesTargetDPs;
        var before = curStageNumber;
        while (curPoints >= targets[curStageNumber - 1] && curStageNumber < questData.NumStages)
            curStageNumber++;
        var start = curStageNumber > 1 ? targets[curStageNumber - 2] : 0;
        curStageProgress = (float)(curPoints - start) / (targets[curStageNumber - 1] - start);
        return curStageNumber > before;
    }

    private void ShowStage(float progress, int number)
    {
        stageProgressView.UpdateProgresBar(progress);
        // Rounded before the cast, which cuts off decimals: a float result such as 28.999998 would
        // otherwise read 28%. The cap keeps points beyond the last target at 100%.
        stagePercent.Content = $"{Math.Min((int)MathF.Round(progress * 100, 3), 100)}%";
        stageNumber.Content = $"Stage {number}";
    }

    private void ShowFactor()
    {
        momentumMiniFactor.Content = $"{(int)momentum.Factor}x";
        momentumProgressView.UpdateProgresBar(MOMENTUM_PROGRESS_BAR_VISUAL_THRESHOLDS[StepOf(momentum.Factor)]);
    }

    /// <summary>
    /// Maps a factor to an index of the thresholds. Factor 2 gives step 1 (.34), or step 2 (.64) if
    /// ShowX1Mommentum gives factor 1 a step of its own. The outer minimum is needed for that case,
    /// where factor 4 would give index 4, past the end.
    /// </summary>
    private int StepOf(double factor) =>
        Math.Min(Math.Clamp((int)factor, 1, HighestStep) - (ShowX1Mommentum ? 0 : 1), MOMENTUM_PROGRESS_BAR_VISUAL_THRESHOLDS.Length - 1);

    private void UpdateUnclaimedCounter() => unclaimedCounterText.Content = $"{CompletedStages}";

    /// <summary>The icon swells once for each step of the multiplier.</summary>
    private void Pulse(int factor)
    {
        if (factor < 1)
            return;
        // Many pulses are shortened: factor 4 keeps .18 seconds for each half, while factor 20
        // gets 2 / 20 = .1.
        var seconds = Math.Min(PulsesTogether / factor, LongestPulse);
        questIcon.Node.Sequence(pulses =>
        {
            pulses.Delay(.1);
            for (var i = 0; i < factor; i++)
                pulses.Append(questIcon.Node.ScaleTo(LargestPulse, seconds)).Append(questIcon.Node.ScaleTo(1, seconds));
        });
    }

    /// <summary>
    /// Restarts the countdown from the momentum's end date, so it can be called at any time to
    /// correct the display. A lapsed momentum goes straight to the expired state, and an inactive
    /// panel gets no countdown.
    /// </summary>
    private void RunTimer()
    {
        // Otherwise two countdowns would write the same text.
        momentumTimerRoutine?.Stop();
        if (momentum.HasLapsed)
            MomentumTimerExpired();
        else if (Node.IsActive)
        {
            var left = TimeSpan.FromSeconds(DateUtils.TotalSeconds(momentum.EndDate));
            momentumTimerRoutine = Run(QuestsController.RunTimer(left, momentumTimer, "Resets in: ", MomentumTimerExpired));
        }
    }

    /// <summary>
    /// The time left is worked out again from the end date, whatever the time away was.
    /// </summary>
    private void RunTimerAgain(bool sessionTimedOut, TimeSpan timeAway)
    {
        if (Node.IsActive && questData != null)
            RunTimer();
    }

    private void MomentumTimerExpired()
    {
        momentum.ResetIfLapsed();
        momentumTimer.Content = "Play to gain momentum";
        momentumMiniFactor.Content = "1x";
        momentumProgressView.UpdateProgresBar(0);
        // Cleared before the event is raised, so that its listeners find the momentum already
        // gone.
        Quests.ClearQuestMomentumData();
        Quests.FireEmptyDataReceivedEvent();
    }

    private void FollowPrizes(QuestsList? list)
    {
        // Looks at the first quest alone; a null or empty list leaves the button as it was.
        if (list is { Quests: [var first, ..] })
            UpdateCollectButton(first);
    }

    /// <summary>
    /// Uses a lookup that may find nothing, so it also works during teardown when there is no
    /// controller.
    /// </summary>
    private void StopListening() => Singles.Find<QuestsController>()?.OnQuestsDataReceived -= FollowPrizes;

    private void StopTooltip() => showAndHide?.Stop();
}
