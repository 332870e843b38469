/*
 * Draws a quest's momentum and counts down to its end. SelfFillLinks must come first, as
 * everything else writes to the parts it finds; a part that the layout lacks is skipped. From
 * there Init shows a momentum as it stands and starts the timer, while ResetMomentumIntro and
 * PlayMomentumIntro animate what a match has earned. The timer follows the component: it stops
 * when disabled and, once enabled again, starts anew from the momentum's end date.
 */
using cardGames.quests.models;
using common.utils;
using Engine;

namespace cardGames.quests.views;

/// <summary>The momentum in a quest's popup: its factor, its bar and the time until it lapses. Its parts are found by their names.</summary>
[Element]
public sealed class MomentumView : Component
{
    private const string Depleted = "play to gain";
    private const float SecondsPerBar = 4;
    private const float PunchSize = .05f;
    private const double PunchSeconds = .5;

    private ProgressView? m_progressBar;
    private Text? m_leftMulti;
    private Text? m_rightMulti;
    private Text? m_timer;
    private Node? m_momentumTitle;
    private Node? m_maxMomentumTitle;
    private Node? m_maxMomentumParticles;
    private Routine? m_quest_momentum_timer_routine;
    private string m_momentumResetPrefix = "";
    /// <summary>
    /// Null until Fill has run; RunTimer then does nothing, which matters because OnEnabled can
    /// call it earlier.
    /// </summary>
    private Momentum? m_momentum;

    /// <summary>The momentum after a match; null once the intro has shown it.</summary>
    private Momentum? m_endMomentum;

    public void SelfFillLinks()
    {
        m_timer = Node.Find("MomentumTimer")?.Get<Text>();
        m_leftMulti = Node.Find("MomentumTextLeft")?.Get<Text>();
        m_rightMulti = Node.Find("MomentumTextRight")?.Get<Text>();
        m_progressBar = Node.Find("ProgressGroup")?.GetOrAdd<ProgressView>();
        m_momentumTitle = Node.Find("MomentumTitle");
        m_maxMomentumTitle = Node.Find("MaxMomentumTitle");
        m_maxMomentumParticles = Node.Find("MaxMomentumParticles");
    }

    /// <summary>Fills the block in the next frame, when all of its parts have been laid out.</summary>
    public void Init(Momentum momentum, string timerPrefix) => InvokingUtils.InvokeNextFrame(() => Fill(momentum, timerPrefix), this);

    public void RunTimer()
    {
        // Ends a countdown still running, so that two of them never write to the same text.
        StopTimer();
        if (m_momentum is not { } momentum)
            return;
        // At stage 0 or factor 1 there is no gain that could lapse, so an invitation to play
        // replaces the countdown.
        if (momentum.CurrentMomentumStageNum == 0 || momentum.Factor == 1)
        {
            m_timer?.Content = Depleted;
            m_progressBar?.ResetProgressBar();
        }
        else if (momentum.HasLapsed)
        {
            // The time was already over before a countdown could start, for instance while the
            // component was disabled.
            OnTimerDepleted();
            QuestsController.Instance.FireEmptyDataReceivedEvent();
        }
        else if (m_timer != null)
        {
            // Worked out from the end date at each start, so the time spent disabled is counted
            // too.
            var left = TimeSpan.FromSeconds(DateUtils.TotalSeconds(momentum.EndDate));
            m_quest_momentum_timer_routine = Run(QuestsController.RunTimer(left, m_timer, m_momentumResetPrefix, OnTimerDepleted));
        }
    }

    public void OnTimerDepleted()
    {
        m_timer?.Content = Depleted;
        WriteFactor(1);
        // Only the server knows what follows the first level.
        m_rightMulti?.Content = "";
        ShowMaximum(false);
        m_progressBar?.ResetProgressBar();
    }

    /// <summary>
    /// Sets the start values for PlayMomentumIntro: title and factor at scale and opacity 0, the
    /// bar empty. Without it they would have nothing to spring in from.
    /// </summary>
    public void ResetMomentumIntro()
    {
        Node.Active = true;
        m_momentumTitle?.Scale = new(0);
        m_momentumTitle?.GetOrAdd<Group>().Opacity = 0;
        m_leftMulti?.Node.Scale = new(0);
        m_leftMulti?.Opacity = 0;
        m_progressBar?.ResetProgressBar();
    }

    /// <summary>Lets title and factor spring in while the bar fills.</summary>
    /// <param name="end">The next level, if the match has reached it.</param>
    public void PlayMomentumIntro(Momentum start, Momentum? end, Action? momentumFillDone)
    {
        // Set before the bar starts, because the callback at its end looks here for a further
        // level.
        m_endMomentum = end;
        WriteFactor(start.Factor);
        IncreaseMomentumProgress(0, start.CurrentMomentumQuestPoints, start.TargetMomentumQuestPoints, momentumFillDone);
        m_momentumTitle?.GetOrAdd<Group>().FadeTo(1, .25);
        m_momentumTitle?.ScaleTo(1, .35, Ease.Bounce.Out);
        m_leftMulti?.FadeTo(1, .25, delay: .125);
        m_leftMulti?.Node.ScaleTo(1, .35, Ease.Bounce.Out, delay: .125);
    }

    /// <summary>
    /// Example: the match filled 100 of 100, and the next level stands at 30 of 200. The bar runs
    /// to 100, the factor changes, and a second run goes from 0 to 30 of 200. As 30 is not 200,
    /// animDone follows. A full bar with no further level shows the maximum first.
    /// </summary>
    public void IncreaseMomentumProgress(long startValue, long targetValue, long totalValue, Action? animDone) =>
        m_progressBar?.IncreaseProgress(startValue, targetValue, totalValue, SecondsPerBar, () =>
        {
            if (targetValue == totalValue && m_endMomentum is { } next)
            {
                // Cleared before the second run; otherwise a next level that is full as well would
                // start itself again without end.
                m_endMomentum = null;
                WriteFactor(next.Factor);
                IncreaseMomentumProgress(0, next.CurrentMomentumQuestPoints, next.TargetMomentumQuestPoints, animDone);
                return;
            }
            if (targetValue == totalValue)
                ShowMaximum(true);
            animDone?.Invoke();
        });

    protected override void OnEnabled() => RunTimer();

    protected override void OnDisabled() => StopTimer();

    private void Fill(Momentum momentum, string timerPrefix)
    {
        m_momentum = momentum;
        m_momentumResetPrefix = timerPrefix;
        // Stands in the text until the countdown writes its first value.
        m_timer?.Content = timerPrefix + TimeSpan.FromSeconds(DateUtils.TotalSeconds(momentum.EndDate));
        WriteFactor(momentum.Factor);
        // At factor 1.5 with 2 to follow, the right side reads "X2"; if the next factor isn't
        // higher, it stays blank.
        m_rightMulti?.Content = momentum.NextMomentumStageFactor > momentum.Factor ? $"X{momentum.NextMomentumStageFactor:0.##}" : "";
        if (m_progressBar == null)
            return;
        var progress = new ProgressView.ProgressData(momentum.StartMomentumQuestPoints, momentum.CurrentMomentumQuestPoints, momentum.TargetMomentumQuestPoints);
        m_progressBar.SetProgressBar(progress);
        m_progressBar.ProgressAnimation(progress, () => ShowMaximum(momentum.IsAtTop));
        // Comes last, since for a momentum that is depleted or has lapsed it empties the bar set
        // just above.
        RunTimer();
    }

    private void WriteFactor(double factor) => m_leftMulti?.Content = $"X{factor:0.##}";

    /// <summary>
    /// The normal and the maximum title exclude each other, so both are switched in one place, and
    /// OnTimerDepleted can undo the maximum.
    /// </summary>
    private void ShowMaximum(bool show)
    {
        m_momentumTitle?.Active = !show;
        m_maxMomentumTitle?.Active = show;
        m_maxMomentumParticles?.Active = show;
        if (show)
            m_maxMomentumTitle?.PunchScale(PunchSize, PunchSeconds);
    }

    private void StopTimer() => m_quest_momentum_timer_routine?.Stop();
}
