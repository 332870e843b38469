using System.Collections;
using cardGames;
using cardGames.collectibles.controllers;
using cardGames.models;
using common.comm;
using common.controllers.purchase;
using common.ims;
using common.ims.model;
using common.models;
using Engine;
using platform;
using rummy.controllers;
using rummy.utils;
using rummy.views;
using Velmora.Bits.Minigame;

namespace common.controllers;

/// <summary>
/// Sells packages. Every purchase enters through <see cref="BuyPackage"/> and leaves through <see cref="OnPurchaseCompleted"/>,
/// which credits the goods, shows the result and tells the seller.
/// </summary>
public sealed class CashierController : Component, ICashierController
{
    public const string LatePaymentMessage = "Your purchase was initiated, coins balance will be updated when the transaction completes";

    private const double LongestLockSeconds = 15;
    private const double LockAfterOutcomeSeconds = 1;
    private const float LongestWaitingSeconds = 30;
    private const double MiniGameDelaySeconds = .1;
    private const int FailuresBeforeHelp = 3;

    private sealed record Purchase(string PackageId, PurchaseTrackingData TrackingData, bool ShowsPopup, AddMode AddMode);

    private Purchase? m_lastPurchase;
    private Engine.Timer? lockRelease;
    private PurchaseFailureReason? m_lastFailReason;
    private int m_numOfLastFailure;
    private MessagePopup? latePaymentMessage;
    private Routine? latePaymentNotice;

    /// <summary>The purchases that have begun and not ended. The lock can't tell: it opens by time, and stays shut a moment after the end.</summary>
    private int outcomesToCome;

    public static CashierController Instance => Singles.Get<CashierController>();

    public event Action<string, IMSGoodsList>? PurchaseCompleted;

    public event Action<string>? PurchaseCanceled;

    public Template DefaultCashierTemplate => Host.Templates.Find("DefaultCashier");

    public bool IsPurchaseLocked { get; private set; }

    private static CardGamesPopupManager Popups => CardGamesPopupManager.Instance;

    private static CommonUser Player => ModelManager.Instance.GetUser() ?? throw new InvalidOperationException("Nothing can be bought before the login.");

    private bool ShowsPopup => m_lastPurchase?.ShowsPopup ?? true;

    protected override void OnCreated() => Singles.Newest(this);

    protected override void OnStarted()
    {
        var purchases = PurchaseController.Instance;
        purchases.OnPurchaseCompletedCallback += OnPurchaseCompleted;
        AtEnd(() => purchases.OnPurchaseCompletedCallback -= OnPurchaseCompleted);
    }

    public void BuyPackage(string packageId, PurchaseTrackingData purchaseTrackingData, bool showPurchasePopup = true, AddMode purchasePopupAddMode = AddMode.ShowAndRemove)
    {
        var isBanned = Player.Account_Status is CommonUser.AccountStatus.BanFromPurchase or CommonUser.AccountStatus.BanFromVideoAndPurchase;
        if (isBanned)
            Popups.ShowBanUserPopup(AddMode.ShowAndRemove, CommonUser.AccountStatus.BanFromPurchase);
        if (isBanned || IsPurchaseLocked)
        {
            Refuse(packageId);
            return;
        }
        m_lastPurchase = new(packageId, purchaseTrackingData, showPurchasePopup, purchasePopupAddMode);
        IsPurchaseLocked = true;
        ReleaseLockAfter(LongestLockSeconds);
        outcomesToCome++;
        Popups.ShowWaitingIndication(true, LongestWaitingSeconds);
        TrackingManager.Instance.LogAnalyticsEvent("Purchase_start", null);
        PurchaseController.Instance.MakePurchase(packageId, CommManager.Instance.LoginToken ?? "", purchaseTrackingData);
    }

    /// <summary>Repeats the last purchase that has begun, if there was one.</summary>
    public void BuyPackageAgain()
    {
        if (m_lastPurchase is { } last)
            BuyPackage(last.PackageId, last.TrackingData, last.ShowsPopup, last.AddMode);
    }

    public void OnPurchaseCompleted(PurchaseOutcome outcome)
    {
        LoggerController.Write($"Cashier Controller: On Purchase Completed - {outcome}", LoggerController.Module.IAP);
        if (!outcome.Recovery)
            outcomesToCome = Math.Max(0, outcomesToCome - 1);
        // A restored payment must not take sign and lock from a purchase that is running.
        if (outcomesToCome == 0)
        {
            ReleaseLockAfter(LockAfterOutcomeSeconds);
            Popups.ShowWaitingIndication(false, 0);
        }
        if (outcome.Result is { } result)
            Succeed(outcome, result);
        else
            Fail(outcome);
    }

    /// <summary>The closed callback of every result popup. It also runs when such a popup is covered or closes late, during another purchase.</summary>
    public void PurchaseAnswerPopupClosed()
    {
        if (outcomesToCome == 0)
            ReleaseLockAfter(0);
    }

    /// <summary>The seller waits for an event. If a purchase is running, its outcome will be that event.</summary>
    private void Refuse(string packageId)
    {
        if (outcomesToCome > 0)
            return;
        Popups.ShowWaitingIndication(false, 0);
        Host.Raise(PurchaseCanceled, packageId);
    }

    private void ReleaseLockAfter(double seconds)
    {
        lockRelease?.Cancel();
        lockRelease = Delay(seconds, () => IsPurchaseLocked = false, Clock.Real);
    }

    private void Succeed(PurchaseOutcome outcome, PurchaseResult result)
    {
        if (result.Cashier != null)
        {
            ModelManager.Instance.SetCashier(result.Cashier);
            IMSController.Instance.POGDuplicationRemover();
        }
        // The popup compares the new balance with the player's, so it comes first. If it fails, the goods are credited all the same.
        Host.Guard(() => ShowResult(result, outcome.Recovery), this, "showing a purchase");
        Player.SetCoins(result.NewCoinsBalance);
        Credit(result.Goods);
        if (Player.User_type == CommonUser.UserType.NonPaying)
        {
            Player.User_type = CommonUser.UserType.Paying;
            TrackingManager.Instance.TrackEvent("First_deposit", null);
        }
        m_numOfLastFailure = 0;
        m_lastFailReason = null;
        Host.Raise(PurchaseCompleted, outcome.PackageId, result.Goods);
        TrackingManager.Instance.LogAnalyticsEvent("Purchase_success", null);
    }

    /// <summary>No seller waits for a restored purchase, so it always has its popup, and that replaces no other.</summary>
    private void ShowResult(PurchaseResult result, bool isRecovery)
    {
        if (isRecovery)
        {
            latePaymentNotice?.Stop();
            Run(AfterSearch(ShowRestored));
        }
        else if (ShowsPopup)
        {
            Show(m_lastPurchase?.AddMode ?? AddMode.ShowAndKeep);
        }

        void Show(AddMode addMode) => Popups.ShowPurchasePopup(addMode, result.NewCoinsBalance, result.Goods, isRecovery, PurchaseAnswerPopupClosed);

        void ShowRestored()
        {
            Show(AddMode.ShowAndKeep);
            if (latePaymentMessage.IsAlive())
                Popups.HidePopup(latePaymentMessage);
        }
    }

    /// <summary>Tells the player of a payment that comes late. Over the search for an opponent it would hide who is found, so it waits for the search to end.</summary>
    private static IEnumerator AfterSearch(Action show)
    {
        if (IsOnTheWayToTable())
            yield return Wait.While(IsOnTheWayToTable);
        show();
    }

    private static bool IsOnTheWayToTable() =>
        Popups.IsPopupOfTypeGoingToBeShown<SearchingForPlayerPopup>() || AsyncSceneLoader.Instance.IsLoading;

    private void Credit(IMSGoodsList goods)
    {
        goods.CreditVouchers();
        goods.CreditItems();
        CardGamesCollectiblesController.Instance.NewPacksAdded(goods.PackCount());
        goods.AnnounceFirstDeck(atOnce: true);
        if (goods.TopicalHearts.Count > 0)
            NewTopicalsController.instance.NewTopicalKeysReceived(goods.TopicalHearts);
        goods.CreditTickets();
        goods.CreditGems();
        if (goods.MiniGameGems.Count == 0)
            return;
        Action next = goods is { CountOfGoods: 1, CoinsValue: 0 } ? OpenMiniGame : ShowGems;
        Popups.OnLastPopupClosed -= next;
        Popups.OnLastPopupClosed += next;
    }

    private void OpenMiniGame()
    {
        Popups.OnLastPopupClosed -= OpenMiniGame;
        Delay(MiniGameDelaySeconds, RummyMiniGameController.Instance.OpenMiniGame);
    }

    private void ShowGems()
    {
        Popups.OnLastPopupClosed -= ShowGems;
        Popups.Lobby_Gems_Balance?.Amount = MiniGameModel.Instance.SecondaryItemCurrency.balance;
    }

    private void Fail(PurchaseOutcome outcome)
    {
        if (outcome.LatePayment)
        {
            latePaymentNotice = Run(AfterSearch(() =>
                latePaymentMessage = Popups.ShowMessagePopup(LatePaymentMessage, AddMode.ShowAndKeep, close_delegate: PurchaseAnswerPopupClosed)));
        }
        else
        {
            SetLastFailureReason(outcome.FailReason);
            Popups.ShowPurchaseFailedPopup(outcome.FailReason, thirdAttempt: m_numOfLastFailure >= FailuresBeforeHelp || !ShowsPopup, PurchaseAnswerPopupClosed);
        }
        Host.Raise(PurchaseCanceled, outcome.PackageId);
    }

    private void SetLastFailureReason(PurchaseFailureReason? reason)
    {
        m_numOfLastFailure = reason == m_lastFailReason ? m_numOfLastFailure + 1 : 1;
        m_lastFailReason = reason;
    }
}
