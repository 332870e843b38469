using cardGames.controllers;
using cardGames.models;
using common;
using common.ims.model;
using common.views;
using Engine;
using rummy.controllers;

namespace cardGames.views;

/// <summary>Shows the prize that was claimed from a timed event, and credits it when the player collects it.</summary>
public sealed class TopicalRewardOverlay : OverlayBase
{
    private IMSGoodsList goodsList = new();
    private long balanceAfterClaim;
    private bool wasCollected;

    public GoodsListPanelsView goodsListPanelsView = null!;
    public Node m_flight_source = null!;

    public override int Depth => Depths.OverlayOverPopups;

    /// <param name="newBalance">From the answer to the claim. It includes the prize's coins.</param>
    public void Init(IMSGoodsList goods, long newBalance)
    {
        goodsList = goods;
        balanceAfterClaim = newBalance;
        goodsListPanelsView.SetData(goods, showTooltip: true, fromClient: false, dontReduceSize: true);
    }

    public void CollectButton()
    {
        if (wasCollected)
            return;
        wasCollected = true;
        NewTopicalsController.instance.isCurrentlyCollecting = false;
        if (goodsList.TotalCoinsValue < 1)
        {
            TrailCompleted();
            return;
        }
        ModelManager.Instance.GetUser()!.SetCoins(balanceAfterClaim);
        BonusController.Instance.AddGoodsAndShowDefaultCoinsFlightIfNeeded(goodsList, m_flight_source, TrailCompleted);
    }

    private void TrailCompleted()
    {
        BonusController.Instance.AddGoods(goodsList);
        LobbyController.Instance.ShowHeaderGems();
        if (this.IsAlive())
            m_manager?.HideOverlay(this);
    }
}
