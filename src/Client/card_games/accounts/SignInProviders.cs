using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;
using common.apple;
using common.facebook;
using common.google;
using Engine;

namespace common;

/// <summary>
/// The ways into the game by their stored names. It knows which accounts are signed in, and what the device remembers of those that were linked on it.
/// </summary>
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

    /// <summary>Follows the provider's name in the preference with the data of the player who used its account last.</summary>
    private const string PlayerKey = "UserData";

    private const string LookKey = "avr";

    private static Preferences Preferences => Host.Current.Preferences;

    /// <summary>There can be two: Facebook can be connected while another account is signed in.</summary>
    private static IEnumerable<string> SignedIn => new[] { Facebook, Google, Apple }.Where(IsSignedIn);

    public static bool IsAnySignedIn => SignedIn.Any();

    /// <summary>Then the accounts are another player's, who has never used them on this device. Nobody may change them: support's own would be linked to him.</summary>
    public static bool IsSupportLooking => LoginAsUserController.Instance.IsInLoginAsOtherUSerMode();

    public static bool IsSignedIn(string provider) => provider switch
    {
        Facebook => FacebookController.Instance.IsLoggedIn(),
        Google => GoogleController.Instance.SignedIn,
        Apple => AppleController.Instance.AppleData is { SignedIn: true },
        _ => false,
    };

    /// <summary>The preference that holds anything but "0" once an account of this provider has been linked.</summary>
    public static string LinkedKey(string provider) => "WasLoggedInTo" + (provider == Facebook ? "FB" : provider);

    public static void RememberSignIn(string provider)
    {
        StateController.Instance.SetSignedInProvider(provider);
        var socialId = provider == Facebook ? FacebookController.Instance.UserFacebookData?.user_id : null;
        Keep(LinkedKey(provider), socialId ?? "1");
    }

    public static void RememberSignOut()
    {
        StateController.Instance.SetSignedInProvider(SignedIn.FirstOrDefault(Guest));
        Preferences.SetText(LogOutTimeKey, Host.Current.Time.Now.LocalDateTime.ToString(LogOutTimeFormat, CultureInfo.InvariantCulture));
    }

    /// <summary>Keeps the player's data for the offer to connect his accounts anew, which shows whose they are.</summary>
    public static void KeepPlayer(JsonObject player)
    {
        foreach (var provider in SignedIn)
            Keep(provider + PlayerKey, player.ToJsonString());
    }

    /// <summary>Brings what is kept of the player up to date after he has changed his look or his name.</summary>
    public static void KeepLook(JsonObject avatar)
    {
        foreach (var provider in SignedIn)
        {
            var player = FindKeptPlayer(provider) ?? [];
            player[LookKey] = avatar.DeepClone();
            Keep(provider + PlayerKey, player.ToJsonString());
        }
    }

    /// <summary>Returns the look of the player who used this provider's account last; null if nothing is kept.</summary>
    public static JsonNode? FindKeptLook(string provider) => FindKeptPlayer(provider)?[LookKey];

    /// <summary>With false, no account is offered for reconnecting until the player signs in again.</summary>
    public static void SetAllLinked(bool wereLinked)
    {
        foreach (var provider in (string[])[Facebook, Apple, Google])
            Preferences.SetText(LinkedKey(provider), wereLinked ? "1" : "0");
    }

    /// <summary>The provider of an account that was linked and is signed in no longer; null if there is none, or the player has only just signed out.</summary>
    public static string? FindLostAccount()
    {
        if (IsAnySignedIn || IsSupportLooking || HasJustSignedOut())
            return null;
        string[] candidates = AppleController.Instance.AppleData == null ? [Google, Facebook] : [Apple, Google, Facebook];
        return candidates.FirstOrDefault(provider => Preferences.GetText(LinkedKey(provider), "0") != "0");
    }

    private static void Keep(string key, string value)
    {
        if (!IsSupportLooking)
            Preferences.SetText(key, value);
    }

    private static JsonObject? FindKeptPlayer(string provider)
    {
        try
        {
            return JsonNode.Parse(Preferences.GetText(provider + PlayerKey, "{}")) as JsonObject;
        }
        catch (JsonException error)
        {
            LoggerController.Warning($"What the device has kept of the {provider} account can't be read: {error.Message}");
            return null;
        }
    }

    private static bool HasJustSignedOut() =>
        DateTime.TryParseExact(Preferences.GetText(LogOutTimeKey), LogOutTimeFormat, CultureInfo.InvariantCulture, DateTimeStyles.None, out var signOut)
        && (Host.Current.Time.Now.LocalDateTime - signOut).Duration().TotalMinutes < LocalDataController.instance.GetSettingAsInt("MinutesUntilReconnectPopup", 30);
}
