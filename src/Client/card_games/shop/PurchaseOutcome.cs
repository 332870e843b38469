using common.ims.model;
using common.models;
using platform;

namespace common.controllers.purchase;

/// <summary>What the server has credited for a payment.</summary>
/// <param name="Cashier">Null if the cashier stays as it is.</param>
public sealed record PurchaseResult(CoinBalance NewCoinsBalance, IMSGoodsList Goods, Cashier? Cashier);

/// <summary>How a purchase has ended.</summary>
public sealed record PurchaseOutcome(string PackageId)
{
    /// <summary>Null unless the purchase has succeeded.</summary>
    public PurchaseResult? Result { get; init; }

    public PurchaseFailureReason? FailReason { get; init; }

    /// <summary>A notice already tells the player why it has failed, such as that of a login elsewhere.</summary>
    public bool IsExplained { get; init; }

    /// <summary>The payment has begun and is not credited yet. If it ever is, a second outcome follows as a recovery.</summary>
    public bool LatePayment { get; init; }

    /// <summary>The success belongs to a payment that was made earlier, not to a purchase that somebody waits for.</summary>
    public bool Recovery { get; init; }

    public override string ToString() => $"package {PackageId}, success: {Result != null}, reason: {FailReason}, late: {LatePayment}, recovery: {Recovery}";
}
