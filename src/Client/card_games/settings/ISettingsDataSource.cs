namespace common;

public delegate void LoadCompleteCallback(bool loadSuccess);

/// <summary>Where settings come from. A key that can't be read gives the caller's default.</summary>
public interface ISettingsDataSource
{
    void LoadRemoteConfig(LoadCompleteCallback? onLoadCompleteCallback);
    string GetString(string key, string defaultValue, bool getExplicit = false);
    int GetInt(string key, int defaultValue);
    bool GetBool(string key, bool defaultValue);
    T GetSerializedObject<T>(string key, T defaultValue);
    double GetDouble(string key, double defaultValue);
}
