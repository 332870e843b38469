/*
 * Runs the contest's panel at the table. SetData binds a contest and fills the pages, and must
 * come first, since without a contest the panel doesn't open. SetOpenPanel then slides the panel
 * and its open button in opposite directions and picks a page, while ShowPage switches the page
 * nodes. After a game StartEndGameAnimation opens the panel, picks a clip through
 * ContestPlacement, and starts clip and points tooltip together; the tooltip's end is reported to
 * the ContestPanelController above. Slides, glimpse and placement are kept in fields so that a new
 * action can stop the old one.
 */
using System.Collections;
using cardGames.models;
using cardGames.models.contests;
using cardGames.views;
using common;
using common.utils;
using Engine;
using rummy.controllers;
using rummy.models;

namespace rummy.views;

/// <summary>The contest's panel at the table: it slides in from the left edge, shows one of its pages, and plays the placement after a game.</summary>
[Element]
public sealed partial class ContestPanelView : Component
{
    public enum Pages { Intro, Info, Paytable, Rank, Top3, Entering }

    private const double SlideSeconds = .3;
    private const double SecondsOpen = 4;

    /// <summary>
    /// The motions of the latest slide, one for the panel and one for the open button.
    /// </summary>
    private readonly List<Motion> slides = [];
    private Contest? m_contest;
    /// <summary>
    /// Never null, so the ranks can be read before a contest is bound.
    /// </summary>
    private ActiveContest m_activeContest = new();
    private Routine? glimpse;
    private Routine? placement;
    private bool m_duringGame;
    private bool m_entered;
    /// <summary>
    /// Set by a binding during a game and cleared by the first finished slide-in, so the hint comes
    /// up by itself once per binding.
    /// </summary>
    private bool isTooltipDue;
    private float m_timeSacleFactor = 1;

    public ContestPanelIntroPageView m_intro_page = null!;
    public ContestPanelInfoPageView m_info_page = null!;
    public ContestPanelPaytableView m_paytable_page = null!;
    public ContestPanelTop3PageView m_top3_page = null!;
    public ContestPanelRankView m_rank_page = null!;
    public ContestJackPotView m_pool_prize = null!;
    public ContestTimerView m_contestTimerView = null!;
    public ContestPanelTooltipPointsView m_contest_panel_tooltip_points_view = null!;
    public ContestPanelOpenButtonView m_open_button = null!;
    public Node m_in_screen_place_holder = null!;
    public Node m_in_screen_for_button_place_holder = null!;
    public Node m_hide_place_holder = null!;

    /// <summary>Showing the rank page after a game plays the points tooltip again.</summary>
    public bool m_keepRankBubbleOn;

    public Animator Anim => Node.Get<Animator>()!;

    public Contest? Contest => m_contest;

    public bool IsOpen { get; private set; }

    public Pages Page { get; private set; }

    public bool Started_with_2_players { get; set; }

    /// <summary>
    /// Looked up in the nodes above at each use, so the panel must sit below a
    /// ContestPanelController.
    /// </summary>
    private ContestPanelController Controller => Node.GetAbove<ContestPanelController>()!;

    private int RankRows => m_contest?.Contest_players_mini_leaderboard_rank.Count ?? 0;

    /// <summary>
    /// 0 while the player has no entry. With rows present, HomePage then falls through to Top3.
    /// </summary>
    private int OwnRank => m_activeContest.Current_playar_in_contest?.Rank ?? 0;

    /// <summary>The page that the panel opens on during a game, and to which its back buttons lead.</summary>
    private Pages HomePage => (RankRows, OwnRank) switch
    {
        (0, _) => Pages.Intro,
        (_, > 3) => Pages.Rank,
        _ => Pages.Top3,
    };

    /// <param name="tableVariant">Null keeps that of the last binding.</param>
    public void SetData(Contest? contest, bool duringGame, float timeScaleFactor, SubVariant? tableVariant)
    {
        // Null unbinds the contest but leaves the pages and m_activeContest as they were; the
        // guards on m_contest keep the panel from opening with them.
        m_timeSacleFactor = timeScaleFactor;
        m_contest = contest;
        if (contest == null)
            return;
        m_activeContest = ModelManager.Instance.ContestsLists.GetActiveContest(contest.Id);
        m_duringGame = isTooltipDue = duringGame;
        m_contestTimerView.SetData(contest);
        m_pool_prize.SetData(contest);
        m_info_page.SetData(contest, tableVariant);
        // Must follow the info page's SetData, because LoseFactor is read from that page.
        m_intro_page.SetData(isEnteredByLoss: m_info_page.LoseFactor != 0);
        m_paytable_page.SetData(contest);
        m_top3_page.SetData(contest, m_activeContest);
        m_rank_page.SetData(contest, duringGame, timeScaleFactor);
        m_open_button.SetData(contest);
    }

    public void SetOpenPanel(bool visible)
    {
        if (m_contest == null)
            return;
        // Any explicit opening or closing ends the timed one, which would otherwise close the
        // panel later. When the glimpse itself closes the panel, this is its last step, so nothing
        // of it is lost.
        glimpse?.Stop();
        StopSlides();
        m_rank_page.ResetAnimations();
        IsOpen = visible;
        if (!visible)
        {
            slides.Add(this.MoveXTo(m_hide_place_holder.X, SlideSeconds, Ease.Quad.In));
            slides.Add(m_open_button.MoveXTo(m_in_screen_for_button_place_holder.X, SlideSeconds, Ease.Quad.Out));
            return;
        }
        slides.Add(this.MoveXTo(m_in_screen_place_holder.X, SlideSeconds, Ease.Quad.Out).Then(OnPanelEnterAnimComplete));
        slides.Add(m_open_button.MoveXTo(m_hide_place_holder.X, SlideSeconds, Ease.Quad.In));
        // Picks a page at each opening, so a caller who wants another one must call ShowPage
        // afterwards.
        SelectPageToShow();
    }

    /// <summary>Opens the panel for four seconds, or until it is in the way. It stays if the player begins to use it.</summary>
    public void OpenAndClosePanel(Func<bool> isInTheWay)
    {
        if (!Node.IsActive)
            return;
        SetOpenPanel(true);
        // Started after SetOpenPanel, which stops the glimpse held in the field.
        glimpse = Run(CloseLater());

        IEnumerator CloseLater()
        {
            var end = Host.Time.Real + SecondsOpen;
            yield return Wait.Until(() => Host.Time.Real >= end || isInTheWay());
            SetOpenPanel(false);
        }
    }

    /// <summary>Closes the panel at once, and ends whatever it plays without a report.</summary>
    public void StopTweensAndExitPanel()
    {
        // The points tooltip runs its sequence on its own component and is therefore stopped
        // separately below.
        StopRoutines();
        StopSlides();
        Anim.Play("Reset_Animations");
        m_contest_panel_tooltip_points_view.Stop();
        // The same places that the closing slide ends at, set directly because the slides have
        // been cancelled.
        Node.X = m_hide_place_holder.X;
        m_open_button.Node.X = m_in_screen_for_button_place_holder.X;
        IsOpen = false;
    }

    /// <summary>Opens the panel and plays the placement. Its end is reported once, and at once if there is nothing to play.</summary>
    public void StartEndGameAnimation()
    {
        // A climb from rank 5 to 4 with three rows, not begun with two, gives OnePlaceUp; a fall
        // from 4 to 6 gives None. Null comes only from a row count outside 1 to 3.
        var clip = ContestPlacement.ClipFor(m_activeContest.StartGameRank, OwnRank, RankRows, Started_with_2_players);
        if (m_contest == null || clip == null || m_activeContest.PointsDelta() == 0 || !Node.IsActive)
        {
            OnRankingAnimationDone();
            return;
        }
        SetOpenPanel(true);
        // Replaces the page that SetOpenPanel has just picked. A start rank of 0 means that this
        // game brought the player into the contest.
        ShowPage(m_activeContest.StartGameRank == 0 ? Pages.Entering : Pages.Rank);
        // After a loss of places the rows are shown at rest. For one place up the rank page gets
        // substitute data first, since that clip begins with the ranks from before the move.
        if (clip == ContestPlacement.None)
            m_rank_page.ShowRowsAtRest();
        else if (clip == ContestPlacement.OnePlaceUp)
            m_rank_page.SetFakeData();
        Log("animationName: " + clip);
        placement?.Stop();
        placement = Run(Play(clip));
        // Comes last because opening the panel resets the tooltips. If ShowPage has already begun
        // the tooltip, Play stops that run first, so the end is still reported once.
        PlayPointsTooltip();
    }

    public void SelectPageToShow()
    {
        m_contest_panel_tooltip_points_view.ResetTooltips();
        if (m_duringGame)
        {
            ShowPage(HomePage);
            return;
        }
        // The entering page is picked here only once: m_entered remembers it, and later openings
        // after a game lead to the rank page.
        var isEntering = RankRows > 0 && m_activeContest.StartGameRank == 0 && !m_entered;
        m_entered |= isEntering;
        ShowPage(isEntering ? Pages.Entering : Pages.Rank);
    }

    /// <summary>
    /// Entering is no page of its own: it shows the intro and rank pages together. Info, Paytable
    /// and Top3 each show one node and play nothing.
    /// </summary>
    public void ShowPage(Pages page)
    {
        Page = page;
        m_intro_page.Node.Active = page is Pages.Intro or Pages.Entering;
        m_info_page.Node.Active = page == Pages.Info;
        m_paytable_page.Node.Active = page == Pages.Paytable;
        m_top3_page.Node.Active = page == Pages.Top3;
        m_rank_page.Node.Active = page is Pages.Rank or Pages.Entering;
        if (page == Pages.Intro)
            Anim.Play("Before_First_Game");
        else if (page == Pages.Rank && m_keepRankBubbleOn && !m_duringGame)
            PlayPointsTooltip();
    }

    /// <summary>
    /// Page keeps its value, so during Entering the rank page is left showing alone.
    /// </summary>
    public void HideIntroPage() => m_intro_page.Node.Active = false;

    /// <summary>
    /// After a game, a click first asks the controller for the placement if that has not been
    /// played, and this may open the panel itself.
    /// </summary>
    public void BT_ShowContestPanel()
    {
        if (!m_duringGame && !Controller.PlayedEndGameAnimation)
            Controller.TriggerEndGameAnimation();
        // A placement with nothing to play has not opened it.
        if (!IsOpen)
            SetOpenPanel(true);
    }

    public void BT_HideContestPanel() => SetOpenPanel(false);

    public void InfoClicked() => Navigate("INFO WAS CLICKED", Pages.Info);

    public void OpenPaytableClicked() => Navigate("Open Paytable CLICKED", Pages.Paytable);

    public void TOP3Clicked() => Navigate("TOP3 CLICKED", Pages.Top3);

    public void RankClicked() => Navigate("RANK CLICKED", Pages.Rank);

    public void BackClicked() => Navigate("BACK WAS CLICKED", HomePage);

    /// <summary>
    /// IsOpen goes in as a lambda, so its value at the time of asking counts, not the one at the
    /// start.
    /// </summary>
    protected override void OnStarted() => this.CloseWithBackKey(() => IsOpen, BT_HideContestPanel);

    private static void Log(string text) => LoggerController.Write(text, LoggerController.Module.Contest);

    /// <summary>
    /// Stopping the glimpse is what keeps the panel open once the player has begun to use it.
    /// </summary>
    private void Navigate(string logLine, Pages page)
    {
        Log(logLine);
        glimpse?.Stop();
        m_rank_page.ResetTooltip();
        ShowPage(page);
    }

    private void OnPanelEnterAnimComplete()
    {
        if (isTooltipDue)
            m_rank_page.Button_Tooltip_Clicked();
        isTooltipDue = false;
    }

    /// <summary>
    /// Without this, an unfinished slide would pull the panel or button against the new one.
    /// </summary>
    private void StopSlides()
    {
        slides.ForEach(slide => slide.Cancel());
        slides.Clear();
    }

    private void PlayPointsTooltip() => m_contest_panel_tooltip_points_view.Play(m_contest!, m_timeSacleFactor, OnRankingAnimationDone);

    /// <summary>
    /// The reset gets one frame to itself before the clip starts, so the clip doesn't begin from
    /// the pose that the last one left.
    /// </summary>
    private IEnumerator Play(string clip)
    {
        Anim.Play("Reset_Animations");
        yield return null;
        Anim.Play(clip);
    }
}
