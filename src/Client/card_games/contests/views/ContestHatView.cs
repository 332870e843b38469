using System.Collections;
using cardGames.models.contests;
using common.utils;
using Engine;

namespace cardGames.views;

/// <summary>The sign above a table on offer that names its contest. The player's rank and the time left take turns on it.</summary>
[Element]
public class ContestHatView : Component
{
    private const double ALTERNTATE_INTERVAL = 5;
    private const double ALTERNTATE_SWITCH = .5;

    private Contest? m_contest;
    private Subscription? figures;
    private Routine? alternation;

    public ContestJackPotView contestJackPotView = null!;
    public ContestRankView contestRankView = null!;
    public ContestTimerView contestTimerView = null!;
    public Text m_title_text = null!;

    private Group RankGroup => contestRankView.Node.GetOrAdd<Group>();

    private Group TimerGroup => contestTimerView.Node.GetOrAdd<Group>();

    public void InitAndLink(Contest contest)
    {
        m_contest = contest;
        m_title_text.Content = $"Contest #{contest.Id}";
        contestJackPotView.SetData(contest);
        contestTimerView.SetData(contest);
        figures?.Dispose();
        contest.OnContestDynamicDataUpdated += ContestDynamicDataUpdated;
        figures = new(this, () => contest.OnContestDynamicDataUpdated -= ContestDynamicDataUpdated);
        contestRankView.Node.Active = contest.Rank != 0;
        if (contest.Rank != 0)
            contestRankView.SetData(contest.Rank);
        Node.GetOrAdd<Group>().Opacity = 0;
        Appear();
    }

    public void PlayAnim(bool comesIn) => Node.Get<Animator>()!.SetTrigger(comesIn ? "AnimIn" : "AnimOut");

    public void ContestDynamicDataUpdated() => contestRankView.SetData(m_contest!.Rank);

    protected override void OnEnabled()
    {
        if (m_contest != null)
            Appear();
    }

    private void Appear()
    {
        alternation?.Stop();
        Node.CancelTweens();
        ShowTimer(1);
        if (contestRankView.Node.Active)
            alternation = Run(AlternatePrize_Timer());
        PlayAnim(true);
    }

    private IEnumerator AlternatePrize_Timer()
    {
        ShowTimer(0);
        for (var timerOpacity = 1f; ; timerOpacity = 1 - timerOpacity)
        {
            yield return Wait.Seconds(ALTERNTATE_INTERVAL);
            yield return this.Animate(1 - timerOpacity, timerOpacity, ALTERNTATE_SWITCH, ShowTimer, Ease.Linear);
        }
    }

    private void ShowTimer(float opacity)
    {
        TimerGroup.Opacity = opacity;
        RankGroup.Opacity = 1 - opacity;
    }
}

/// <summary>Writes a rank into the text of its node, with an arrow if it has moved since the last one.</summary>
[Element]
public sealed class ContestRankView : Component
{
    private int m_prev_rank;

    public void SetData(int rank)
    {
        var arrow = "";
        if (rank < m_prev_rank)
            arrow = ContestLooks.UpArrow;
        else if (rank > m_prev_rank && rank != 1)
            arrow = ContestLooks.DownArrow;
        Node.Get<Text>()!.Content = $"RANK: {rank}{arrow}";
        m_prev_rank = rank;
    }
}
