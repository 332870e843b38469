/*
 * Gives typed reads of remote settings that fall back to the caller's default. Init starts Fetch
 * without waiting for it, and Fetch reports through the callback once the values are activated.
 * The getters share TryGetConfigValue, which requires a finished fetch, a successful status and a
 * known key, in that order, and logs the first of these that fails.
 */
using System.Text.RegularExpressions;
using platform;

namespace common;

/// <summary>Reads the remote configuration service; until its values are there, and when they don't come, defaults hold.</summary>
public sealed partial class RemoteConfig(IRemoteConfigurationService service)
{
    private bool dataFetched;

    /// <summary>The fetch has ended, however it did.</summary>
    public bool IsInitialized => dataFetched;

    /// <param name="ended">Gets whether the values have come.</param>
    public void Init(bool forceFetch, Action<bool> ended)
    {
        // Once a fetch has ended, a call without force does nothing, and its callback is not run.
        if (dataFetched && !forceFetch)
            return;
        // Until a repeated fetch ends, reads give defaults again.
        dataFetched = false;
        _ = Fetch(ended);
    }

    public string GetString(string key, string defaultValue) => TryGetConfigValue(key, out var value) ? value.Text : defaultValue;

    public bool GetBool(string key, bool defaultValue) => TryGetConfigValue(key, out var value) ? value.AsBool : defaultValue;

    public long GetLong(string key, long defaultValue) => TryGetConfigValue(key, out var value) ? value.AsLong : defaultValue;

    public double GetDouble(string key, double defaultValue) => TryGetConfigValue(key, out var value) ? value.AsDouble : defaultValue;

    /// <summary>
    /// Read as a double and rounded, with halves going to the even neighbour: 2.5 gives 2 and 3.5
    /// gives 4.
    /// </summary>
    public int GetInt(string key, int defaultValue) => TryGetConfigValue(key, out var value) ? (int)Math.Round(value.AsDouble, MidpointRounding.ToEven) : defaultValue;

    public byte[] GetBytes(string key, byte[] defaultValue) => TryGetConfigValue(key, out var value) ? value.AsBytes : defaultValue;

    private async Task Fetch(Action<bool> ended)
    {
        LoggerController.Write("Fetching remote configuration");
        try
        {
            await service.Fetch();
        }
        catch (Exception e)
        {
            // A failure is only logged, so that the steps below still run; the callback gets its
            // result from the service's status.
            LoggerController.Write("Fetching the remote configuration failed: " + e.Message);
        }
        dataFetched = true;
        await service.Activate();
        LoggerController.Write("Remote configuration fetched");
        ended(service.LastFetchStatus == FetchStatus.Success);
    }

    private bool TryGetConfigValue(string key, out ConfigurationValue result)
    {
        result = default;
        // Drops all but ASCII letters, digits and underscores, so "a.b-c" is looked up, and
        // logged, as "abc".
        key = Foreign().Replace(key, "");
        if (!dataFetched)
            return Fail(key, ",\nFetch process did not finish");
        if (service.LastFetchStatus != FetchStatus.Success)
            return Fail(key, $", Data fetch failed\nLastFetchStatus: {service.LastFetchStatus}");
        if (!service.Keys.Contains(key))
            return Fail(key, ", Key was not found");
        result = service.GetValue(key);
        return true;
    }

    private static bool Fail(string key, string reason)
    {
        LoggerController.Write($"Failed to retrieve remote config for key {key}{reason}");
        return false;
    }

    [GeneratedRegex("[^a-zA-Z0-9_]")]
    private static partial Regex Foreign();
}
