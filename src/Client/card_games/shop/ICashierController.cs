using common.ims.model;
using Engine;

namespace common.controllers;

/// <summary>What the popups that sell packages need of the cashier.</summary>
public interface ICashierController
{
    /// <summary>Raised with the package's id and its goods once they are credited. A late or restored payment raises it too, so check the id.</summary>
    event Action<string, IMSGoodsList>? PurchaseCompleted;

    /// <summary>Raised with the package's id after any other outcome, also within <see cref="BuyPackage"/>.</summary>
    event Action<string>? PurchaseCanceled;

    /// <summary>The plain store, for a cashier that has no template of its own.</summary>
    Template DefaultCashierTemplate { get; }

    /// <param name="showPurchasePopup">False if the seller takes the result, to show it himself. Then a failure offers help in place of another try.</param>
    void BuyPackage(string packageId, PurchaseTrackingData purchaseTrackingData, bool showPurchasePopup = true, AddMode purchasePopupAddMode = AddMode.ShowAndRemove);
}
