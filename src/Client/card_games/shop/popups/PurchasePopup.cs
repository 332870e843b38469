using cardGames.models;
using common;
using common.ims.model;
using common.views;
using Engine;

namespace cardGames.views.popups;

/// <summary>Shows what was bought and flies its coins or gems to their box. Only its OK button closes it, which appears when they have landed.</summary>
public class PurchasePopup : PopupBase, IPrizePopup
{
    private static readonly BalanceFlight way = new(Seconds: 1, Swelling: 1.5f, SwellingSeconds: .5, Path: [new(.6f, .6f)]);

    /// <summary>Null if no flight is due, and once it has begun: a popup that is covered and shown again flies nothing twice.</summary>
    private Action? flight;
    private bool isFlying;

    public Text m_title = null!;
    public Picture m_heap = null!;
    public Node m_start_coin_indication = null!;
    public Node m_ok_button = null!;
    public GoodsListPanelsView m_goods = null!;

    private static CardGamesPopupManager Popups => CardGamesPopupManager.Instance;

    /// <summary>Coins fly only if the new balance isn't the one that the player has.</summary>
    public void InitPurchase(long newCoinsBalance, IMSGoodsList goodsList, bool isRecovery)
    {
        Fill(goodsList, isRecovery);
        m_heap.Art = CoinHeap.ArtFor(goodsList.CoinsValue);
        if (ModelManager.Instance.GetUser()?.GetCoins() != newCoinsBalance)
        {
            Popups.HoldCoins(this, goodsList.CoinsValue);
            flight = () => way.FlyCoins(m_start_coin_indication, goodsList.CoinsValue, ShowButton);
        }
    }

    /// <summary>For goods without coins. Gems fly only while the header shows their box.</summary>
    public void InitPurchaseGems(long gems, IMSGoodsList goodsList, bool isRecovery)
    {
        Fill(goodsList, isRecovery);
        if (gems > 0)
            m_heap.Art = "gems-4";
        if (Popups.m_lobby_Gems is { Active: true })
            flight = () => way.FlyGems(m_start_coin_indication, gems, ShowButton);
    }

    public override void OnEnterAnimDone()
    {
        base.OnEnterAnimDone();
        if (isFlying)
            return;
        var due = flight ?? ShowButton;
        flight = null;
        isFlying = true;
        due();
    }

    public void BT_button_clicked() => Leave();

    private void Fill(IMSGoodsList goods, bool isRecovery)
    {
        openingSound = CardGamesSoundsController.ArrivalOf(goods);
        m_goods.SetData(goods, showTooltip: true, fromClient: true, dontReduceSize: false);
        m_ok_button.Active = false;
        if (isRecovery)
            m_title.Content = "Purchase restored!";
    }

    private void ShowButton()
    {
        isFlying = false;
        if (this.IsAlive())
            m_ok_button.Active = true;
    }
}
