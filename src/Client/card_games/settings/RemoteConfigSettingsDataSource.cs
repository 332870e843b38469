using System.Text.Json;
using Engine;
using platform;

namespace common;

/// <summary>Settings of the remote configuration service. Creating it starts their fetch, which tries until they have come: they must last for the whole run.</summary>
public sealed class RemoteConfigSettingsDataSource : ISettingsDataSource
{
    private static readonly JsonSerializerOptions Records = new(JsonSerializerDefaults.Web) { IncludeFields = true };

    private readonly RemoteConfig remoteConfig;

    /// <param name="arrived">Runs once, when there are settings.</param>
    public RemoteConfigSettingsDataSource(IRemoteConfigurationService service, Component owner, Action arrived)
    {
        remoteConfig = new(service);
        Try(failures: 0);

        void Try(int failures) => remoteConfig.Init(forceFetch: true, success =>
        {
            if (success)
                arrived();
            else
                owner.Delay(GrowingPause.After(failures + 1), () => Try(failures + 1), Clock.Real);
        });
    }

    public void LoadRemoteConfig(LoadCompleteCallback? onLoadCompleteCallback) => onLoadCompleteCallback?.Invoke(remoteConfig.IsInitialized);

    public string GetString(string key, string defaultValue, bool getExplicit = false) => remoteConfig.GetString(key, defaultValue);

    public int GetInt(string key, int defaultValue) => remoteConfig.GetInt(key, defaultValue);

    public bool GetBool(string key, bool defaultValue) => remoteConfig.GetBool(key, defaultValue);

    public double GetDouble(string key, double defaultValue) => remoteConfig.GetDouble(key, defaultValue);

    public T GetSerializedObject<T>(string key, T defaultValue)
    {
        var text = remoteConfig.GetString(key, "");
        if (text.Length == 0)
            return defaultValue;
        try
        {
            return JsonSerializer.Deserialize<T>(text, Records) ?? defaultValue;
        }
        catch (JsonException e)
        {
            LoggerController.Write($"The setting {key} holds no {typeof(T).Name}: {e.Message}");
            return defaultValue;
        }
    }
}
