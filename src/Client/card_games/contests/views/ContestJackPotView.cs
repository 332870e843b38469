using cardGames.models.contests;
using common.utils;
using Engine;

namespace cardGames.views;

/// <summary>Writes a contest's prize pool into the text of its node. The pool of a running contest counts up.</summary>
[Element]
public sealed class ContestJackPotView : Component
{
    private Contest? m_contest;
    private Subscription? figures;
    private Routine? counter;

    public void SetData(Contest contest)
    {
        m_contest = contest;
        figures?.Dispose();
        contest.OnContestDynamicDataUpdated += JackpotDataUpdate;
        figures = new(this, () => contest.OnContestDynamicDataUpdated -= JackpotDataUpdate);
        Show(contest.Pool_prize);
        JackpotDataUpdate();
    }

    public void JackpotDataUpdate()
    {
        counter?.Stop();
        if (m_contest?.Status == Contest.ContestStatus.Ongoing)
            counter = Run(m_contest.Contest_jackpot.CountUp(Show));
    }

    // Routines end when their node is hidden.
    protected override void OnEnabled() => JackpotDataUpdate();

    private void Show(int pool) => Node.Get<Text>()!.Content = $"{ContestLooks.Coin} {FormatUtils.FormatJackpot(pool)}";
}
