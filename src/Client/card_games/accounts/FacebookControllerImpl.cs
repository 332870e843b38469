using System.Text.Json.Nodes;
using common.controllers;
using common.facebook.models;
using common.utils;
using Engine;
using platform;

namespace common.facebook;

/// <summary>Speaks with the social network. It keeps one callback of each kind: a second call before the answer replaces the first caller.</summary>
public sealed partial class FacebookControllerImpl : FacebookController
{
    private const string ProfileFields = "first_name,last_name,email,middle_name,gender";
    private const int ProfileTries = 3;
    private const double SecondsBetweenTries = 1;
    private const int TrackingNotDetermined = 0;
    private const int TrackingAuthorized = 3;

    private InitCallback? m_init_callback;
    private LoginCallback? m_login_callback;
    private UserDetailsCallback? m_user_details_callback;
    private bool m_askForUserFriendsPermission;

    public ISocialNetwork Network { get; set; } = null!;

    public override void InitFB(InitCallback callback, bool askForUserFriendsPermission)
    {
        m_init_callback = callback;
        m_askForUserFriendsPermission = askForUserFriendsPermission;
        LoggerController.Write(Network.IsInitialized ? "Facebook SDK already initialized" : "Trying to initialize Facebook SDK...");
        if (Network.IsInitialized)
            OnInitialized();
        else
            Network.Init(OnInitialized);
    }

    public override bool IsLoggedIn() => IsOtherUser || Network.IsLoggedIn;

    public override void Login(LoginCallback callback)
    {
        List<string> permissions = ["public_profile", "email"];
        if (m_askForUserFriendsPermission)
            permissions.Add(Permissions.USER_FRIENDS);
        LoggerController.Write("FacebookController: Starting login");
        m_login_callback = callback;
        Network.LogInWithReadPermissions(permissions, result =>
        {
            LoggerController.Write($"FacebookController: Login result received: {result}. Is logged in: {Network.IsLoggedIn}");
            Take(ref m_login_callback)?.Invoke(Network.IsLoggedIn);
        });
    }

    public override void Logout()
    {
        Network.LogOut();
        UserFacebookData = null;
    }

    public override void GetUserDetails(UserDetailsCallback callback)
    {
        if (IsOtherUser)
        {
            // The account that is signed in here is support's own, if there is any.
            callback(true);
            return;
        }
        LoggerController.Write("FacebookController: Getting user details");
        m_user_details_callback = callback;
        AskForProfile(ProfileTries);
    }

    public override bool CheckPermission(string permissionName) => Network.IsLoggedIn && Network.Permissions.Contains(permissionName);

    public override void GrantPermission(string permissionName, Action<bool> callback)
    {
        if (CheckPermission(permissionName))
            callback(true);
        else if (Network.IsLoggedIn)
            Network.LogInWithReadPermissions([permissionName], _ => callback(CheckPermission(permissionName)));
    }

    public override void LogAppEvent(string logEvent, IReadOnlyDictionary<string, object>? parameters = null, float? valueToSum = null)
    {
        base.LogAppEvent(logEvent, parameters, valueToSum);
        Network.LogAppEvent("FB_" + logEvent, valueToSum, parameters ?? new Dictionary<string, object>());
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        Host.BackgroundChanged += OnBackgroundChanged;
        AtEnd(() => Host.BackgroundChanged -= OnBackgroundChanged);
    }

    /// <summary>Returns the pending callback and forgets it, so that a login goes on once even if two answers come.</summary>
    private static T? Take<T>(ref T? callback) where T : Delegate => Interlocked.Exchange(ref callback, null);

    /// <returns>Null for a result that has neither failed nor been cancelled.</returns>
    private static string? FaultOf(SocialResult? result, string beforeDetails = "\n") => result switch
    {
        null => "Null Response",
        { Error: not "" } => $"Error Response:{beforeDetails}{result.Error}",
        { Cancelled: true } => $"Cancelled Response:{beforeDetails}{result.RawResult}",
        _ => null,
    };

    private static FacebookData ReadProfile(JsonNode? json) => new(
        json.Text("id"), json.Text("first_name"), json.Text("last_name"), json.Text("middle_name"), json.Text("email"),
        gender: string.Concat(json.Text("gender").Take(1)).ToUpperInvariant(),
        image_url: json.ObjectOrNull("picture").ObjectOrNull("data").Text("url"));

    private void OnInitialized()
    {
        LoggerController.Write("Facebook SDK Initialized, using app id: " + Network.AppId);
        Network.ActivateApp();
        Take(ref m_init_callback)?.Invoke();
        var status = TrackingManager.Instance.GetATTAuthorizationStatus();
        var unaskedCountsAsYes = LocalDataController.instance.GetSettingAsBool("FBSendTrackingEnabledOnNotDetermined", false);
        SetAdvertiserTrackingEnabled(status == TrackingAuthorized || (unaskedCountsAsYes && status == TrackingNotDetermined));
    }

    /// <summary>Only the login initialises the network: before it the device has no id, and without that nobody is signed in.</summary>
    private void OnBackgroundChanged(bool isInBackground)
    {
        if (!isInBackground && Network.IsInitialized)
            Network.ActivateApp();
    }

    /// <summary>Only the profile tells whose login it is, so one lost answer must not sign the player out.</summary>
    private void AskForProfile(int tries) => Network.Graph("/me?fields=" + ProfileFields, HttpMethod.Get, result =>
    {
        if (tries > 1 && result is { IsSignedOut: false } && ReadProfile(result.Json).user_id == "")
            Delay(SecondsBetweenTries, () => AskForProfile(tries - 1), Clock.Real);
        else
            HandleUserDetailsResults(result);
    });

    private void HandleUserDetailsResults(SocialResult? result)
    {
        var profile = ReadProfile(result?.Json);
        // A page that is no profile, such as the login page of a public network, counts as empty.
        var fault = FaultOf(result) ?? (profile.user_id == "" ? "Empty Response" : null);
        if (fault == null)
        {
            m_user_id = profile.user_id;
            m_user_avatar_image_cache = null;
            UserFacebookData = profile;
        }
        else
        {
            LoggerController.Error("HandleUserDetailsResults - " + fault);
            Logout();
        }
        Take(ref m_user_details_callback)?.Invoke(fault == null);
    }
}
