namespace platform;

/// <summary>A service that finds out which advertisement brought a player, and what came of it.</summary>
public interface IAttribution
{
    /// <summary>Raised with <see cref="DeepLinkEventArgs"/> after a start, if the player has come through a link.</summary>
    event EventHandler? DeepLinkReceived;

    void Start(string appKey, string userId);

    void LogEvent(string name, IReadOnlyDictionary<string, string> parameters);

    /// <summary>The service notices by this token for push messages when the game has been removed.</summary>
    void SetUninstallToken(string token);
}
