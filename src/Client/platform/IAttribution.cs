namespace platform;

/// <summary>A service that finds out which advertisement brought a player, and what came of it.</summary>
public interface IAttribution
{
    void Start(string appKey, string userId);

    void LogEvent(string name, IReadOnlyDictionary<string, string> parameters);
}
