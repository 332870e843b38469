using System.Collections;
using cardGames.comm;
using cardGames.views.popups;
using common;
using common.controllers;
using common.ims;
using common.ims.model;
using common.ims.views;
using common.views;
using Engine;
using platform;

namespace cardGames;

/// <summary>The store, and the popups around a purchase.</summary>
public abstract partial class CardGamesPopupManager
{
    public override IMSCashierPopup? ShowCashierIMSPopup(AddMode addMode, bool openGemsStore, bool openGemsStoreFromMiniGame, OpenType openType)
    {
        if (Store.GetCashier() is not { } cashier)
        {
            ShowMessagePopup("The store is not available right now.\nPlease try again later.", addMode);
            return null;
        }
        return Show<IMSCashierPopup>(addMode, fill: popup =>
            popup.InitPopup(CashierController.Instance, cashier, Player, openGemsStore, openGemsStoreFromMiniGame, shouldWait: openType == OpenType.ACTION));
    }

    /// <summary>
    /// Opens each of the store's templates once, a step apart, and destroys it before it is drawn. A first opening compiles the
    /// template and measures its pictures, for which the first press on the plus would have to wait.
    /// </summary>
    public void PrepareCashierIMSPopup()
    {
        Run(Prepare());

        IEnumerator Prepare()
        {
            var templates = Host.Templates;
            Template[] needed =
            [
                templates.Find(nameof(IMSCashierPopup)), CashierController.Instance.DefaultCashierTemplate,
                IMSInjectorFactory.Instance.GoodsView, templates.Find(nameof(GoodsListItemView)),
            ];
            foreach (var template in needed)
            {
                yield return Wait.Step;
                template.Open(Node).DestroyNow();
            }
        }
    }

    public override void ShowPurchasePopup(AddMode add_mode, long new_balance, IMSGoodsList goodsList, bool isRecovery, PopupClosedDelegate? close_delegate)
    {
        var isAtTable = BaseAsyncSceneLoader.Instance.CurrentScene == BaseAsyncSceneLoader.ActiveScene.Game;
        Show<PurchasePopup>(isAtTable ? AddMode.ShowAndKeep : add_mode, close_delegate, popup =>
        {
            if (goodsList.Coins.Count == 0)
                popup.InitPurchaseGems(goodsList.MiniGameGems.Sum(gems => gems.Amount), goodsList, isRecovery);
            else
                popup.InitPurchase(new_balance, goodsList, isRecovery);
        });
        // The result leads back to the match, and not to what was on sale. But the end screen waits for its prizes.
        if (isAtTable)
            RemovePopups(typeof(IPrizePopup));
    }

    public void ShowPurchaseFailedPopup(PurchaseFailureReason? failReason, bool thirdAttempt, PopupClosedDelegate? close_delegate) =>
        Show<PurchaseFailedPopup>(AddMode.ShowAndKeep, close_delegate, popup => popup.Init(failReason, thirdAttempt));

    /// <summary>Shows the server's offer for missing coins, or else the game's own; declining that one leads to the free coins.</summary>
    public void OfferMissingCoins(long missing)
    {
        if (!IMSController.Instance.HandleInsufficientFunds(missing, AddMode.ShowAndRemove))
            ShowinsufficientFundsPopup(missing, AddMode.ShowAndRemove, close_delegate: null, popup_cancelled: () => ShowFreeCoinsPopup(AddMode.ShowAndRemove, null));
    }

    /// <param name="delta">The coins that are missing.</param>
    public void ShowinsufficientFundsPopup(long delta, AddMode add_mode, PopupClosedDelegate? close_delegate, Action? popup_cancelled)
    {
        if (Store.GetCashier() is { Cashier_packages.Count: > 0 } cashier)
        {
            Show<InsufficientFundsPopup>(add_mode, close_delegate, popup => popup.CreateMessageAndButton(cashier, delta, popup_cancelled));
            return;
        }
        LoggerController.Error("no cashier loaded! can't create Insufficient Funds Popup, showing auto message instead.");
        ShowAutoMessagePopup("Not enough coins to play", 3.5f, AddMode.DontShowIfPopupShown, () => close_delegate?.Invoke(), Depths.Notice);
    }

    public void ShowItemConfirmationPopup(AddMode addMode, bool autoAccept, Action? acceptAction, PopupClosedDelegate? close_delegate) =>
        Show<ItemPurchaseConfirmationPopup>(addMode, close_delegate, popup =>
        {
            popup.OnAccept = acceptAction;
            popup.AutoAccept = autoAccept;
        });

    /// <summary>Asks the system whether the player may be tracked, and passes the answer on to the server. This platform shows no popup for it.</summary>
    public void ShowIDFAAuthorizationPopup(bool isInvokedFromAction)
    {
        if (isInvokedFromAction)
            HidePopup();
        TrackingManager.Instance.RequestATTAuthorization((status, advertisingId) =>
            CardGamesCommManager.Instance.UpdateUserIDFA(StateController.Instance.GetDeviceId(), advertisingId, (int)status, onResponse: null));
    }
}
