using System.Collections;
using System.Text.Json.Nodes;
using cardGames.models;
using common.comm;
using common.ims;
using common.utils;
using Engine;

namespace common.controllers.purchase;

// Fetches the cashier anew when the server has said that it will change.
public abstract partial class PurchaseController
{
    private const int CashierEvent = 32;

    // These seconds are added, so that the server has changed its offers and not all clients ask at once.
    private const int LeastSecondsAdded = 10;
    private const int RandomSecondsAdded = 45;

    private Routine? updateTimer;

    /// <summary>The seconds until the next refresh; 0 if none is planned.</summary>
    public double TimeUntilUpdate { get; private set; }

    /// <summary>For testers: refreshes the cashier at once.</summary>
    public void TestUpdateIMS() => updatePurcherRequest();

    private void CheckTimeToUpdate()
    {
        updateTimer?.Stop();
        TimeUntilUpdate = 0;
        var interval = m_cashier?.IntervalTimer > 0 ? m_cashier.IntervalTimer : (double?)(m_cashier?.TimerData?.Expires - Host.Time.Now.ToUnixTimeSeconds());
        if (interval is not > 0)
            return;
        TimeUntilUpdate = interval.Value + LeastSecondsAdded + Host.Random.Next(RandomSecondsAdded);
        updateTimer = Run(CountToRefresh());
    }

    /// <summary>Follows the wall clock, so that time in which the program stood still counts too.</summary>
    private IEnumerator CountToRefresh()
    {
        var due = Host.Time.Now.ToUnixTimeMilliseconds() / 1000.0 + TimeUntilUpdate;
        while (TimeUntilUpdate > 0 || CashierController.Instance.IsPurchaseLocked)
        {
            yield return Wait.Seconds(1, Clock.Real);
            TimeUntilUpdate = Math.Max(0, due - Host.Time.Now.ToUnixTimeMilliseconds() / 1000.0);
        }
        updatePurcherRequest();
    }

    private void updatePurcherRequest()
    {
        var server = CommManager.Instance;
        // A login is under way, and brings its own cashier.
        if (server.LoginToken == RestClient.INVALID_LOGIN_TOKEN)
            return;
        Log("Sending Update Purchaser Request - IMSPullRequest");
        server.IMSPullRequest(CashierEvent, (success, answer, reason) =>
        {
            Log($"Sending Update Purchaser Request - IMSPullRequest with result: {success}");
            if (success)
                TakeRefresh(answer.Member("ims").Member("ims") as JsonObject);
            else if (reason != NoAnswer.SessionOver)
                ConnectionErrorHandler.ShowInternetConnectionErrorMessage(success, updatePurcherRequest);
        });
    }

    private void TakeRefresh(JsonObject? messages)
    {
        IMSController.Instance.ParseIMSData(messages, fireChangeEvent: true);
        InitPurchaser(ModelManager.Instance.GetCashier(), CommManager.Instance, IMSController.Instance, ServerWantsInvoices);
        PopupManager.Instance.RefreshCashier();
    }
}
