using System.Collections;
using cardGames.models;
using cardGames.models.contests;
using common.utils;
using Engine;

namespace rummy.views;

/// <summary>
/// The player between his neighbours. The "following" row is the better neighbour, or the second while the player leads; the "prior" row is the lowest.
/// After a game the rows keep their old content until the placement's clip asks for the new one.
/// </summary>
[Element]
public sealed class ContestPanelRankView : Component
{
    private const float RowStep = 81;
    private const double TooltipSeconds = 3;

    private Contest? m_contest;
    private Subscription? paytableArrival;
    private Routine? m_autoClose;
    private bool m_is_tooltip_mode;
    private bool isDuringGame;
    private float timeSacleFactor = 1;

    public Node m_buttons = null!;

    /// <summary>Stands in the buttons' place after a game.</summary>
    public Node m_caption = null!;

    /// <summary>Stands in the rows' place for a player whom the game has not brought in.</summary>
    public Node m_no_rank = null!;
    public Node m_tooltip_button = null!;
    public ContestPanelTooltipView m_in_game_tooltip = null!;
    public ContestPanelPlayerView m_player_box_prior = null!;
    public ContestPanelPlayerView m_player_box_me = null!;
    public ContestPanelPlayerView m_player_box_following = null!;

    /// <summary>Lies above the shade that the tooltip lays over the rows.</summary>
    public ContestPanelPlayerView m_duplicated_me_row_for_tooltip = null!;
    public Node m_contestReel = null!;
    public Particles m_ReelSparks = null!;

    private List<ContestPlayer> Rows => m_contest?.Contest_players_mini_leaderboard_rank ?? [];

    private ContestPlayer? Me => m_contest == null ? null : ModelManager.Instance.ContestsLists.GetActiveContest(m_contest.Id).Current_playar_in_contest;

    private int OwnRow => Me?.Rank == 1 || Rows.Count == 1 ? 0 : 1;

    private Animator Anim => Node.Get<Animator>()!;

    public void SetData(Contest contest, bool duringGame, float timeScale)
    {
        var isAnother = m_contest?.Id != contest.Id;
        m_contest = contest;
        isDuringGame = duringGame;
        timeSacleFactor = timeScale;
        m_buttons.Active = m_tooltip_button.Active = duringGame;
        m_caption.Active = !duringGame;
        m_no_rank.Active = Rows.Count == 0;
        ResetTooltip();
        ResetAnimations();
        if (duringGame || isAnother)
            ShowRowsAtRest();
        paytableArrival?.Dispose();
        contest.OnPaytableChanged += SetTooltip;
        paytableArrival = new(this, () => contest.OnPaytableChanged -= SetTooltip);
        SetTooltip();

        void SetTooltip() => m_in_game_tooltip.SetData(contest);
    }

    /// <summary>Fills the rows, and puts them where a placement would have left them.</summary>
    public void ShowRowsAtRest()
    {
        SetPlayersData();
        m_player_box_me.Node.Y = OwnRow * RowStep;
        m_player_box_following.Node.Y = (1 - OwnRow) * RowStep;
        m_player_box_prior.Node.Y = 2 * RowStep;
    }

    public void SetPlayersData()
    {
        Fill(m_player_box_me, OwnRow);
        Fill(m_duplicated_me_row_for_tooltip, OwnRow);
        Fill(m_player_box_following, 1 - OwnRow);
        Fill(m_player_box_prior, 2);
    }

    /// <summary>Shows the new neighbours with the ranks that they had before the player passed one of them.</summary>
    public void SetFakeData()
    {
        Fill(m_player_box_following, 0);
        Fill(m_player_box_me, 1, placesBehind: 1);
        Fill(m_player_box_prior, 2, placesBehind: -1);
    }

    public void ResetAnimations()
    {
        m_contestReel.Active = false;
        m_ReelSparks.Stop();
    }

    /// <summary>Opens or closes the bubble that names the next prize line. A player who leads has none.</summary>
    public void Button_Tooltip_Clicked()
    {
        if (m_is_tooltip_mode)
        {
            ResetTooltip();
            return;
        }
        if (!isDuringGame || Me is null or { Rank: 1 } || !m_in_game_tooltip.HasText || !Node.IsActive)
            return;
        m_is_tooltip_mode = true;
        Anim.Play(Rows.Count == 2 ? "Player_Tooltip_Last_Place" : "Player Tooltip");
        m_autoClose = Run(CloseLater());

        IEnumerator CloseLater()
        {
            yield return Wait.Seconds(TooltipSeconds * timeSacleFactor, Clock.Real);
            ResetTooltip();
        }
    }

    public void ResetTooltip()
    {
        if (m_is_tooltip_mode)
            Anim.Play(Rows.Count == 2 ? "Player_Tooltip_Close_Last_Place" : "Player Tooltip close");
        m_is_tooltip_mode = false;
        m_autoClose?.Stop();
    }

    // The page's first clip hides the tooltip when it is shown again.
    protected override void OnDisabled() => m_is_tooltip_mode = false;

    private void Fill(ContestPanelPlayerView row, int index, int placesBehind = 0)
    {
        row.Node.Active = index < Rows.Count;
        if (row.Node.Active)
            row.SetData(Rows[index], timeSacleFactor, placesBehind);
    }
}
