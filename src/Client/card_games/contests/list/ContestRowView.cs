/*
 * Draws one contest as a row of small cells. SetData fills the fixed cells once and subscribes to
 * the contest, whose updates then redraw only the number of players, the rank and the choice of
 * ranking button through ShowFigures. The cells keep no contest here; the row hands it to them
 * each time.
 */
using cardGames.models.contests;
using common;
using common.utils;
using Engine;
using SkiaSharp;
using static cardGames.models.contests.Contest;

namespace cardGames.views;

/// <summary>A contest in the list.</summary>
[Element]
public sealed class ContestRowView : Component
{
    private Contest? m_contest;
    private Subscription? figures;

    public ContestTableView m_contest_table = null!;
    public ContestJackPotView m_contest_jackpot = null!;
    public ContestPlayersView m_contest_players = null!;
    public ContestPlayerRankView m_contest_player_rank = null!;
    public ContestTimerView m_contest_timer = null!;
    public Toggle? m_remind_me;

    /// <summary>Takes the place of the quiet button in a running contest that the player has entered.</summary>
    public Node? m_own_ranking;
    public Node? m_ranking;

    public void SetData(Contest contest)
    {
        m_contest = contest;
        m_contest_table.SetData(contest);
        m_contest_jackpot.SetData(contest);
        m_contest_timer.SetData(contest);
        m_remind_me?.On = contest.Remind_me;
        // The old handler goes before the new one is added. Otherwise each RefreshData would add
        // another, and a row given a new contest would still react to the former.
        figures?.Dispose();
        contest.OnContestDynamicDataUpdated += ShowFigures;
        figures = new(this, () => contest.OnContestDynamicDataUpdated -= ShowFigures);
        // Subscribing alone draws nothing, so the present figures are shown at once.
        ShowFigures();
    }

    /// <summary>
    /// Needs an earlier SetData, as there is no contest to show before it.
    /// </summary>
    public void RefreshData() => SetData(m_contest!);

    public void BT_RankingClicked() => ContestsController.Instance.ShowContestLeaderboardPopup(m_contest);

    /// <summary>There are no reminders for contests: the toggle only moves.</summary>
    public void BT_RemindMe() { }

    private void ShowFigures()
    {
        var contest = m_contest!;
        m_contest_players.SetData(contest);
        m_contest_player_rank.SetData(contest);
        // Rank 0 means no place yet: a running contest with rank 0 shows the quiet button, one
        // with rank 7 the player's own. Exactly one of the two is active.
        var isPlaying = contest is { Status: ContestStatus.Ongoing, Rank: > 0 };
        m_own_ranking?.Active = isPlaying;
        m_ranking?.Active = !isPlaying;
    }
}

/// <summary>The buy-ins of the tables that count.</summary>
[Element]
public class ContestTableView : Component
{
    public Text m_range = null!;
    public InfoBubbleContainer m_infoBubbleContainer = null!;

    public virtual void SetData(Contest contest) => m_range.Content = ContestLooks.BuyIns(contest, " - ");

    public void HideAvailable() => m_infoBubbleContainer.Hide();
}

[Element]
public sealed class ContestPlayersView : Component
{
    /// <summary>
    /// An upcoming contest shows a blank, whatever its count.
    /// </summary>
    public void SetData(Contest contest) => Node.Get<Text>()!.Content = contest.Status == ContestStatus.Future ? "" : $"{contest.Total_players}";
}

[Element]
public sealed class ContestPlayerRankView : Component
{
    public void SetData(Contest contest)
    {
        var text = Node.Get<Text>()!;
        var rank = contest.Rank == 0 ? ContestLooks.NoValue : $"{contest.Rank}";
        // The blank of an upcoming contest wins over the sign for a missing rank.
        text.Content = contest.Status == ContestStatus.Future ? "" : rank;
        text.Color = contest.Status == ContestStatus.Completed || contest.Rank == 0 ? ContestLooks.Grey : SKColors.White;
    }
}
