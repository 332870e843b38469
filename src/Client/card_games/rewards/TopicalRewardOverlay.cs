using cardGames.controllers;
using cardGames.models;
using common;
using common.ims.model;
using common.models;
using common.views;
using Engine;
using rummy.controllers;

namespace cardGames.views;

/// <summary>Shows the prize that was claimed from a timed event, and credits it when the player collects it, or when the overlay is cut off.</summary>
public sealed class TopicalRewardOverlay : OverlayBase
{
    private IMSGoodsList goodsList = new();
    private CoinBalance balanceAfterClaim;
    private bool wasCollected;

    public GoodsListPanelsView goodsListPanelsView = null!;
    public Node m_flight_source = null!;

    public override int Depth => Depths.OverlayOverPopups;

    /// <param name="newBalance">From the answer to the claim. It includes the prize's coins.</param>
    public void Init(IMSGoodsList goods, CoinBalance newBalance)
    {
        goodsList = goods;
        balanceAfterClaim = newBalance;
        goodsListPanelsView.SetData(goods, showTooltip: true, fromClient: false, dontReduceSize: true);
    }

    public void CollectButton()
    {
        if (!EndClaim())
            return;
        if (goodsList.TotalCoinsValue < 1)
        {
            TrailCompleted();
            return;
        }
        ModelManager.Instance.GetUser()!.SetCoins(balanceAfterClaim);
        BonusController.Instance.AddGoodsAndShowDefaultCoinsFlightIfNeeded(goodsList, m_flight_source, TrailCompleted);
    }

    /// <summary>A rematch or a change of scene takes the overlay away. The server has paid the prize all the same.</summary>
    protected override void OnDestroyed()
    {
        if (Host.IsEnding || !EndClaim())
            return;
        ModelManager.Instance.GetUser()?.SetCoins(balanceAfterClaim);
        BonusController.Instance.AddGoods(goodsList);
    }

    /// <returns>False if the prize has been collected already.</returns>
    private bool EndClaim()
    {
        if (wasCollected)
            return false;
        wasCollected = true;
        NewTopicalsController.instance.isCurrentlyCollecting = false;
        return true;
    }

    private void TrailCompleted()
    {
        BonusController.Instance.AddGoods(goodsList);
        LobbyController.Instance.ShowHeaderGems();
        if (this.IsAlive())
            m_manager?.HideOverlay(this);
    }
}
