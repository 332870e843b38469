/*
 * Sends a story or a purchase to the social network through Network, each built around a page
 * address made by CanvasAddress. A share reports straight to its own callback. PurchaseItem
 * instead parks its callback in a field, and OnPaymentEnded takes it out again when the payment
 * ends and turns the result into success, cancellation, late payment or failure.
 */
using System.Text.Json.Nodes;
using common.utils;
using platform;

namespace common.facebook;

// What links to the game's pages in the social network: stories and payments.
public sealed partial class FacebookControllerImpl
{
    private PurchaseItemCallback? m_purchase_item_callback;

    public override void Share(string og_action, string title, string description, string imageUrl, Action<bool>? callback)
    {
        var link = CanvasAddress("og/og_share.php", ("title", title), ("desc", description), ("type", og_action), ("image", imageUrl));
        LoggerController.Write("Facebook OG share url: " + link);
        // A null result counts as a failed share, just as one with an error text does.
        Network.FeedShare(link, result => callback?.Invoke(result is { Error: "" }));
    }

    public override void PurchaseItem(string itemId, string loginToken, string cashierVersion, object? purchaseTrackingData, PurchaseItemCallback callback)
    {
        // Stored before Pay is called, so that OnPaymentEnded finds it however soon the answer
        // comes.
        m_purchase_item_callback = callback;
        var product = CanvasAddress("gameProduct.php", ("oId", itemId), ("v", cashierVersion));
        var requestId = new JsonObject { ["oId"] = itemId, ["ltn"] = loginToken, ["rId"] = Host.Time.Now.LocalDateTime.Ticks.ToString() };
        Network.Pay(new(product, "purchaseitem", Quantity: 1, requestId.ToJsonString()), OnPaymentEnded);
        LoggerController.Write("Canvas.Pay invoked with product: " + product);
    }

    /// <summary>
    /// Values are escaped, but the page and the names go in as they are. For example, ("oId", "a
    /// b") and ("v", "2") end as ?oId=a%20b&amp;v=2.
    /// </summary>
    private string CanvasAddress(string page, params (string Name, string Value)[] query) =>
        $"{FBBaseUrl}/{page}?{query.Select(pair => $"{pair.Name}={Uri.EscapeDataString(pair.Value)}").Join("&")}";

    private void OnPaymentEnded(SocialResult? result)
    {
        if (result is null or { RawResult: "" })
            throw new InvalidOperationException("Canvas.Pay Empty Response");
        var callback = Take(ref m_purchase_item_callback);
        var json = result.Json;
        var status = json.Text("status");
        void Fail(bool canceled = false, bool latePayment = false) => callback?.Invoke(success: false, canceled, latePayment, null, null);
        // Tested before the error, so a cancelled payment that also carries an error text is
        // reported as cancelled.
        if (result.Cancelled)
        {
            LoggerController.Write("Canvas.Pay Canceled: " + result.RawResult);
            Fail(canceled: true);
        }
        else if (result.Error != "")
        {
            LoggerController.Error("Canvas.Pay Error: " + result.Error);
            Fail();
        }
        else if (status is "" or "failed" or "initiated")
        {
            // An "initiated" payment is no success yet, but latePayment lets the caller tell it
            // from one that failed.
            Fail(latePayment: status == "initiated");
        }
        else
        {
            // Has to precede the next line, which writes the raw answer to the log.
            LoggerController.Secrets.Add(json.Text("signed_request"));
            LoggerController.Write("Canvas.Pay Successful: " + result.RawResult);
            callback?.Invoke(success: true, canceled: false, latePayment: false, json.Text("payment_id"), json.Text("signed_request"));
        }
    }
}
