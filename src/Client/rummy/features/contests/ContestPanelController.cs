using System.Collections;
using cardGames;
using cardGames.models;
using cardGames.models.contests;
using common;
using Engine;
using rummy.models;
using rummy.views;
using Timer = Engine.Timer;

namespace rummy.controllers;

/// <summary>Feeds the contest's panel at the table from the match, and remembers the player's place from before, so that the panel can show the change.</summary>
[Element]
public sealed class ContestPanelController : Component
{
    private const double SecondsUntilOpening = 1;

    /// <summary>Above melds and tiles, and below hints, the chat and the menu.</summary>
    private const int OrderAtTable = 105;

    /// <summary>Opens the panel for a moment at a game's start.</summary>
    private Routine? glimpse;

    /// <summary>Closes the panel at a game's end.</summary>
    private Timer? closing;

    public ContestPanelView m_contest_panel_view = null!;
    public Node m_contest_panel_group = null!;
    public Node m_place_at_table = null!;
    public Node m_place_at_end = null!;
    public ContestPanelOpenButtonView m_contest_button = null!;
    public Node m_contest_button_close = null!;

    /// <summary>The seconds between the end of the placement and the closing.</summary>
    public float afterRankingDelay;

    /// <summary>Stretches the waits of the panel's tooltips.</summary>
    public float timeSacleFactor = 1;

    /// <summary>The table has its deck at the left edge, below the open panel.</summary>
    public bool m_coversDeck;

    public static ContestPanelController? Instance => Singles.Find<ContestPanelController>();

    /// <summary>Raised by the panel when its placement is over.</summary>
    public event Action? OnRankingAnimationDoneCallback;

    /// <summary>Raised once when the panel has closed at the end of a game; then its listeners are dropped.</summary>
    public event Action? OnEndGameOpenCloseAnimationDone;

    public ContestPanelView Contest_panel_view => m_contest_panel_view;

    public bool During_game { get; private set; } = true;

    public bool PlayedEndGameAnimation { get; private set; }

    /// <param name="animateRanking">The panel opens by itself for a moment.</param>
    public void OnGameStarted(Contest? contest, bool animateRanking, SubVariant subVariant)
    {
        // Nothing of the game before may reach into a rematch.
        OnEndGameOpenCloseAnimationDone = null;
        OnRankingAnimationDoneCallback -= ClosePanelEndGame;
        glimpse?.Stop();
        closing?.Cancel();
        m_contest_panel_view.StopTweensAndExitPanel();
        BindDuringGame(contest, subVariant);
        CatchUpWith(contest);
        if (contest != null && animateRanking)
            glimpse = Run(OpenForAMoment());
    }

    /// <summary>For a round that doesn't end the game. The change at the end is measured from here.</summary>
    public void OnEndRound(Contest? contest) => BindDuringGame(contest, subVariant: null);

    public void OnGameEnded(Contest? contest)
    {
        During_game = false;
        m_place_at_end.Attach(m_contest_panel_group);
        glimpse?.Stop();
        closing?.Cancel();
        if (contest?.Contest_Paytable == null)
        {
            HidePanel();
            m_contest_panel_view.SetData(contest: null, duringGame: false, timeSacleFactor, tableVariant: null);
            return;
        }
        ContestsController.Instance.RequestDynamicData();
        ClosePanel();
        ShowPanelWitoutButtons();
        Node.GetOrAdd<Canvas>().Order = Depths.Overlay + 1;
        var active = RenewSnapshots(contest);
        active.Current_playar_in_contest = contest.Contest_players_mini_leaderboard_rank.FindLast(player => player.IsMe) ?? active.Current_playar_in_contest;
        m_contest_panel_view.SetData(contest, duringGame: false, timeSacleFactor, tableVariant: null);
        CatchUpWith(contest);
    }

    public void AutoClosePanelAtEndGame()
    {
        OnRankingAnimationDoneCallback -= ClosePanelEndGame;
        OnRankingAnimationDoneCallback += ClosePanelEndGame;
    }

    public void TriggerEndGameAnimation()
    {
        PlayedEndGameAnimation = true;
        m_contest_panel_view.StartEndGameAnimation();
    }

    /// <summary>For the panel.</summary>
    public void ReportRankingAnimationDone() => Host.Raise(OnRankingAnimationDoneCallback);

    /// <summary>Slides the open panel back to the table's edge.</summary>
    public void ClosePanel() => m_contest_panel_view.SetOpenPanel(false);

    public void HidePanel()
    {
        if (this.IsAlive())
            Show(isPanelShown: false, isButtonShown: false);
    }

    /// <summary>A panel without a contest stays hidden.</summary>
    public void ShowPanel() => Show(m_contest_panel_view.Contest != null, isButtonShown: true);

    public void ShowPanelWitoutButtons() => Show(isPanelShown: true, isButtonShown: false);

    public void showContestsButtonAtEndGame()
    {
        m_contest_button.FadeInButton();
        m_contest_button_close.Active = true;
    }

    protected override void OnCreated()
    {
        Singles.Newest(this);
        HidePanel();
        var background = BackgroundController.Instance;
        background.OnSessionTimeout += HidePanel;
        var lists = ModelManager.Instance.ContestsLists;
        lists.OnContestDataChanged += TakeNewRecord;
        AtEnd(() =>
        {
            background.OnSessionTimeout -= HidePanel;
            lists.OnContestDataChanged -= TakeNewRecord;
        });
    }

    /// <summary>A contest that has begun since the last list needs another, because that one knows neither its end nor its players.</summary>
    private static void CatchUpWith(Contest? contest)
    {
        if (contest is { Status: Contest.ContestStatus.Future })
            ContestsController.Instance.RequestContests();
    }

    private static ActiveContest RenewSnapshots(Contest contest)
    {
        var active = ModelManager.Instance.ContestsLists.GetActiveContest(contest.Id);
        active.Rank_player_ids_snapshot = ContestsController.SetPlayersRanksMovement(active.Rank_player_ids_snapshot, contest.Contest_players_mini_leaderboard_rank, newIsUp: false);
        active.Top3_player_ids_snapshot = ContestsController.SetPlayersRanksMovement(active.Top3_player_ids_snapshot, contest.Contest_players_mini_leaderboard_top3, newIsUp: false);
        return active;
    }

    private static void TakeStartFigures(Contest contest)
    {
        var active = RenewSnapshots(contest);
        if (contest.Contest_players_mini_leaderboard_rank.Find(player => player.IsMe) is not { } me)
            return;
        active.Current_playar_in_contest = me;
        active.StartGameRank = me.Rank;
        active.StartGamePoints = me.Points;
    }

    private void BindDuringGame(Contest? contest, SubVariant? subVariant)
    {
        During_game = true;
        m_place_at_table.Attach(m_contest_panel_group);
        PlayedEndGameAnimation = false;
        Node.GetOrAdd<Canvas>().Order = OrderAtTable;
        if (contest != null)
            TakeStartFigures(contest);
        m_contest_panel_view.SetData(contest, duringGame: true, timeSacleFactor, subVariant);
        m_contest_panel_view.Started_with_2_players = contest?.Contest_players_mini_leaderboard_rank.Count == 2;
        ShowPanel();
    }

    /// <summary>Every list has new records of the contests. The match's own leaderboard came with the match. After a match a new record could disturb the placement.</summary>
    private void TakeNewRecord()
    {
        if (m_contest_panel_view.Contest is not { } shown || (!During_game && shown.Status != Contest.ContestStatus.Future))
            return;
        if (ModelManager.Instance.ContestsLists.GetContestByID(shown.Id) is not { } contest || contest == shown)
            return;
        contest.Contest_players_mini_leaderboard_rank = shown.Contest_players_mini_leaderboard_rank;
        contest.Contest_players_mini_leaderboard_top3 = shown.Contest_players_mini_leaderboard_top3;
        m_contest_panel_view.SetData(contest, During_game, timeSacleFactor, tableVariant: null);
    }

    private void Show(bool isPanelShown, bool isButtonShown)
    {
        m_contest_panel_group.Active = isPanelShown;
        m_contest_button_close.Active = isPanelShown;
        m_contest_button.Node.Active = isPanelShown && isButtonShown;
    }

    /// <summary>Where the panel lies over the deck, it comes in the opponent's turn and leaves with it.</summary>
    private IEnumerator OpenForAMoment()
    {
        yield return Wait.Seconds(SecondsUntilOpening, Clock.Real);
        yield return Wait.Until(() => !IsInTheWay());
        if (!m_contest_panel_view.IsOpen)
            m_contest_panel_view.OpenAndClosePanel(IsInTheWay);
    }

    private bool IsInTheWay() => m_coversDeck
        && GameController.Instance.currentTable?.State is not (RummyGameState.OppoPass or RummyGameState.OppoTurnDraw or RummyGameState.OppoTurnDiscard);

    private void ClosePanelEndGame()
    {
        OnRankingAnimationDoneCallback -= ClosePanelEndGame;
        closing = Delay(afterRankingDelay, Close, Clock.Real);

        void Close()
        {
            ClosePanel();
            var listeners = OnEndGameOpenCloseAnimationDone;
            OnEndGameOpenCloseAnimationDone = null;
            Host.Raise(listeners);
        }
    }
}
