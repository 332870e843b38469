using common;
using common.controllers;
using common.ims.model;

namespace cardGames.piggy.controllers;

// Buys the piggy through the cashier, which also credits its coins and goods.
public sealed partial class PiggyController
{
    /// <summary>The package that was handed to the cashier, until its own outcome has come. Another package's outcome can end the flow before that.</summary>
    private string? awaitedPackage;

    /// <summary>Counts them, so that a fetch can tell whether its answer is older than one.</summary>
    private int purchases;

    /// <summary>Raised with the goods that were credited. The stored piggy falls asleep right afterwards.</summary>
    public event Action<IMSGoodsList>? PurchaseSuccessful;

    public event Action? PurchaseCancelled;

    /// <summary>True from the break button until the cashier's next outcome.</summary>
    public bool IsPiggyPurchaseFlow { get; private set; }

    /// <summary>A refusal raises <see cref="PurchaseCancelled"/> inside this call.</summary>
    public void PurchasePiggy()
    {
        var piggy = Piggy ?? throw new InvalidOperationException("There is no piggy to buy.");
        IsPiggyPurchaseFlow = true;
        awaitedPackage = piggy.PackageID;
        Popups.ShowWaitingIndication(CashierController.Instance, true);
        CashierController.Instance.BuyPackage(piggy.PackageID, new(imsMetaData: piggy.PackageMetaData), showPurchasePopup: false, AddMode.DontShowIfPopupShown);
    }

    // A late or restored payment comes at any time, so the controller always listens.
    private void FollowCashier()
    {
        var cashier = CashierController.Instance;
        cashier.PurchaseCompleted += OnPurchaseCompleted;
        cashier.PurchaseCanceled += OnPurchaseCanceled;
        AtEnd(() =>
        {
            cashier.PurchaseCompleted -= OnPurchaseCompleted;
            cashier.PurchaseCanceled -= OnPurchaseCanceled;
        });
    }

    private void OnPurchaseCompleted(string package, IMSGoodsList goods)
    {
        purchases++;
        if (package == awaitedPackage)
        {
            FinishPurchase(package, goods);
            return;
        }
        OnPurchaseCanceled(package);
        // Just after a login the piggy is still on its way, and may have left the server before this credit.
        var mayBePiggy = Piggy is { } piggy ? piggy.PackageID == package : IsPiggyActiveForUser && !IsLocked;
        if (mayBePiggy)
            RefreshPiggy();
    }

    private void FinishPurchase(string package, IMSGoodsList goods)
    {
        var popupWaits = IsPiggyPurchaseFlow && PurchaseSuccessful != null;
        IsPiggyPurchaseFlow = false;
        awaitedPackage = null;
        LoggerController.Write("piggy purchase success | " + package);
        if (popupWaits)
            Host.Raise(PurchaseSuccessful, goods);
        // It sleeps from now on, and not from the end of the break, which the player may never wait for.
        SetDummySleepingPiggy();
        if (!popupWaits)
            RefreshPiggy();
    }

    private void OnPurchaseCanceled(string package)
    {
        if (package == awaitedPackage)
            awaitedPackage = null;
        if (!IsPiggyPurchaseFlow)
            return;
        IsPiggyPurchaseFlow = false;
        Host.Raise(PurchaseCancelled);
        LoggerController.Warning("piggy purchase canceled | " + package);
    }
}
