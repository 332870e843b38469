using platform;

namespace common;

/// <param name="failReason">Counts only without success.</param>
/// <param name="recovery">The payment is to be reported later, as a restored one.</param>
public delegate void EditorPurchaseClosed(bool success, PurchaseFailureReason failReason, bool recovery);

public abstract partial class PopupManager
{
    private const int RestoredOutcome = 1;

    /// <summary>Opens the payment dialog for the editor's store, with a choice of how the payment ends. It lies beside the stack.</summary>
    public void ShowEditorPurchasePopup(string packageId, EditorPurchaseClosed OnClose)
    {
        string[] successes = ["Succeeds", "Is restored later"];
        var reasons = Enum.GetValues<PurchaseFailureReason>();
        var dialog = Host.Templates.Open<PaymentDialog>(Node);
        dialog.OfferOutcomes([.. successes, .. reasons.Select(reason => reason.ToString())]);
        dialog.Show(packageId, "Test purchase", Pay, cancel: () => OnClose(success: false, PurchaseFailureReason.UserCancelled, recovery: false));

        void Pay()
        {
            var chosen = dialog.m_outcome.Chosen;
            dialog.Node.DestroyNow();
            if (chosen < successes.Length)
                OnClose(success: true, PurchaseFailureReason.Unknown, recovery: chosen == RestoredOutcome);
            else
                OnClose(success: false, reasons[chosen - successes.Length], recovery: false);
        }
    }
}
