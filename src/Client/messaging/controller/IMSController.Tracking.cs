/*
 * Fills the tracking object of a zone or a cashier with the facts of an impression or a click, and
 * posts it compressed to the address that the game's class supplies. The Fire methods check the
 * tracking flags, add their keys and hand over to Post, which they don't wait for. Depending on an
 * experiment, an impression is also reported by a second route, through CommManager or the store's
 * hook.
 */
using System.Text.Json.Nodes;
using common.comm;
using common.ims.model;
using common.models;
using common.utils;
using Engine;

namespace common.ims;

/// <summary>Reports impressions and clicks. The keys of a post stay in the tracking object, so later posts repeat them.</summary>
public abstract partial class IMSController
{
    private const string ImpressionRequestExperiment = "20";
    /// <summary>
    /// Sent as "lt" in place of a duration. A negative number can't be mistaken for a real loading
    /// time.
    /// </summary>
    private const int LoadedFromCacheTime = -1;

    /// <summary>Banners report impressions and clicks only while this setting is on.</summary>
    public static bool TracksBanners => LocalDataController.instance.GetSettingAsBool("BannersImpressionTracking", false);

    private static bool SendsImpressionRequests => ExperimentsManager.Instance.GetValue(ImpressionRequestExperiment) == 0;

    public abstract string GetImpressionsTrackingURL();

    public abstract string GetClicksTrackingURL();

    /// <summary>A hook for the store's impression, which this game doesn't use.</summary>
    public virtual void SendImpressionTrackingToServer(string metadata) { }

    public void FireImpressionTracking(IMSInteractionZone iZone)
    {
        // For a zone this flag governs the post alone, and the request below depends only on the
        // experiment. For a cashier the flag governs both.
        if (iZone.TrackImpressions)
        {
            if (iZone.TrackingData is { } data)
                AddImpressionKeys(data, iZone);
            Post(GetImpressionsTrackingURL(), iZone.TrackingData);
        }
        if (SendsImpressionRequests)
            CommManager.Instance.TrackImpression(iZone.Metadata);
    }

    /// <param name="actionId">The index of the pressed button.</param>
    public void FireClickTracking(IMSInteractionZone iZone, int actionId)
    {
        if (!iZone.TrackClicks)
            return;
        // Without tracking data the assignment is skipped, but the post still goes out, with an
        // empty text.
        iZone.TrackingData?["aId"] = actionId;
        Post(GetClicksTrackingURL(), iZone.TrackingData);
    }

    public void FireImpressionTracking(Cashier cashier)
    {
        if (!cashier.TrackImpressions)
            return;
        cashier.TrackingData?["mDa"] = cashier.ImsMetadata;
        if (SendsImpressionRequests)
            SendImpressionTrackingToServer(cashier.ImsMetadata);
        Post(GetImpressionsTrackingURL(), cashier.TrackingData);
        LoggerController.Write($"Cashier impression to {GetImpressionsTrackingURL()}: {cashier.TrackingData?.ToJsonString()}");
    }

    public void FireClickTracking(Cashier cashier, CashierItem item)
    {
        if (!cashier.TrackClicks)
            return;
        cashier.TrackingData?["pId"] = item.Id;
        Post(GetClicksTrackingURL(), cashier.TrackingData);
    }

    private static void AddImpressionKeys(JsonObject data, IMSInteractionZone zone)
    {
        data["mDa"] = zone.Metadata;
        // A zone that has no opening event reports "0".
        data["eId"] = zone.OpeningEvent?.Id ?? "0";
        data["ts"] = DateUtils.UnixTimestamp();
        if (zone.LoadingStartTime is not { } start)
            return;
        // A zone that took 2.5 seconds to load reports 2.5, one from the cache -1, and one that
        // hasn't finished loading null.
        data["lt"] = zone.LoadedFromCache ? LoadedFromCacheTime : (zone.LoadingFinishTime - start)?.TotalSeconds;
        LoggerController.Write("NOWWW TIME: " + data["lt"]);
    }

    /// <summary>Sends the data once, as they are now. A failure is only logged.</summary>
    private async void Post(string address, JsonObject? data)
    {
        if (address == "")
            return;
        // The text is made before the first await, so keys that a later click or impression adds
        // can't change this post.
        var text = data?.ToJsonString() ?? "";
        var envelope = new JsonObject { ["d"] = GZipCompressor.CompressString(text) };
        var message = new WebMessage(address) { Body = WebBody.Json(envelope.ToJsonString()), Headers = { ["Cache-Control"] = "no-cache" } };
        var answer = await Host.Web.Send(message).For(this);
        // The component may have been destroyed while the answer was on its way.
        if (this.IsAlive())
            Log($"Tracking data sent, Data: {text}, Response code: {answer.Status}");
    }
}
