using System.Text.Json;
using platform;

namespace common;

/// <summary>Settings of the remote configuration service. Creating it starts the one fetch of the run.</summary>
public sealed class RemoteConfigSettingsDataSource : ISettingsDataSource
{
    private static readonly JsonSerializerOptions Records = new(JsonSerializerDefaults.Web) { IncludeFields = true };

    private readonly RemoteConfig remoteConfig;

    public RemoteConfigSettingsDataSource(IRemoteConfigurationService service)
    {
        remoteConfig = new(service);
        remoteConfig.Init(true);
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
