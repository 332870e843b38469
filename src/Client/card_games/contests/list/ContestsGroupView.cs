/*
 * Builds one section of the contest list: a heading, followed by its rows as siblings under the
 * same parent. SetData fetches the contests of a status, opens a row for each and sets the first
 * fold state; the arrow button later toggles it through Expand. Because the rows are not children
 * of the heading, Expand has to show and hide them one by one.
 */
using Engine;
using SkiaSharp;
using static cardGames.models.contests.Contest;

namespace cardGames.views;

/// <summary>The heading of the completed, live or upcoming contests. It puts their rows after itself, and folds them away.</summary>
[Element]
public sealed class ContestsGroupView : Component
{
    private Node? m_title_no_contests;
    private bool m_is_expanded = true;

    public Text m_group_name = null!;

    /// <summary>Holds the titles of the four columns.</summary>
    public Node m_titles = null!;
    public Text m_title_players = null!;
    public Text m_title_rank = null!;
    public Text m_title_time = null!;
    public Node m_arrow_down = null!;
    public Node m_arrow_right = null!;
    public Node m_folded_face = null!;
    public Template m_completed_template = null!;
    public Template m_ongoing_template = null!;
    public Template m_future_template = null!;
    public Template m_no_contests_template = null!;

    /// <summary>Takes the place of the other one if there are no contests at all.</summary>
    public Template emptyListTemplate = null!;

    public List<ContestRowView> Contest_rows { get; } = [];

    public void SetData(ContestStatus status)
    {
        var contests = ContestsController.Instance.GetContestListByStatus(status);
        var isFuture = status == ContestStatus.Future;
        // An empty completed or live section removes its heading at once. The upcoming one stays,
        // to carry the note that there are no contests.
        if (contests.Count == 0 && !isFuture)
        {
            Node.DestroyNow();
            return;
        }
        var (name, template) = status switch
        {
            ContestStatus.Completed => ("COMPLETED CONTESTS", m_completed_template),
            ContestStatus.Future => ("UPCOMING CONTESTS", m_future_template),
            _ => ("LIVE CONTESTS", m_ongoing_template),
        };
        // Index 0 means that no section stands before this one. That holds only if the upcoming
        // group is filled last, after the empty ones have destroyed themselves.
        if (contests.Count == 0)
            m_title_no_contests = (Node.Index == 0 ? emptyListTemplate : m_no_contests_template).Open(Node.Parent!);
        foreach (var contest in contests)
        {
            // Opened under the parent, so rows land below their heading only while no later
            // section has been added.
            Contest_rows.Add(template.Open<ContestRowView>(Node.Parent!));
            Contest_rows[^1].SetData(contest);
        }
        m_group_name.Content = name;
        m_title_time.Content = isFuture ? "STARTS IN" : "TIME";
        m_title_players.Node.Active = m_title_rank.Node.Active = !isFuture;
        // Comes last, since it switches the rows and the note made above. Completed contests start
        // folded.
        Expand(status != ContestStatus.Completed);
    }

    public void btn_ExpandOrShrink()
    {
        Expand(!m_is_expanded);
        // Opening draws the rows anew from their contests; folding needs no refresh.
        if (m_is_expanded)
            Contest_rows.ForEach(row => row.RefreshData());
    }

    private void Expand(bool isExpanded)
    {
        m_is_expanded = isExpanded;
        // Column titles would head nothing when the note stands in for rows.
        m_titles.Active = isExpanded && m_title_no_contests == null;
        m_title_no_contests?.Active = isExpanded;
        m_group_name.Color = isExpanded ? SKColors.White : ContestLooks.Grey;
        m_arrow_down.Active = isExpanded;
        m_arrow_right.Active = m_folded_face.Active = !isExpanded;
        Contest_rows.ForEach(row => row.Node.Active = isExpanded);
    }
}
