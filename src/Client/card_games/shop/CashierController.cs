using Engine;

namespace common.controllers;

/// <summary>Why the store did not sell a package.</summary>
public enum PurchaseFailureReason
{
    PurchasingUnavailable = 0,
    ExistingPurchasePending = 1,
    ProductUnavailable = 2,
    SignatureInvalid = 3,
    UserCancelled = 4,
    PaymentDeclined = 5,
    DuplicateTransaction = 6,
    Unknown = 7,
}

/// <summary>What the popups that sell packages need of the cashier.</summary>
public interface ICashierController;

/// <summary>Sells the store's packages.</summary>
public sealed class CashierController : Component, ICashierController
{
    public static CashierController Instance => Singles.Get<CashierController>();

    protected override void OnCreated() => Singles.First(this);
}
