using common.facebook.models;
using Engine;

namespace common.facebook;

public delegate void InitCallback();

public delegate void LoginCallback(bool logged_success);

public delegate void UserDetailsCallback(bool success);

public delegate void UserPicCallback(SocialPicture user_pic);

/// <param name="latePayment">The payment has begun and will be completed later, outside the game.</param>
public delegate void PurchaseItemCallback(bool success, bool canceled, bool latePayment, string? paymentId, string? signedRequest);

public delegate void UserFriendsCallback(List<FacebookData> friends);

public delegate void UserAppRequestCallback(List<FBRequestData> friends);

/// <summary>The game's one gateway to the social network: sign-in, profile, pictures, friends, gifts and sharing.</summary>
public abstract class FacebookController : Component
{
    public static class Permissions
    {
        public const string USER_FRIENDS = "user_friends";
    }

    /// <summary>The newest one: adding another implementation replaces the one before.</summary>
    public static FacebookController Instance => Singles.Get<FacebookController>();

    /// <summary>The address of the game's pages in the social network.</summary>
    public string FBBaseUrl { get; set; } = "";

    /// <summary>Null until <see cref="GetUserDetails"/> has succeeded, and after <see cref="Logout"/>.</summary>
    public FacebookData? UserFacebookData
    {
        get => IsOtherUser ? new() { user_id = LoginAsUserController.Instance.GetFacebookId() } : field;
        protected set;
    }

    /// <summary>True while support looks at the game of a player who has a social account.</summary>
    protected static bool IsOtherUser => LoginAsUserController.Instance.IsLoggedInWithOtherUserToFacebook();

    /// <summary>Nothing else may be used before the callback.</summary>
    public abstract void InitFB(InitCallback callback, bool askForUserFriendsPermission);

    public abstract bool IsLoggedIn();

    public abstract void Login(LoginCallback callback);

    public abstract void Logout();

    /// <summary>Reads the profile into <see cref="UserFacebookData"/>. A failure signs the player out.</summary>
    public abstract void GetUserDetails(UserDetailsCallback callback);

    public abstract void PurchaseItem(string itemId, string loginToken, string cashierVersion, object? purchaseTrackingData, PurchaseItemCallback callback);

    public abstract bool CheckPermission(string permissionName);

    /// <summary>Doesn't call back while nobody is signed in.</summary>
    public abstract void GrantPermission(string permissionName, Action<bool> callback);

    /// <summary>The friends who play the game. Like the other lists it doesn't call back after a failure: the caller keeps its old list.</summary>
    public abstract void GetUserAppFriends(UserFriendsCallback callback);

    public abstract void GetUserInviteFriends(UserFriendsCallback callback);

    /// <param name="callback">Gets the ids of the recipients.</param>
    public abstract void SendInviteFriends(int userId, string inviteText, Action<List<string>?> callback);

    /// <param name="callback">Gets the number of recipients.</param>
    public abstract void SendGiftToFriends(string sender_name, IReadOnlyList<string> users, Action<int>? callback);

    public abstract void GetUserAppRequests(UserAppRequestCallback callback);

    public abstract void Share(string og_action, string title, string description, string imageUrl, Action<bool>? callback);

    public abstract void DeleteAppRequest(string id, Action<bool>? callback);

    /// <summary>Calls back once, within this call if the picture is cached. What can't be loaded is the default picture.</summary>
    public abstract void GetUserPicture(string user_id, int width, int height, bool useCache, UserPicCallback callback);

    /// <summary>Doesn't call back while nobody is signed in, unless the picture is cached.</summary>
    public abstract void GetInviteFriendPicture(string friend_id, string imageUrl, UserPicCallback callback);

    public virtual void LogAppEvent(string logEvent, IReadOnlyDictionary<string, object>? parameters = null, float? valueToSum = null) =>
        LoggerController.Write($"FBAppEvent Name={logEvent}, params={parameters?.Select(pair => $"{pair.Key}={pair.Value}").Join(";")}");

    /// <summary>Only platforms that ask the player about tracking have something to do here.</summary>
    public virtual void SetAdvertiserTrackingEnabled(bool isEnabled) { }

    protected override void OnCreated() => Singles.Newest(this);
}
