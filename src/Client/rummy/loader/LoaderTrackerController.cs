using System.Collections;
using System.Text.Json.Nodes;
using common.utils;
using Engine;
using platform;

namespace common;

/// <summary>Reports the steps of the start by number, so that one can see where players give up. Nothing waits for it or fails with it.</summary>
public sealed class LoaderTrackerController : Component
{
    private int lastEventId;

    public static LoaderTrackerController instance => Singles.Get<LoaderTrackerController>();

    protected override void OnCreated() => Singles.First(this);

    /// <param name="isCheckLastEventID">Leaves out steps that don't lead further than this run has come.</param>
    public void TrackLoaderEvent(int eventId, bool isCheckLastEventID)
    {
        if (isCheckLastEventID)
        {
            if (eventId <= lastEventId)
                return;
            lastEventId = eventId;
        }
        var deviceId = FindDeviceId();
        LoggerController.Write($"Event #{eventId}LoaderEventTime: {Host.Time.Real:0.###} deviceID: {deviceId}");
        if (Platform.Current.Servers == ServerAddresses.None)
            return;
        Run(Send(new()
        {
            ["ver"] = FormatUtils.VersionToVersionCode(Platform.Current.AppVersion),
            ["plm"] = GetPlatformCode(),
            ["iNu"] = (Host.Preferences.GetInt("LoaderTracking_seen_lobby") != 1).ToInt(),
            ["eId"] = eventId,
        }, deviceId));
    }

    public int GetPlatformCode() => StateController.PlatformCode;

    private string FindDeviceId()
    {
        if (StateController.Instance.GetDeviceId() is { Length: > 0 } known)
            return known;
        var stored = Host.Preferences.GetText("device_id");
        LoggerController.Secrets.Add(stored);
        return stored;
    }

    private IEnumerator Send(JsonObject report, string deviceId)
    {
        // The id lets its reader log in: only the server may see it whole.
        report["dId"] = LoggerController.Secrets.Hide(deviceId);
        Host.Log.Info("Sending loader tracking event: " + report.ToJsonString());
        report["dId"] = deviceId;
        var message = new WebMessage(MultiAppManager.AppModel?.IDS.LoaderTracking ?? "")
        {
            Headers = { ["Cache-Control"] = "no-cache" },
            Body = WebBody.Json(report.ToJsonString()),
        };
        var request = Host.Web.Send(message);
        yield return request.AsTask();
        var answer = request.Answer!;
        if (answer.Succeeded)
            Host.Log.Info("Received loader tracking event: " + LoggerController.Secrets.Hide(answer.Text));
        else if (answer.Result != WebResult.Cancelled)
            Host.Log.Warning("Error sending loader tracking event: " + answer.Error);
    }
}
