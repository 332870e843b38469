namespace platform;

/// <summary>A service that counts what players do.</summary>
public interface IAnalytics
{
    void LogEvent(string name, IReadOnlyDictionary<string, string> parameters);

    void SetUser(string userId, IReadOnlyDictionary<string, string> properties);
}
