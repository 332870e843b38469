using System.Text.Json.Nodes;
using common.models;
using Engine;
using platform;

namespace common.controllers;

/// <summary>The one place where the game reports to the services for analytics and install attribution.</summary>
public class TrackingManager : Component
{
    public enum AuthorizationStatus { NOT_DETERMINED = 0, RESTRICTED = 1, DENIED = 2, AUTHORIZED = 3 }

    public static TrackingManager Instance => Singles.Get<TrackingManager>();

    /// <summary>Raised after each answer to <see cref="RequestATTAuthorization"/>.</summary>
    public event Action? AuthAnswerReceived;

    protected override void OnCreated() => Singles.First(this);

    /// <summary>Whether the player allows tracking: 0 while he has not been asked, 3 if he does.</summary>
    public int GetATTAuthorizationStatus() => NotBuilt.YetReturns(0);

    /// <summary>An error of the analytics service is logged and goes no further.</summary>
    public void LogFirebaseEvent(string name, IReadOnlyDictionary<string, string>? eventParams) =>
        Host.Guard(() => Platform.Current.Analytics?.LogEvent(name, eventParams ?? new Dictionary<string, string>()), this, $"the analytics event '{name}'");

    /// <summary>This platform has neither a prompt nor an advertising id, so the answer comes at once.</summary>
    /// <param name="onAuthResponse">Gets the status and the advertising id.</param>
    public void RequestATTAuthorization(Action<AuthorizationStatus, string?>? onAuthResponse)
    {
        LoggerController.Write("Requesting ATT authorization...");
        onAuthResponse?.Invoke(AuthorizationStatus.AUTHORIZED, null);
        Host.Raise(AuthAnswerReceived);
    }

    /// <summary>Sends the attribution event unless it has been sent for this player before.</summary>
    public void TrackOneTimeEvent(string eventName) => NotBuilt.Yet();

    /// <summary>How the player came to the game, for the login; null if that is unknown.</summary>
    public JsonObject? GetTrackingInfo() => NotBuilt.YetReturns<JsonObject?>(null);

    public void SetUserProperties(CommonUser user) => NotBuilt.Yet();

    public void StartAttribution(int userId, EventHandler onDeepLink) => NotBuilt.Yet();

    public void InitConversionTracking(float totalDeposits, int level) => NotBuilt.Yet();

    public void TrackEvent(string eventName, IReadOnlyDictionary<string, string>? parameters) => NotBuilt.Yet();

    public void TrackIncrementalEvent(string eventName, int eventValue, IReadOnlyList<int> eventMilestones, bool incremental = true) => NotBuilt.Yet();
}
