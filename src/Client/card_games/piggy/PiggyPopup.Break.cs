using cardGames.piggy.views;
using common.controllers;
using common.ims.model;
using common.views;
using Engine;

namespace cardGames.views.popups;

// From the break button to the landing of the coins.
public sealed partial class PiggyPopup
{
    private static readonly BalanceFlight way = new(Seconds: 1.5, Swelling: 3, SwellingSeconds: 1, Path: [new(.56f, .765f)]);

    /// <summary>Null until the piggy is broken.</summary>
    private UnseenPurchase? bought;

    /// <summary>The boost has ended during a purchase, so the popup closes if the player doesn't pay.</summary>
    private bool hasOfferEnded;

    public Node TooltipBlocker = null!;
    public Node purchaseScreen = null!;
    public Node coinsTrailOrigin = null!;
    public CoinBoxMirror coinBox = null!;
    public GoodsListPanelsView m_goodsPurchase = null!;

    private bool IsBroken => bought != null;

    public void OnPurchaseClicked()
    {
        // A refusal gives the controls back inside PurchasePiggy, so they are taken first.
        SetControls(usable: false);
        Sounds.PlayPiggyPurchaseButtonSFX();
        Controller.PurchasePiggy();
    }

    public void PlayBreakSequenceSFX() => Sounds.PlayPiggyBreakSequence();

    public void TIMELINE_PiggyShowRewardsAfterAnimation()
    {
        lightsBoardActive.Active = lightBoardBoost.Active = lightsBoardCooldown.Active = false;
        purchaseScreen.Active = true;
        TooltipBlocker.Active = false;
        ShowGoods(m_goodsPurchase, bought!.Goods);
        m_goodsPurchase.SetVisabilityLayer();
    }

    public void FlyCoinsComet()
    {
        bought!.IsSeen = true;
        coinBox.Node.Active = CardGamesPopupManager.Instance.Lobby_coins_box != null;
        way.FlyCoins(coinsTrailOrigin, bought.Goods.CoinsValue, OnCoinsLanded);
    }

    private void PlayBreakAnimation(IMSGoodsList goods)
    {
        subscription!.Dispose();
        bought = CashierController.Instance.TakeResult(goods);
        StopBoostTimers();
        timer.Hide();
        var fromSleep = m_isFull ? "breakfullfromsleeping" : "breakaccumulatefromsleeping";
        Trigger(piggyData.IsAsleep ? fromSleep : "break");
    }

    private void OnCoinsLanded()
    {
        if (!this.IsAlive())
            return;
        closeButton.Active = true;
        // The end screen has its coin box in the same corner.
        if (closeButton.CanvasBounds.IntersectsWith(coinBox.Node.CanvasBounds))
            closeButton.Y += coinBox.Node.Height;
    }

    private void AllowQuit()
    {
        SetControls(usable: true);
        if (hasOfferEnded)
            Leave();
    }

    private void OnOfferEnded()
    {
        hasOfferEnded = true;
        if (!Controller.IsPiggyPurchaseFlow)
            Leave();
    }

    private void SetControls(bool usable)
    {
        closeButton.Active = usable;
        breakButton.Reacts = infoButton.Reacts = usable;
        TooltipBlocker.Active = !usable;
    }
}
