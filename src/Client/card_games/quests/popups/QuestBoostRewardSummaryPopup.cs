using common;
using common.ims.model;
using common.views;
using Engine;

namespace cardGames.views.popups;

/// <summary>Sums up the prizes that wait at a boost quest. Its coins fly for show: the claim that follows credits them with everything else.</summary>
public class QuestBoostRewardSummaryPopup : PopupBase, IPrizePopup
{
    private bool isTapToContinueWasPressed;

    public Node tapToContinue = null!;
    public GoodsListPanelsView goodsListPanelsView = null!;
    public Animator animator = null!;

    public Node m_flight_source => goodsListPanelsView.CoinsPlace;

    public IMSGoodsList goodsList { get; set; } = new();

    public override void Show(PopupManager manager)
    {
        base.Show(manager);
        goodsListPanelsView.SetData(goodsList, showTooltip: true, fromClient: true, dontReduceSize: true);
        tapToContinue.Active = true;
        animator.SetTrigger("play_anim");
    }

    public void BT_ClickToContinueClicked()
    {
        if (isTapToContinueWasPressed)
            return;
        isTapToContinueWasPressed = true;
        BalanceFlight.OfBonus.FlyCoins(m_flight_source, goodsList.CoinsValue, TrailCompleted);
    }

    public void TrailCompleted()
    {
        if (this.IsAlive())
            Leave();
    }
}
