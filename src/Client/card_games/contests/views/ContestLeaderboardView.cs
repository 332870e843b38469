using cardGames.models.contests;
using common.utils;
using Engine;

namespace cardGames.views;

/// <summary>
/// A contest's leaderboard with its timer and paytable. Only the rows in sight exist, and they are filled anew as the list scrolls.
/// A copy of the player's own row sticks to the edge behind which that row lies.
/// </summary>
[Element]
public sealed class ContestLeaderboardView : Component
{
    private const float RowStep = 105;

    /// <summary>The rows above the place of the sticky row.</summary>
    private const int RowsInSight = 6;

    private readonly Dictionary<int, ContestRowLeaderboardView> shownRows = [];
    private readonly Stack<ContestRowLeaderboardView> spareRows = [];
    private List<ContestPlayer> players = [];
    private Contest? contest;
    private Subscription? arrivals;
    private int ownIndex = -1;

    public ScrollView m_scroll_rect = null!;
    public Template m_row_template = null!;

    /// <summary>The player's row in the list.</summary>
    public ContestRowLeaderboardView m_own_row = null!;

    /// <summary>The sticky copy of the player's row.</summary>
    public ContestRowLeaderboardView me_row = null!;
    public PaytableView m_paytable_view = null!;
    public ContestTimerView m_contestTimerView = null!;
    public Text m_bet_range_ends_in = null!;
    public Node m_waiting_indication = null!;
    public Node m_titles = null!;
    public Node m_title_no_leaderboard = null!;

    private Node Content => m_scroll_rect.Content;

    /// <summary>Shows the contest's players, or waits for them.</summary>
    /// <param name="tables">The heading, which names the tables that count.</param>
    public void Show(Contest shown, string tables)
    {
        Forget();
        contest = shown;
        m_bet_range_ends_in.Content = tables;
        m_paytable_view.SetData(shown);
        m_contestTimerView.SetData(shown);
        shown.OnContestPlayersUpdated += ShowLeaderboardRows;
        shown.OnPaytableChanged += ShowLeaderboardRows;
        arrivals = new(this, () =>
        {
            shown.OnContestPlayersUpdated -= ShowLeaderboardRows;
            shown.OnPaytableChanged -= ShowLeaderboardRows;
        });
        ShowLeaderboardRows();
        m_scroll_rect.Position = default;
    }

    /// <summary>Stops following the contest, so that a late leaderboard changes nothing.</summary>
    public void Forget()
    {
        arrivals?.Dispose();
        m_contestTimerView.StopTimerCoroutime();
    }

    public void ShowLeaderboardRows()
    {
        var isWaiting = contest?.Contest_players == null;
        players = contest?.Contest_players ?? [];
        m_waiting_indication.Active = isWaiting;
        m_title_no_leaderboard.Active = !isWaiting && players.Count == 0;
        m_titles.Active = !m_title_no_leaderboard.Active;
        shownRows.Keys.ToList().ForEach(Release);
        ownIndex = players.FindIndex(player => player.IsMe);
        m_own_row.Node.Active = ownIndex >= 0;
        if (ownIndex >= 0)
        {
            Fill(m_own_row, ownIndex);
            me_row.SetData(contest!, players[ownIndex]);
        }
        Content.Height = players.Count * RowStep;
        onScroll();
    }

    protected override void OnCreated() => m_scroll_rect.Scrolled += _ => onScroll();

    private void onScroll()
    {
        var scrolled = m_scroll_rect.Position.Y * Math.Max(0, Content.Height - m_scroll_rect.Node.Height);
        var first = Math.Max(0, (int)(scrolled / RowStep));
        var last = Math.Min(players.Count - 1, first + RowsInSight + 1);
        shownRows.Keys.Where(index => index < first || index > last).ToList().ForEach(Release);
        for (var index = first; index <= last; index++)
        {
            if (index == ownIndex || shownRows.ContainsKey(index))
                continue;
            shownRows[index] = spareRows.TryPop(out var spare) ? spare : m_row_template.Open<ContestRowLeaderboardView>(Content);
            Fill(shownRows[index], index);
        }
        PlaceStickyRow(ownIndex * RowStep - scrolled);
    }

    /// <param name="ownTop">How far the player's row lies below the list's upper edge.</param>
    private void PlaceStickyRow(float ownTop)
    {
        const float Bottom = RowsInSight * RowStep;
        me_row.Node.Active = ownIndex >= 0 && players.Count > RowsInSight && ownTop is < 0 or >= Bottom;
        me_row.Node.Y = Math.Clamp(ownTop, 0, Bottom);
    }

    private void Fill(ContestRowLeaderboardView row, int index)
    {
        row.Node.Active = true;
        row.Node.Y = index * RowStep;
        row.SetData(contest!, players[index]);
    }

    private void Release(int index)
    {
        shownRows.Remove(index, out var row);
        row!.Node.Active = false;
        spareRows.Push(row);
    }
}
