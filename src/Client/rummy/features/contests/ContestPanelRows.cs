using cardGames.models.contests;
using cardGames.views;
using common.utils;
using Engine;
using SkiaSharp;
using Timer = Engine.Timer;

namespace rummy.views;

/// <summary>A row of the contest's panel. It is too narrow for both name and points, so they take turns.</summary>
[Element]
public abstract class ContestPanelRow : Component
{
    private const double FirstTurn = 2;
    private const double SecondsPerTurn = 3;

    private Timer? turns;

    public Text m_rank = null!;
    public Text m_points = null!;
    public Text m_nickname = null!;
    public Node m_points_trophy = null!;
    public MAvatarView m_mavatar_view = null!;

    /// <summary>The paper that marks the player's own row.</summary>
    public Node m_me_row = null!;
    public SKColorF m_ink;
    public SKColorF m_own_ink;

    protected void Show(ContestPlayer player, int rank, string points, float timeScale)
    {
        ContestLooks.ShowFace(m_mavatar_view, player);
        ContestLooks.WriteName(m_nickname, player);
        m_rank.Content = rank + ContestLooks.ArrowOf(player);
        m_points.Content = points;
        m_me_row.Active = player.IsMe;
        m_rank.Color = m_points.Color = m_nickname.Color = player.IsMe ? m_own_ink : m_ink;
        ShowNickname(false);
        turns?.Cancel();
        turns = Repeat(timeScale * FirstTurn, timeScale * SecondsPerTurn, () => ShowNickname(!m_nickname.Node.Active));
    }

    private void ShowNickname(bool isShown)
    {
        m_nickname.Node.Active = isShown;
        m_points.Node.Active = m_points_trophy.Active = !isShown;
    }
}

/// <summary>A row of the top three.</summary>
public sealed class ContestPanelPlayerTopRowView : ContestPanelRow
{
    public void SetData(ContestPlayer player) => Show(player, player.Rank, FormatUtils.FormatRoundedNineDigitsNumber(player.Points), timeScale: 1);
}

/// <summary>A row around the player's own rank.</summary>
public sealed class ContestPanelPlayerView : ContestPanelRow
{
    /// <param name="placesBehind">Shows a rank that is worse by so much: the one from before a climb.</param>
    public void SetData(ContestPlayer player, float timeScale, int placesBehind = 0) =>
        Show(player, player.Rank + placesBehind, FormatUtils.FormatBalance(player.Points), timeScale);
}
