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

    /// <summary>The general format of the invariant culture, whatever the device's language. A time in another format counts as long ago.</summary>
    private const string LogOutTimeFormat = "G";

    private static Preferences Preferences => Host.Current.Preferences;

    public static bool IsAnySignedIn =>
        FacebookController.Instance.IsLoggedIn()
        || GoogleController.Instance.SignedIn
        || AppleController.Instance.AppleData is { SignedIn: true };

    /// <summary>The preference that holds anything but "0" once an account of this provider has been linked.</summary>
    public static string LinkedKey(string provider) => "WasLoggedInTo" + (provider == Facebook ? "FB" : provider);

    public static void RememberSignIn(string provider)
    {
        StateController.Instance.SetSignedInProvider(provider);
        var socialId = provider == Facebook ? FacebookController.Instance.UserFacebookData?.user_id : null;
        Preferences.SetText(LinkedKey(provider), socialId ?? "1");
    }

    public static void RememberSignOut()
    {
        StateController.Instance.SetSignedInProvider(Guest);
        Preferences.SetText(LogOutTimeKey, Host.Current.Time.Now.LocalDateTime.ToString(LogOutTimeFormat, CultureInfo.InvariantCulture));
    }

    /// <summary>With false, no account is offered for reconnecting until the player signs in again.</summary>
    public static void SetAllLinked(bool wereLinked)
    {
        foreach (var provider in (string[])[Facebook, Apple, Google])
            Preferences.SetText(LinkedKey(provider), wereLinked ? "1" : "0");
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
        DateTime.TryParseExact(Preferences.GetText(LogOutTimeKey), LogOutTimeFormat, CultureInfo.InvariantCulture, DateTimeStyles.None, out var signOut)
        && (Host.Current.Time.Now.LocalDateTime - signOut).TotalMinutes < LocalDataController.instance.GetSettingAsInt("MinutesUntilReconnectPopup", 30);
}
