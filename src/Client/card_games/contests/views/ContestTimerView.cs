using System.Collections;
using cardGames.models.contests;
using common.utils;
using Engine;
using SkiaSharp;

namespace cardGames.views;

/// <summary>The time until a contest starts or ends.</summary>
[Element]
public sealed class ContestTimerView : Component
{
    private Contest? m_contest;
    private Routine? countdown;

    public Text m_timer_text = null!;
    public Text? m_length_text;

    /// <summary>Takes the timer's place between a contest's end and its results.</summary>
    public Node m_calculating_mask = null!;

    /// <summary>A routine that shows the time left, and then reports the end.</summary>
    public static IEnumerator CountDown(Contest contest, Action<string> show, Action ended)
    {
        while (DateUtils.TotalSeconds(contest.Time_to_switch_status) is > 0 and var left)
        {
            show(DateUtils.ConvertSecondsToDate((int)left));
            // A wait for a whole second is always a little long, and would leave one out now and then.
            yield return Wait.Until(() => DateUtils.TotalSeconds(contest.Time_to_switch_status) != left);
        }
        ended();
    }

    public void SetData(Contest contest)
    {
        m_contest = contest;
        var isCompleted = contest.Status == Contest.ContestStatus.Completed;
        m_length_text?.Content = "DURATION: " + DateUtils.FormatDuration(contest.Duration_sec);
        m_timer_text.Color = isCompleted ? ContestLooks.Grey : SKColors.White;
        StopTimerCoroutime();
        ShowNoTime(isCalculating: false);
        if (!isCompleted)
            countdown = Run(CountDown(contest, left => m_timer_text.Content = left, () => ShowNoTime(contest.Status == Contest.ContestStatus.Ongoing)));
    }

    public void StopTimerCoroutime() => countdown?.Stop();

    // Routines end when their node is hidden.
    protected override void OnEnabled()
    {
        if (m_contest != null)
            SetData(m_contest);
    }

    private void ShowNoTime(bool isCalculating)
    {
        m_timer_text.Content = ContestLooks.NoValue;
        m_timer_text.Node.Active = !isCalculating;
        m_calculating_mask.Active = isCalculating;
    }
}
