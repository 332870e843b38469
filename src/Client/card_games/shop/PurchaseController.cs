using common.comm;
using common.ims;
using common.models;
using Engine;

namespace common.controllers.purchase;

/// <summary>Buys the packages of the cashier.</summary>
public class PurchaseController : Component
{
    public static PurchaseController Instance => Singles.Get<PurchaseController>();

    protected override void OnCreated() => Singles.First(this);

    /// <summary>Takes the new cashier, if there is one, and restarts the timer that refreshes it.</summary>
    public virtual void UpdatePurchaser(Cashier? newCashier) => NotBuilt.Yet();

    public virtual void InitPurchaser(Cashier? cashier, CommManager purchaseServer, IMSController ims, bool useInvoices) => NotBuilt.Yet();
}
