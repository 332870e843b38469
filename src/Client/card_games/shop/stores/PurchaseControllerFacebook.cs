/*
 * Opens an invoice, then the payment dialog, and has a successful payment credited. The attempt
 * and its invoice id travel through the callbacks instead of fields, so each answer is matched to
 * its own purchase. An answer without success closes the invoice, if invoices are in use, and
 * fails the attempt.
 */
using common.facebook;
using platform;

namespace common.controllers.purchase;

/// <summary>Sells packages through the social network's payment dialog, for a build that runs in the network's own pages.</summary>
public sealed class PurchaseControllerFacebook : PurchaseController
{
    private const int InvoiceCanceled = 4;
    private const int InvoiceFailed = 10;

    public override void MakePurchase(string packageId, string loginToken, PurchaseTrackingData purchaseTrackingData)
    {
        var attempt = new Attempt(packageId, purchaseTrackingData);
        OpenInvoice(attempt, invoiceId => FacebookPurchase(attempt, loginToken, invoiceId));
    }

    private void FacebookPurchase(Attempt attempt, string loginToken, string? invoiceId)
    {
        FacebookController.Instance.PurchaseItem(attempt.PackageId, loginToken, m_cashier?.CashierVersion ?? "", attempt.TrackingData, OnAnswer);

        void OnAnswer(bool success, bool canceled, bool latePayment, string? paymentId, string? signedRequest)
        {
            if (success)
            {
                Credit(new(signedRequest ?? "", paymentId ?? "", attempt.PackageId, invoiceId, attempt.TrackingData), attempt, end =>
                {
                    // A paid purchase fails here only if the credit was refused; other ends pass
                    // without a report from this callback.
                    if (end == CreditEnd.Refused)
                        Fail(attempt, PurchaseFailureReason.PurchasingUnavailable, latePayment);
                });
                return;
            }
            // Nothing waits for this update, so the failure is reported whether or not it
            // succeeds.
            if (m_useInvoices)
                m_purchaseServer.UpdatePurchaseInvoice(invoiceId, paymentId, canceled ? InvoiceCanceled : InvoiceFailed, onComplete: null);
            Fail(attempt, canceled ? PurchaseFailureReason.UserCancelled : PurchaseFailureReason.Unknown, latePayment);
        }
    }
}
