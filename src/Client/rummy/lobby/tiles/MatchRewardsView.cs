using Engine;
using rummy.models;

namespace rummy.views;

/// <summary>The strip of a tile that shows what the table gives besides coins. Without any badge it shows four pale suits.</summary>
[Element]
public sealed class MatchRewardsView : Component
{
    public Node m_noRewardsGraphics = null!;
    public CollectibleTableView m_collectibleTableView = null!;
    public QuestLobbyRewardView m_questLobbyRewardView = null!;
    public TopicalLobbyRewardView topicalLobbyRewardView = null!;

    /// <summary>-1 while the strip shows no packs.</summary>
    public int GetGaranteedPaks => m_collectibleTableView.numberOfGuaranteedPacks;

    public void UpdateCollectibleData(RummySitAndGoMatch match) => ShowBadge(m_collectibleTableView, m_collectibleTableView.UpdateDisplay(match));

    public void UpdateQuestData(RummySitAndGoMatch match) => ShowBadge(m_questLobbyRewardView, m_questLobbyRewardView.UpdateDisplay(match));

    public void UpdateTopicalData(RummySitAndGoMatch match) => ShowBadge(topicalLobbyRewardView, topicalLobbyRewardView.UpdateDisplay(match));

    public void HideCollectibles()
    {
        m_collectibleTableView.HideIndication();
        ShowBadge(m_collectibleTableView, false);
    }

    public void ShowBadge(Component badge, bool shown)
    {
        badge.Node.Active = shown;
        m_noRewardsGraphics.Active = !(m_collectibleTableView.Node.Active || m_questLobbyRewardView.Node.Active || topicalLobbyRewardView.Node.Active);
    }
}
