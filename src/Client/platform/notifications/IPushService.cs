namespace platform;

/// <summary>A service that sends notifications to the devices of players, whom it chooses by their tags. All events are raised on the main thread.</summary>
public interface IPushService
{
    /// <summary>Raised with the token by which the service reaches this device, as soon as it has one.</summary>
    event Action<string>? TokenReceived;

    /// <summary>Raised when the player has come to the game through a notification.</summary>
    event Action<PushNotification>? Opened;

    /// <summary>Raised for a notification that comes while the game is on screen. The service doesn't show it.</summary>
    event Action<PushNotification>? ReceivedInForeground;

    /// <param name="appId">Each brand has its own.</param>
    void Start(string appId);

    /// <summary>Tags and notifications belong to this player from now on.</summary>
    void SetExternalUserId(string userId);

    /// <summary>The service keeps the last value of each tag.</summary>
    void SendTags(IReadOnlyDictionary<string, string> tags);

    /// <summary>Takes away the notifications that are still on screen.</summary>
    void ClearShown();
}

/// <param name="LaunchUrl">An address with parameters for the game; empty for none.</param>
/// <param name="RawPayload">The whole notification as it has come, for the log.</param>
public sealed record PushNotification(string Title, string Body, string LaunchUrl, string RawPayload);
