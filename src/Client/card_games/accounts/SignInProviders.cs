using System.Globalization;
using common.apple;
using common.facebook;
using common.google;
using Engine;

namespace common;

/// <summary>The ways into the game by their stored names, and what the device remembers of accounts that were linked on it.</summary>
public static class SignInProviders
{
    public const string Guest = "Guest";
    public const string Facebook = "Facebook";
    public const string Apple = "Apple";
    public const string Google = "Google";

    /// <summary>The preference with the local date and time of the last sign-out.</summary>
    public const string LogOutTimeKey = "LogOutTime";

    private static Preferences Preferences => Host.Current.Preferences;

    public static bool IsAnySignedIn => FacebookController.Instance.IsLoggedIn() || GoogleController.Instance.SignedIn || AppleController.Instance.AppleData is { SignedIn: true };

    /// <summary>The preference that holds anything but "0" once an account of this provider has been linked.</summary>
    public static string LinkedKey(string provider) => "WasLoggedInTo" + (provider == Facebook ? "FB" : provider);

    public static void RememberSignIn(string provider)
    {
        StateController.Instance.SetSignedInProvider(provider);
        Preferences.SetText(LinkedKey(provider), "1");
    }

    /// <summary>The provider of an account that was linked and is signed in no longer; null if there is none, or the player has only just signed out.</summary>
    public static string? FindLostAccount()
    {
        if (IsAnySignedIn || HasJustSignedOut())
            return null;
        string[] candidates = AppleController.Instance.AppleData == null ? [Google, Facebook] : [Apple, Google, Facebook];
        return candidates.FirstOrDefault(provider => Preferences.GetText(LinkedKey(provider), "0") != "0");
    }

    private static bool HasJustSignedOut() =>
        DateTime.TryParse(Preferences.GetText(LogOutTimeKey), CultureInfo.InvariantCulture, out var signOut)
        && (Host.Current.Time.Now.LocalDateTime - signOut).TotalMinutes < LocalDataController.instance.GetSettingAsInt("MinutesUntilReconnectPopup", 30);
}
