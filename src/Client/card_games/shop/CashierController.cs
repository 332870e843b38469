using System.Collections;
using cardGames;
using cardGames.models;
using common.comm;
using common.controllers.purchase;
using common.ims;
using common.ims.model;
using common.models;
using common.utils;
using Engine;
using platform;
using rummy.controllers;

namespace common.controllers;

/// <summary>
/// Sells packages. Every purchase enters through <see cref="BuyPackage"/> and leaves through <see cref="OnPurchaseCompleted"/>, which credits
/// the goods and tells the seller. Then <see cref="ShowResults"/> shows what no seller has taken.
/// </summary>
public sealed class CashierController : Component, ICashierController
{
    public const string LatePaymentMessage = "Your purchase was initiated, coins balance will be updated when the transaction completes";

    private const double LongestLockSeconds = 15;
    private const double LockAfterOutcomeSeconds = 1;
    private const float LongestWaitingSeconds = 30;
    private const int FailuresBeforeHelp = 3;

    /// <param name="Seller">The popup whose place the result takes; null if it takes none.</param>
    private sealed record Purchase(string PackageId, PurchaseTrackingData TrackingData, bool ShowsPopup, AddMode AddMode, PopupBase? Seller);

    private readonly List<UnseenPurchase> untakenResults = [];

    private Purchase? m_lastPurchase;
    private Engine.Timer? lockRelease;
    private PurchaseFailureReason? m_lastFailReason;
    private int m_numOfLastFailure;
    private MessagePopup? latePaymentMessage;

    /// <summary>The player has still to hear that his payment takes longer.</summary>
    private bool isPaymentLate;

    /// <summary>The purchases that have begun and not ended. The lock can't tell: it opens by time, and stays shut a moment after the end.</summary>
    private int outcomesToCome;

    public static CashierController Instance => Singles.Get<CashierController>();

    public event Action<string, IMSGoodsList>? PurchaseCompleted;

    public event Action<string>? PurchaseCanceled;

    public Template DefaultCashierTemplate => Host.Templates.Find("DefaultCashier");

    public bool IsPurchaseLocked { get; private set; }

    private static CardGamesPopupManager Popups => CardGamesPopupManager.Instance;

    private static CommonUser Player => ModelManager.Instance.GetUser() ?? throw new InvalidOperationException("Nothing can be bought before the login.");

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
        var seller = purchasePopupAddMode == AddMode.ShowAndRemove ? Popups.GetOpenPopup : null;
        m_lastPurchase = new(packageId, purchaseTrackingData, showPurchasePopup, purchasePopupAddMode, seller);
        IsPurchaseLocked = true;
        ReleaseLockAfter(LongestLockSeconds);
        outcomesToCome++;
        Popups.ShowWaitingIndication(this, true, LongestWaitingSeconds);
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
            Popups.ShowWaitingIndication(this, false);
        }
        if (outcome.Result is { } result)
            Succeed(outcome, result);
        else
            Fail(outcome);
    }

    /// <summary>
    /// For a seller who shows the result himself, while <see cref="PurchaseCompleted"/> is raised with these goods. He must do it however he ends:
    /// <see cref="UnseenPurchase.Show"/> is for what he can't show any more.
    /// </summary>
    public UnseenPurchase? TakeResult(IMSGoodsList goods) => Take(result => result.Goods == goods);

    /// <summary>The same for the offer that multiplies a marked package.</summary>
    public UnseenPurchase? TakeMarkedResult() => Take(result => result.Goods.MGAP);

    /// <summary>Opens the messages that follow a purchase, of which one may take its result, and then shows what nobody has taken.</summary>
    public void ShowResults()
    {
        isPaymentLate = false;
        OpenWithResults(OpenResults);
    }

    /// <summary>Opens what follows a purchase, at once or, where its result waits for the lobby, after that.</summary>
    public void OpenWithResults(Action open) => WhenVisible(open, untakenResults.Exists(result => result.IsRestored));

    /// <summary>For a payment whose goods have come with a login, because that has overtaken the answer with the result.</summary>
    public void ShowEarlierCredit(IMSGoodsList goods)
    {
        untakenResults.Add(new(this, goods, seller: null) { IsRestored = true });
        ShowResults();
    }

    /// <summary>The closed callback of every result popup. It also runs when such a popup is covered or closes late, during another purchase.</summary>
    public void PurchaseAnswerPopupClosed()
    {
        if (outcomesToCome == 0)
            ReleaseLockAfter(0);
    }

    /// <summary>For <see cref="UnseenPurchase"/>.</summary>
    internal void OpenResult(UnseenPurchase result, IMSGoodsList goods) => WhenVisible(() =>
    {
        // By now the player has the new balance. The popup flies coins if it is told another one.
        var balance = result.UnseenCoins == null ? Player.GetCoins() : 0;
        result.IsSeen = true;
        Popups.ShowPurchasePopup(AddMode.ShowAndKeep, balance, goods, result.IsRestored, PurchaseAnswerPopupClosed);
        Popups.HidePopup(result.Seller);
    }, result.IsRestored);

    private void OpenResults()
    {
        IMSController.Instance.TriggerEvent(IMSController.EVENT_SUCCESS_DEPOSIT, deleteAfterTriggering: true);
        while (Take(_ => true) is { } result)
        {
            if (result.Goods.MGAP && !result.IsRestored)
                LoggerController.Error("MGAP purchase found but no IMS MGAP popup exists!");
            result.Show();
        }
        // This news is out of date.
        Popups.HidePopup(latePaymentMessage);
    }

    private void TellOfLatePayment()
    {
        if (isPaymentLate)
            latePaymentMessage = Popups.ShowMessagePopup(LatePaymentMessage, AddMode.ShowAndKeep, close_delegate: PurchaseAnswerPopupClosed);
    }

    /// <summary>The seller waits for an event. If a purchase is running, its outcome will be that event.</summary>
    private void Refuse(string packageId)
    {
        if (outcomesToCome > 0)
            return;
        Popups.ShowWaitingIndication(this, false);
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
        var shown = Player.ShownCoins;
        var hasNewCoins = result.Goods.GiveToPlayer(result.NewCoinsBalance);
        var isOfEarlierPurchase = outcome.Recovery && outcome.PackageId != m_lastPurchase?.PackageId;
        untakenResults.Add(new(this, result.Goods, isOfEarlierPurchase ? null : m_lastPurchase?.Seller)
        {
            IsRestored = outcome.Recovery,
            UnseenCoins = hasNewCoins ? Player.TakeUnseenCoins(this, result.Goods.CoinsValue, shown) : null,
        });
        // A frame later the payment's result is there, and the game waits until the player has closed that.
        if (result.Goods is { MiniGameGems.Count: > 0, CountOfGoods: 1, CoinsValue: 0 })
            InvokingUtils.InvokeNextFrame(RummyMiniGameController.Instance.OpenMiniGame, this);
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

    private UnseenPurchase? Take(Predicate<UnseenPurchase> isWanted)
    {
        var found = untakenResults.Find(isWanted);
        if (found != null)
            untakenResults.Remove(found);
        return found;
    }

    /// <summary>
    /// Opens news of a payment. A login or a change of scene would take them away again, and over the search for an opponent they would hide who
    /// is found: then they wait for the lobby. So do those of a late payment, for which nobody waits at a table. A minimised window opens them
    /// only when the player is back, because a long absence ends in a login.
    /// </summary>
    private void WhenVisible(Action open, bool isLate = false)
    {
        if (Host.IsInBackground)
            Run(OpenAfterReturn());
        else if (PurchaseController.CanShowResults && (LobbyController.Instance.IsLobbyScene || !isLate))
            open();
        else
            PopupTiming.Instance.Owe(open, comesOnce: true);

        IEnumerator OpenAfterReturn()
        {
            yield return Wait.While(() => Host.IsInBackground);
            WhenVisible(open, isLate);
        }
    }

    private void Fail(PurchaseOutcome outcome)
    {
        if (outcome.LatePayment)
        {
            isPaymentLate = true;
            WhenVisible(TellOfLatePayment);
        }
        else if (!outcome.IsExplained)
        {
            SetLastFailureReason(outcome.FailReason);
            var offersHelp = m_numOfLastFailure >= FailuresBeforeHelp || m_lastPurchase is { ShowsPopup: false };
            WhenVisible(() => Popups.ShowPurchaseFailedPopup(outcome.FailReason, thirdAttempt: offersHelp, PurchaseAnswerPopupClosed));
        }
        Host.Raise(PurchaseCanceled, outcome.PackageId);
    }

    private void SetLastFailureReason(PurchaseFailureReason? reason)
    {
        m_numOfLastFailure = reason == m_lastFailReason ? m_numOfLastFailure + 1 : 1;
        m_lastFailReason = reason;
    }
}
