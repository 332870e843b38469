using cardGames.controllers;
using common;
using common.ims.model;
using common.models;
using common.views;
using Engine;
using rummy.controllers;

namespace cardGames.views;

/// <summary>Shows the prize that was claimed from a timed event. The player has it already; only its coins fly into the box when he collects it.</summary>
public sealed class TopicalRewardOverlay : OverlayBase
{
    private IMSGoodsList goodsList = new();
    private CoinHold? unseenCoins;
    private bool wasCollected;

    public GoodsListPanelsView goodsListPanelsView = null!;
    public Node collect = null!;

    public Node m_flight_source => goodsListPanelsView.CoinsPlace;

    public override int Depth => Depths.Prize;

    public void Init(IMSGoodsList goods)
    {
        goodsList = goods;
        unseenCoins = CardGamesPopupManager.Instance.HoldCoins(this, goods.TotalCoinsValue);
        NewTopicalsController.instance.isCurrentlyCollecting = true;
        goodsListPanelsView.SetData(goods, showTooltip: true, fromClient: false, dontReduceSize: true);
    }

    public void CollectButton()
    {
        if (wasCollected)
            return;
        EndClaim();
        collect.Active = false;
        unseenCoins?.Coins = 0;
        BonusController.Instance.ShowCoinsArrive(goodsList, m_flight_source, TrailCompleted);
    }

    protected override void Vanish() => FadeAway();

    /// <summary>A rematch or a change of scene takes the overlay away.</summary>
    protected override void OnDestroyed()
    {
        if (!Host.IsEnding && !wasCollected)
            EndClaim();
    }

    private void EndClaim()
    {
        wasCollected = true;
        NewTopicalsController.instance.isCurrentlyCollecting = false;
    }

    private void TrailCompleted()
    {
        LobbyController.Instance.ShowHeaderGems();
        if (this.IsAlive())
            m_manager?.HideOverlay(this);
    }
}
