using System.Text.Json.Nodes;
using common.models;
using Engine;
using platform;

namespace common.controllers;

/// <summary>The one place where the game reports to the services for analytics and install attribution. Their errors are logged and go no further.</summary>
public partial class TrackingManager : Component
{
    public enum AuthorizationStatus { NOT_DETERMINED = 0, RESTRICTED = 1, DENIED = 2, AUTHORIZED = 3 }

    private static readonly Dictionary<string, string> noParameters = [];

    private EventHandler? OnDeepLinkCallback;
    private bool mirrorsToAnalytics = true;
    private bool isAttributionStarted;
    private string? unsentUninstallToken;

    public static TrackingManager Instance => Singles.Get<TrackingManager>();

    /// <summary>Raised after each answer to <see cref="RequestATTAuthorization"/>.</summary>
    public event Action? AuthAnswerReceived;

    public string? Ios_app_id => MultiAppManager.AppModel?.IDS.IosAppId;

    private static IAttribution? Attribution => Platform.Current.Attribution;

    protected override void OnCreated() => Singles.First(this);

    protected override void OnStarted()
    {
        var settings = LocalDataController.instance;
        var attribution = Attribution;
        settings.AddRemoteSettingsLoadedListener(ReadSettings);
        attribution?.DeepLinkReceived += OnDeepLink;
        AtEnd(() =>
        {
            settings.RemoveRemoteSettingsLoadedListener(ReadSettings);
            attribution?.DeepLinkReceived -= OnDeepLink;
        });
    }

    /// <summary>Whether the player allows tracking. This platform never asks, so it is always 0, for not determined.</summary>
    public int GetATTAuthorizationStatus() => (int)AuthorizationStatus.NOT_DETERMINED;

    /// <summary>This platform has neither a prompt nor an advertising id, so the answer comes at once.</summary>
    /// <param name="onAuthResponse">Gets the status and the advertising id.</param>
    public void RequestATTAuthorization(Action<AuthorizationStatus, string?>? onAuthResponse)
    {
        LoggerController.Write("Requesting ATT authorization...");
        onAuthResponse?.Invoke(AuthorizationStatus.AUTHORIZED, null);
        Host.Raise(AuthAnswerReceived);
    }

    /// <summary>How the player came to the game, for the login. Only a build in a web page knows that, so it is null here.</summary>
    public JsonObject? GetTrackingInfo() => null;

    public void LogAnalyticsEvent(string name, IReadOnlyDictionary<string, string>? eventParams) =>
        Report($"the analytics event '{name}'", () => Platform.Current.Analytics?.LogEvent(name, eventParams ?? noParameters));

    public void SetUserProperties(CommonUser user) => Report("the user's properties", () =>
        Platform.Current.Analytics?.SetUser($"{user.GetID()}", new Dictionary<string, string>
        {
            ["Level"] = $"{user.GetLevel()}",
            ["UVS"] = $"{user.Uvs_level}",
            ["ActivityLevel"] = $"{user.Activity_level}",
        }));

    /// <summary>Runs at every login.</summary>
    /// <param name="onDeepLink">Replaces the handler of the login before.</param>
    public void StartAttribution(int userId, EventHandler? onDeepLink)
    {
        OnDeepLinkCallback = onDeepLink;
        Report("the start of the attribution", () => Attribution?.Start(MultiAppManager.AppModel?.IDS.AttributionAppKey ?? "", $"{userId}"));
        isAttributionStarted = true;
        SendUninstallToken();
    }

    /// <summary>Call it with each token of the service for push messages. One that comes early waits for the start of the attribution.</summary>
    public void RegisterUninstallToken(string? token)
    {
        if (string.IsNullOrWhiteSpace(token))
            return;
        unsentUninstallToken = token;
        SendUninstallToken();
    }

    /// <summary>Sends an attribution event, and the same to analytics unless a setting says no.</summary>
    public void TrackEvent(string eventName, IReadOnlyDictionary<string, string>? parameters)
    {
        SendAttribution(eventName, parameters ?? noParameters);
        if (mirrorsToAnalytics)
            LogAnalyticsEvent(eventName, parameters);
    }

    public void TrackEvents(IEnumerable<string> eventNames)
    {
        foreach (var name in eventNames)
        {
            LoggerController.Write("Sending attribution event " + name);
            TrackEvent(name, parameters: null);
        }
    }

    /// <summary>Reports revenue, to the attribution service alone.</summary>
    public void TrackPurchase(string priceUsd) =>
        SendAttribution("af_purchase", new Dictionary<string, string> { ["af_currency"] = "USD", ["af_revenue"] = priceUsd, ["af_quantity"] = "1" });

    /// <summary>Sends the attribution event unless it has been sent for this player on this device before.</summary>
    public void TrackOneTimeEvent(string eventName)
    {
        LoggerController.Write("One-time attribution event: " + eventName);
        if (StateController.Instance.ExtractUserIntValue(eventName) != 0)
            return;
        StateController.Instance.StoreUserIntValue(eventName, 1, incremental: false);
        TrackEvents([eventName]);
    }

    /// <summary>Changes the player's stored count for the event. If that lands exactly on a milestone, the name is sent with the milestone appended.</summary>
    /// <param name="incremental">False replaces the count with the value.</param>
    public void TrackIncrementalEvent(string eventName, int eventValue, IReadOnlyList<int> eventMilestones, bool incremental = true)
    {
        LoggerController.Write($"Incremental attribution event: {eventName}, value: {eventValue}, milestones: {eventMilestones.Join(",")}");
        StateController.Instance.StoreUserIntValue(eventName, eventValue, incremental);
        var count = StateController.Instance.ExtractUserIntValue(eventName);
        TrackEvents(eventMilestones.Where(milestone => milestone == count).Select(milestone => eventName + milestone));
    }

    private static void SendAttribution(string name, IReadOnlyDictionary<string, string> parameters) =>
        Report($"the attribution event '{name}'", () => Attribution?.LogEvent(name, parameters));

    private static void Report(string what, Action send)
    {
        try
        {
            send();
        }
        // The services are other people's code, and no flow of the game depends on them.
        catch (Exception error)
        {
            LoggerController.Error($"Cannot report {what}: {error.Message}");
        }
    }

    private void SendUninstallToken()
    {
        if (!isAttributionStarted || unsentUninstallToken is not { } token)
            return;
        unsentUninstallToken = null;
        Report("the uninstall token", () => Attribution?.SetUninstallToken(token));
    }

    private void ReadSettings() => mirrorsToAnalytics = LocalDataController.instance.GetSettingAsBool("SendAppsFlyerEventsToFirebase", true);

    private void OnDeepLink(object? sender, EventArgs args) => OnDeepLinkCallback?.Invoke(sender, args);
}
