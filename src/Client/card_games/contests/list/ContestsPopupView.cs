/*
 * Switches one popup between the contest list, a leaderboard and the rules. Every change of page
 * goes through SetPageToShow, which toggles the nodes and then fills the list or the leaderboard.
 * A row's click reaches it by way of ContestsController, which finds the popup through Instance.
 * When the lists change, the popup returns to the contest page and builds its groups anew.
 */
using cardGames.models;
using cardGames.models.contests;
using common;
using Engine;
using static cardGames.models.contests.Contest;

namespace cardGames.views.popups;

/// <summary>The contests in the lobby: their list, the leaderboard of one of them, and the rules.</summary>
public sealed class ContestsPopupView : PopupBase
{
    public enum ShowPage { Contests = 0, Leaderboard = 1, Info = 2 }

    /// <summary>
    /// Also the order on screen. Upcoming must stay last, because its group judges by its position
    /// whether the whole list is empty.
    /// </summary>
    private static readonly ContestStatus[] groups = [ContestStatus.Completed, ContestStatus.Ongoing, ContestStatus.Future];

    public Node m_contets = null!;
    public ContestLeaderboardView m_leaderboard = null!;
    public Node m_info = null!;
    public Node m_info_button = null!;
    public Text m_title = null!;
    public ScrollView m_list = null!;
    public Template m_group_template = null!;

    public static ContestsPopupView? Instance => Singles.Find<ContestsPopupView>();

    public ShowPage Page { get; private set; }

    /// <summary>The contest of the leaderboard page.</summary>
    public Contest? Contest { get; private set; }

    /// <summary>Opened from another popup, this comes after the caller has asked for its page.</summary>
    public override void Show(PopupManager manager)
    {
        base.Show(manager);
        // Passes the current Page on, so a page chosen before Show survives; without a choice it
        // is Contests, the enum's zero value.
        SetPageToShow(Page, contest: null);
    }

    public void SetPageToShow(ShowPage page, Contest? contest)
    {
        Page = page;
        // Null keeps the contest shown before, so going to the rules or back to the list doesn't
        // lose it.
        Contest = contest ?? Contest;
        // Runs on every switch, so the leaderboard lets go of its former contest before it is
        // hidden or given another.
        m_leaderboard.Forget();
        m_contets.Active = page == ShowPage.Contests;
        m_leaderboard.Node.Active = page == ShowPage.Leaderboard;
        m_info.Active = page == ShowPage.Info;
        m_info_button.Active = page != ShowPage.Info;
        // The enum's name is the visible title, so renaming a member changes what the player
        // reads.
        m_title.Content = page == ShowPage.Info ? "Contest rules" : $"{page}";
        // A leaderboard page without any contest is shown but not filled.
        if (page == ShowPage.Contests)
            LoadAllContestsToPopup();
        else if (page == ShowPage.Leaderboard && Contest != null)
            m_leaderboard.Show(Contest, (ContestLooks.HasOneBuyIn(Contest) ? "TABLE: " : "TABLES: ") + ContestLooks.BuyIns(Contest, "-"));
    }

    public void OnBackButtonClickedToContestsPage() => SetPageToShow(ShowPage.Contests, contest: null);

    public void Button_InfoClicked() => SetPageToShow(ShowPage.Info, contest: null);

    public override void CloseButtonClicked()
    {
        m_leaderboard.Forget();
        Leave();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        Singles.Newest(this);
        // A new list holds new records, so no page may stay with an old one.
        var lists = ModelManager.Instance.ContestsLists;
        lists.OnContestDataChanged += OnBackButtonClickedToContestsPage;
        // The lists belong to the model and can outlive the popup; without this they would go on
        // calling a closed one.
        AtEnd(() => lists.OnContestDataChanged -= OnBackButtonClickedToContestsPage);
        // Scrolling closes the info bubbles of all rows.
        m_list.Scrolled += _ => m_list.Content.AllBelow<ContestTableView>().Each(cell => cell.HideAvailable());
    }

    private void LoadAllContestsToPopup()
    {
        ContestLooks.RemoveRows(m_list.Content);
        // Each group is filled before the next is opened, which keeps its rows directly under its
        // heading.
        foreach (var status in groups)
            m_group_template.Open<ContestsGroupView>(m_list.Content).SetData(status);
        // The rebuilt list starts at its top.
        m_list.Position = default;
    }
}
