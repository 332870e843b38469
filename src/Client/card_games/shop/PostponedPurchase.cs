using System.Collections;
using common;
using common.controllers;
using common.controllers.purchase;
using common.ims.model;
using common.utils;
using Engine;

namespace cardGames;

/// <summary>
/// A purchase whose result waits for the offer that follows it. The result is shown exactly once, however the offer ends: alone, or
/// together with what the offer has sold.
/// </summary>
public sealed class PostponedPurchase(IMSGoodsList goods)
{
    private IMSGoodsList? sold;
    private bool isShown;

    public IMSGoodsList Goods => goods;

    /// <summary>Adds what the offer has sold to the result.</summary>
    public void Add(IMSGoodsList more) => sold = more;

    public void Show(AddMode addMode = AddMode.ShowAndRemove)
    {
        if (isShown)
            return;
        isShown = true;
        // A sum and a copy have no mark of the offer, or this result would be postponed too.
        var result = sold == null ? IMSGoodsListUtils.MinimizeGoods(goods) : goods + sold;
        CardGamesPopupManager.Instance.ShowPurchasePopup(addMode, new_balance: 0, result, isRecovery: false, close_delegate: null);
    }

    /// <summary>For an offer that has been taken away: waits for its payment, and for the end of a login or a change of scene, which would take the result away too.</summary>
    /// <param name="awaited">The id of the package whose payment is under way; null if there is none.</param>
    public void ShowWhenCalm(string? awaited)
    {
        if (!isShown)
            CashierController.Instance.Run(WaitAndShow(CashierController.Instance, awaited));
    }

    private IEnumerator WaitAndShow(CashierController cashier, string? awaited)
    {
        cashier.PurchaseCompleted += OnCompleted;
        cashier.PurchaseCanceled += OnCanceled;
        yield return Wait.Until(() => awaited == null && PurchaseController.CanShowResults);
        cashier.PurchaseCompleted -= OnCompleted;
        cashier.PurchaseCanceled -= OnCanceled;
        // By now the player may be looking at something else.
        Show(AddMode.ShowAndKeep);

        void OnCompleted(string packageId, IMSGoodsList bought)
        {
            if (packageId != awaited)
                return;
            awaited = null;
            Add(bought);
        }

        void OnCanceled(string packageId)
        {
            if (packageId == awaited)
                awaited = null;
        }
    }
}
