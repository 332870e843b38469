/*
 * Fills a quest's downloaded layout and animates its stage bars. InstantiateTemplate does the
 * setup: it silences the background music, builds a QuestStepView for each stage that has a place,
 * and starts StageProgressAnimation, which fills the bars from the stage seen last up to the
 * current one. m_model must be set before that, as the setup reads it throughout. Later, new quest
 * data redraws finished stages, and the end of the quest's time closes the popup, unless a prize
 * waits or the info popup is open. Collect buttons are locked and released together through
 * m_interactableButtons.
 */
using System.Collections;
using cardGames.quests;
using cardGames.quests.models;
using cardGames.quests.views;
using common;
using common.ims.views;
using common.utils;
using Engine;

namespace cardGames.views.popups;

/// <summary>
/// The quest's own screen: its stages with their prizes, the momentum and the time left. The content comes from a message's bundle.
/// Each time it opens, the progress runs on from the stage that the player saw last.
/// </summary>
public class QuestPopup : IMSPopup
{
    /// <summary>
    /// Shared by the constructor, which sets it as the opening sound, and Close, which has to stop
    /// the same clip.
    /// </summary>
    private const string Tune = "MessagePopup.Sounds/BGSound";
    private const double SecondsBeforeFilling = 1;
    private const double SecondsUntilMusic = .5;
    private const double SecondsAfterInfo = .1;

    // Amounts for each of the engine's 60 steps a second.
    private const float FullStageStep = .04f;
    /// <summary>
    /// At .02 a step, a stage at 50% takes about 25 steps, as long as a full one at .04: a little
    /// under half a second.
    /// </summary>
    private const float CurrentStageStep = .02f;

    private readonly List<QuestStepView> steps = [];
    /// <summary>
    /// Holds just the buttons that OnCollectButtonPressed switched off itself, so that
    /// EnableCollectButtons doesn't revive one that was off for another reason.
    /// </summary>
    private readonly List<Button> m_interactableButtons = [];
    private Node m_mainContainer = null!;
    /// <summary>
    /// Both widths are fallbacks for a layout whose first stage has no progress bar; otherwise
    /// BuildSteps sets them to one measured value.
    /// </summary>
    private float m_totalProgressWidth = 255;
    private float m_progressWidth = 257;
    /// <summary>
    /// Remembers that the time ran out while the info popup was open, for
    /// CheckIfQuestExpiredAndClose to act on.
    /// </summary>
    private bool m_questExpired;
    private bool m_infoPopupBeingShown;
    private bool hasStoppedMusic;

    public Template momentumTemplate = null!;
    public Template boostMomentumTemplate = null!;

    public Quest? m_model { get; set; }

    /// <summary>It is longer than a quick look at the popup, so it ends with it.</summary>
    public QuestPopup() => openingSound = Tune;

    private Quest Quest => m_model ?? throw new InvalidOperationException($"{this} has no quest.");

    private bool IsBoost => Quest.QuestVersion == QuestVersion.Boost;

    private static QuestsController Quests => QuestsController.Instance;

    public void Button_InfoClicked()
    {
        m_infoPopupBeingShown = true;
        CardGamesPopupManager.Instance.ShowQuestInfoPopup(IsBoost, () =>
        {
            // This popup may be gone before the info popup closes. The flag stays set during the
            // short delay, so a quest that expires in between is still closed by the check.
            if (this.IsAlive())
                Delay(SecondsAfterInfo, CheckIfQuestExpiredAndClose, Clock.Real);
        });
    }

    /// <summary>While one prize is being collected, no other can be.</summary>
    public void OnCollectButtonPressed()
    {
        // OfType drops the nulls of parts without a Button. Buttons that don't react are passed
        // over, so a second call can't store one twice.
        foreach (var button in m_mainContainer.FindDeepChildren("CollectButton").Select(part => part.Get<Button>()).OfType<Button>().Where(button => button.Reacts))
        {
            button.Reacts = false;
            m_interactableButtons.Add(button);
        }
    }

    public void EnableCollectButtons()
    {
        // A stored button may have been destroyed in the meantime.
        m_interactableButtons.Where(button => button.IsAlive()).Each(button => button.Reacts = true);
        m_interactableButtons.Clear();
    }

    public override void Close()
    {
        base.Close();
        Singles.Find<SoundsController>()?.StopSfxClip(Tune);
        // Needed when the player closes the popup before the animation's delayed call has brought
        // the music back.
        ResumeMusic();
    }

    /// <summary>The popup may only be covered, and come back.</summary>
    public override void OnExitAnimDone()
    {
        EnableCollectButtons();
        base.OnExitAnimDone();
    }

    public override void onDisactivePopupAction()
    {
        base.onDisactivePopupAction();
        EnableCollectButtons();
    }

    protected override void InstantiateTemplate()
    {
        base.InstantiateTemplate();
        if (Node.Find("QuestScrollbar")?.Get<ScrollBar>() is { } scrollbar)
            SetupAsAScrollQuest(scrollbar);
        // The player must collect his prize.
        if (Quest.State == QuestState.Complete && !IsBoost)
            m_close_button?.Node.Active = false;
        var animator = m_templateInstance!.GetBelow<Animator>();
        animator?.SetTrigger("Appearance");
        animator?.SetTrigger("BGMusic");
        SoundsController.Instance.PlayBGMusic(stop: true);
        hasStoppedMusic = true;

        m_mainContainer = Node.Find("Main") ?? m_templateInstance;
        MessageClick.OnClick(Node.Find("QuestionMark"), Button_InfoClicked);
        ShowMomentum();
        m_mainContainer.Active = true;
        if (Node.Find("QuestName")?.Get<Text>() is { } title)
            title.Content = Quest.QuestName;
        if (Node.Find("ActiveTimerText")?.Get<Text>() is { } timer)
            Run(QuestsController.RunTimer(TimeSpan.FromSeconds(DateUtils.TotalSeconds(Quest.EndDate)), timer, prefix: "", QuestTimerExpired));
        // Reaches the surplus places too, which get no QuestStepView to hide their marker.
        m_mainContainer.FindDeepChildren("CurrentStage").ForEach(marker => marker.Active = false);
        BuildSteps();
        Run(StageProgressAnimation(Quests.LastStageSeenQuestPopup, startFromProgress: 0));
        Quests.OnQuestsDataReceived += UpdateRewardedVisuals;
        // Without this the controller's event would go on calling a popup that has ended.
        AtEnd(() => Singles.Find<QuestsController>()?.OnQuestsDataReceived -= UpdateRewardedVisuals);
    }

    protected override void OnDestroyed()
    {
        ResumeMusic();
        base.OnDestroyed();
    }

    private void ShowMomentum()
    {
        if (Node.Find("MomentumPlaceholder") is not { } placeholder)
            return;
        // Hides the placeholder's first child, so that it doesn't show together with the opened
        // template.
        placeholder.Children.FirstOrDefault()?.Active = false;
        var momentum = (IsBoost ? boostMomentumTemplate : momentumTemplate).Open(placeholder).GetOrAdd<MomentumView>();
        // The links come first, because Init's fill in the next frame writes to the parts found
        // here.
        momentum.SelfFillLinks();
        momentum.Init(Quest.CurrentMomentumData, IsBoost ? "" : "Reset in ");
    }

    /// <summary>A layout may have more places than the quest has stages; those stay as they are.</summary>
    private void BuildSteps()
    {
        // The version is the name of the first child under "Version", whereas the coin format is
        // the name of whichever child of "Format" is active.
        var version = Node.Find("Version")?.Children is [var first, ..] ? first.Name : "1";
        var format = Node.Find("Format")?.Children.FirstOrDefault(choice => choice.Active)?.Name ?? "BalanceWithCoinSprite";
        foreach (var (place, stage) in (Node.Find("QuestStagesHolder")?.Children ?? []).Zip(Quest.Stages))
        {
            var step = place.GetOrAdd<QuestStepView>();
            step.Init(stage, version, format, OnCollectButtonPressed);
            steps.Add(step);
        }
        // The marker stays on the bar, also at its ends.
        if (steps.FirstOrDefault() is { ProgressBar: { } bar } firstStep)
            m_totalProgressWidth = m_progressWidth = bar.Width - (firstStep.ProgressIndication?.Width ?? 0);
    }

    private void SetupAsAScrollQuest(ScrollBar scrollbar)
    {
        if (scrollbar.Node.Get<QuestStepPositionOnScroll>() is not { } places)
            return;
        // A stage index outside the list gives 0, the start of the scroll bar.
        var current = places.QuestSteps.ElementAtOrDefault(Quest.CurrStageIndex)?.stepPostion ?? 0;
        MessageClick.OnClick(places.LeftArrow, () => scrollbar.Position -= QuestStepPositionOnScroll.ArrowStep);
        MessageClick.OnClick(places.RightArrow, () => scrollbar.Position += QuestStepPositionOnScroll.ArrowStep);
        scrollbar.Position = places.shouldStartAtTheEnd ? 1 : current;
        if (places.shouldStartAtTheEnd)
            Delay(2, () => this.Animate(1, current, 1.5, value => scrollbar.Position = value), Clock.Real);
    }

    /// <summary>
    /// Example: stage index 1 was seen last and the current one is 3, at 50%. Step 0 is shown
    /// complete at once, steps 1 and 2 fill from 0 to 1 one after the other, and step 3 fills to
    /// .5.
    /// </summary>
    private IEnumerator StageProgressAnimation(int startFromStageIndex, float startFromProgress)
    {
        if (steps.Count == 0)
            yield break;
        // Both ends are limited to the steps built, since a layout can have fewer places than the
        // quest has stages.
        var index = Math.Clamp(startFromStageIndex, 0, steps.Count - 1);
        var last = Math.Min(Quest.CurrStageIndex, steps.Count - 1);
        steps.Take(index).Each(step => step.CompletedStage());
        if (index > 0)
            steps[index].ProgressView.UpdateProgresBar(startFromProgress);
        PlaceMarker(steps[index], startFromProgress, m_totalProgressWidth, (int)(startFromProgress * 100));
        yield return Wait.Seconds(SecondsBeforeFilling, Clock.Real);

        Delay(SecondsUntilMusic, ResumeMusic, Clock.Real);
        var sounds = Node.Find("Sounds");
        var fillSound = sounds?.Find("FillFX");
        fillSound?.Active = true;
        LoggerController.Write($"Num Full Stages: {Quest.CurrStageIndex - 1}");
        // Each further stage starts from 0. If the stage seen last already lies beyond the current
        // one, nothing fills.
        for (var progress = startFromProgress; index <= last; index++, progress = 0)
        {
            var step = steps[index];
            var isFull = index < last;
            var target = isFull ? 1 : Quest.CurrentStageData.StageProgressPercent / 100f;
            step.ProgressView.ShowCurrentStage(true);
            step.ProgressIndication?.Active = true;
            while (progress < target)
            {
                // Progress can overshoot: with a target of .45 it goes from .44 to .46. Marker and
                // bar therefore take the smaller of progress and target.
                progress = Math.Min(1, progress + (isFull ? FullStageStep : CurrentStageStep));
                PlaceMarker(step, Math.Min(progress, target), m_progressWidth, (int)(Math.Min(progress, target) * 100));
                step.ProgressView.UpdateProgresBar(Math.Min(progress, target));
                yield return null;
            }
            // The loop cuts percentages off; the final one is rounded, as a float product just
            // below a whole number would show one percent too few.
            PlaceMarker(step, target, m_progressWidth, (int)Math.Round(target * 100));
            if (target >= 1)
            {
                step.CompletedStage();
                step.ProgressIndication?.Active = false;
                if (index < Quest.NumStages - 1)
                    sounds?.Find("VMarkFX")?.Get<SoundSource>()?.Play();
            }
            step.ProgressView.StopFillingSFX();
            LoggerController.Write($"Num Full Stages left: {last - index - 2}");
        }
        fillSound?.Active = false;
        // Stored only after the last bar has filled, so that the next opening starts from this
        // stage.
        Quests.SetLastSeenQuestPopup(Quest.CurrStageIndex);
    }

    /// <summary>The marker of a stage's percentage travels along its bar.</summary>
    private void PlaceMarker(QuestStepView step, float progress, float width, int percent)
    {
        if (step.ProgressIndication is not { } marker)
            return;
        // Counted from the bar's middle: with a width of 260, progress .25 gives 65 - 130 = -65.
        // Right-to-left layouts mirror this to +65.
        var fromMiddle = width * progress - m_progressWidth / 2;
        marker.X = (step.ProgressBar?.X ?? 0) + (Host.RightToLeft ? -fromMiddle : fromMiddle);
        step.ProgressIndicationText?.Content = $"{percent}%";
    }

    private void QuestTimerExpired()
    {
        // A quest that is no longer active, or a prize still to collect, keeps the popup open past
        // the end of the time.
        if (Quest.State != QuestState.Active || Quest.StagesToCollect > 0)
            return;
        m_questExpired = true;
        if (!m_infoPopupBeingShown)
            Leave();
    }

    private void CheckIfQuestExpiredAndClose()
    {
        m_infoPopupBeingShown = false;
        if (m_questExpired)
            Leave();
    }

    /// <summary>Redraws the stages whose prizes wait or have been collected; the others may still be filling.</summary>
    private void UpdateRewardedVisuals(QuestsList? list)
    {
        // Takes the controller's active quest, not the list passed in, and matches by stage number
        // rather than by position.
        if (Quests.GetActiveQuest() is { } quest)
            steps.Where(step => quest.CompletedStages.Exists(done => done.StageNumber == step.QuestStage.CurrentStageNum)).Each(step => step.CompletedStage());
    }

    private void ResumeMusic()
    {
        // Close, OnDestroyed and the animation's delay all lead here; the flag lets only the first
        // of them restart the music.
        if (!hasStoppedMusic)
            return;
        hasStoppedMusic = false;
        Singles.Find<SoundsController>()?.PlayBGMusic(stop: false);
    }
}
