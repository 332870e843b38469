using cardGames.models;
using common;
using Engine;

namespace cardGames;

/// <summary>Small facts about a player that are to be the same on all devices.</summary>
public sealed class ServerPlayerStateController : Component
{
    private static readonly PerHost<ServerPlayerStateController?> first = new();

    public static ServerPlayerStateController? Instance => first.Value;

    protected override void OnCreated() => first.Value ??= this;

    public int GetInt(string key, int defaultValue) => ModelManager.IsUserIDSet() ? Host.Preferences.GetInt(KeyOnDevice(key), defaultValue) : defaultValue;

    public string GetString(string key, string defaultValue) => ModelManager.IsUserIDSet() ? Host.Preferences.GetText(KeyOnDevice(key), defaultValue) : defaultValue;

    public void Set(string key, int value)
    {
        if (CanWrite(key))
            Host.Preferences.SetInt(KeyOnDevice(key), value);
    }

    public void Set(string key, string value)
    {
        if (CanWrite(key))
            Host.Preferences.SetText(KeyOnDevice(key), value);
    }

    public void DeleteKey(string key)
    {
        if (CanWrite(key))
            Host.Preferences.Delete(KeyOnDevice(key));
    }

    private static string KeyOnDevice(string key) => $"{ModelManager.Instance!.GetUser()!.GetID()}_{key}";

    private static bool CanWrite(string key)
    {
        if (!ModelManager.IsUserIDSet())
            LoggerController.Write("ServerPlayerStateController - trying to access Remote player prefs before Login is finished", logLevel: LoggerController.LogLevel.Error);
        else if (key == "")
            LoggerController.Write("ServerPlayerStateController - Trying to update data with an empty key", logLevel: LoggerController.LogLevel.Error);
        else
            return true;
        return false;
    }
}
