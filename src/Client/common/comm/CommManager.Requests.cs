using System.Text.Json.Nodes;
using common.ims.model;
using common.utils;

namespace common.comm;

public abstract partial class CommManager
{
    /// <summary>The server notes that a purchase begins; its number connects what follows.</summary>
    /// <param name="purchaseCompleted">With the invoice's number, or the reason why there is no answer.</param>
    public void CreatePurchaseInvoice(string packageId, string imsMetaData, Action<bool, string?, NoAnswer?>? purchaseCompleted)
    {
        m_client.SendRequest(new("createPurchaseInvoice", new() { ["pId"] = packageId, ["mDa"] = imsMetaData }, SignRequest: true) { Tries = Tries.Once, Ended = Read });

        void Read(bool success, JsonNode? answer, NoAnswer? reason) => purchaseCompleted?.Invoke(success, success ? answer.TextOrNull("iId") : null, reason);
    }

    /// <summary>Asks the server to credit a payment. It may be asked any number of times, and credits it once.</summary>
    /// <param name="onComplete">Runs exactly once.</param>
    public abstract void ValidatePurchase(PaidPurchase paid, Action<CreditAnswer> onComplete);

    public void UpdatePurchaseInvoice(string? invoiceId, string? transId, int status, Action<bool>? onComplete) => SendSigned(
        "updatePurchaseInvoice",
        new() { ["iId"] = invoiceId, ["eId"] = "C", ["tId"] = transId, ["sts"] = status, ["msg"] = "" },
        (success, _) => onComplete?.Invoke(success));

    public void TrackImpression(string imsMetaData) =>
        SendSigned("trackImsImpression", new() { ["mDa"] = imsMetaData }, (success, _) => Log($"trackImsImpression: {success}"));

    /// <summary>Asks what messages an event has for the player.</summary>
    /// <param name="respDelegate">Tells the player of a failure.</param>
    public void IMSPullRequest(int eventID, RequestEnded? respDelegate) =>
        m_client.SendRequest(new("ims", new() { ["eId"] = eventID }) { Tries = Tries.Once, Ended = respDelegate });

    public void VideoImpression(int userId, int videoStart, int status, IMSInteractionZone? iZone, string? errorMsg)
    {
        if (!LocalDataController.instance.GetSettingAsBool("SendVideoImpressionData", false))
            return;
        var body = new JsonObject { ["uId"] = userId, ["vSe"] = videoStart, ["sts"] = status };
        if (errorMsg != null)
            body["msg"] = errorMsg;
        if (iZone != null)
            body["mDa"] = iZone.Metadata;
        Send("trackVideoImpressions", body);
    }

    private protected void Send(string command, JsonObject body, ResponseDelegate? completed = null) => m_client.SendRequest(new(command, body, completed));

    private protected void SendSigned(string command, JsonObject body, ResponseDelegate? completed = null) =>
        m_client.SendRequest(new(command, body, completed, SignRequest: true));

    private protected static void Log(string text, LoggerController.LogLevel level = LoggerController.LogLevel.Log) =>
        LoggerController.Write(text, LoggerController.Module.Comm, level);
}
