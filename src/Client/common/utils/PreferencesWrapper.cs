using Engine;

namespace common;

/// <summary>Yes and no in the preferences, which know only numbers and texts.</summary>
public static class PreferencesWrapper
{
    public static bool GetBool(string key) => Host.Current.Preferences.GetInt(key) == 1;

    public static void SetBool(string key, bool value) => Host.Current.Preferences.SetInt(key, value ? 1 : 0);
}
