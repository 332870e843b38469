using cardGames.models.contests;
using common.utils;
using Engine;

namespace cardGames.views;

/// <summary>A row of a leaderboard.</summary>
[Element]
public sealed class ContestRowLeaderboardView : Component
{
    public RankLeaderboardView m_rank = null!;
    public PlayerLeaderboardView m_player = null!;
    public PointsLeaderboardView m_points = null!;
    public PrizeLeaderboardView m_prize = null!;

    public void SetData(Contest contest, ContestPlayer player)
    {
        m_rank.SetData(player);
        m_player.SetData(player);
        m_points.SetData(player);
        m_prize.SetData(contest, player);
    }
}

[Element]
public sealed class RankLeaderboardView : Component
{
    public Text m_rank = null!;
    public Text m_arrow = null!;
    public Picture m_trophy = null!;

    /// <summary>For a row on paper, where the colours of the places can't be read.</summary>
    public bool m_keepsColor;

    public void SetData(ContestPlayer player)
    {
        m_arrow.Content = ContestLooks.ArrowOf(player) is { Length: > 0 } arrow ? " " + arrow : "";
        m_rank.Content = $"{player.Rank}";
        if (!m_keepsColor)
            m_rank.Color = ContestLooks.ColorOf(player.Rank);
        m_trophy.Node.Active = ContestLooks.IsOnPodium(player.Rank);
        if (m_trophy.Node.Active)
            m_trophy.Art = ContestLooks.TrophyOf(player.Rank);
    }
}

[Element]
public sealed class PlayerLeaderboardView : Component
{
    public Text m_player = null!;
    public MAvatarView m_mavatar = null!;

    public void SetData(ContestPlayer player)
    {
        ContestLooks.ShowFace(m_mavatar, player);
        ContestLooks.WriteName(m_player, player);
    }
}

[Element]
public sealed class PointsLeaderboardView : Component
{
    public void SetData(ContestPlayer player) => Node.Get<Text>()!.Content = FormatUtils.FormatBalance(player.Points);
}

[Element]
public sealed class PrizeLeaderboardView : Component
{
    public void SetData(Contest contest, ContestPlayer player)
    {
        player.Prize = (int)ContestsController.FindPrizeMatch(contest, player);
        Node.Get<Text>()!.Content = player.Prize < 1 ? "" : $"{ContestLooks.Coin} {FormatUtils.FormatBalance(PaytableLineRowView.RoundPrize(player.Prize))}";
    }
}
