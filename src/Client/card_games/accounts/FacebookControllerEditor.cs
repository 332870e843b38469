/*
 * Answers the social network's calls from local preferences, a text file and made-up friends. Most
 * callbacks run before the method returns, so callers must be ready for that; only a purchase
 * answers later, after a question and a delay. Login and Logout write the stored flag that
 * IsLoggedIn reads, while granted permissions live only in memory.
 */
using common.controllers;
using common.facebook.models;
using Engine;

namespace common.facebook;

/// <summary>Plays the social network without any server, for work on screens. The game never adds it by itself; one that is added takes over.</summary>
public sealed class FacebookControllerEditor : FacebookController
{
    private const string LoggedInKey = "Facebook_logged_in";
    private const string UserIdFile = "FB_user_id.txt";

    private readonly HashSet<string> permissions = [];

    public override void InitFB(InitCallback callback, bool askForUserFriendsPermission)
    {
        LoggerController.Write("Facebook initialized (Dummy) EDITOR");
        callback();
    }

    /// <summary>
    /// Viewing another player's game counts as signed in whatever the flag says. Otherwise only the
    /// exact text "true" does, so a flag never written means signed out.
    /// </summary>
    public override bool IsLoggedIn() => IsOtherUser || Host.Preferences.GetText(LoggedInKey) == "true";

    public override void Login(LoginCallback callback)
    {
        Host.Preferences.SetText(LoggedInKey, "true");
        callback(true);
    }

    public override void Logout()
    {
        Host.Preferences.SetText(LoggedInKey, "false");
        UserFacebookData = null;
    }

    public override void GetUserDetails(UserDetailsCallback callback)
    {
        var file = Path.Combine(Host.DataFolder.Data, UserIdFile);
        // Only the first line counts. A missing or empty file gives null, which becomes "test-1"
        // below; a blank first line stays an empty id.
        var id = File.Exists(file) ? File.ReadLines(file).FirstOrDefault() : null;
        // While another player's game is viewed, the base property builds the profile from that
        // player's id, so the stored one is left alone.
        if (!IsOtherUser)
            UserFacebookData = new(id ?? "test-1", "Sam", "Sample", middle_name: "", "sam@example.org", gender: "M", image_url: "");
        callback(true);
    }

    public override void PurchaseItem(string itemId, string loginToken, string cashierVersion, object? purchaseTrackingData, PurchaseItemCallback callback)
    {
        // The real dialog lies above the cashier's waiting sign; this popup would lie below it.
        PopupManager.Instance.ShowWaitingIndication(CashierController.Instance, false);
        // Success and cancellation are opposites here: "Yes" gives true and false, "Cancel" false
        // and true, one real second after the click. The payment id is the current tick count, so
        // separate purchases get different ids.
        void Answer(bool buys) => Delay(1, () => callback(buys, !buys, latePayment: false, Host.Time.Now.Ticks.ToString(), "TEST"), Clock.Real);
        PopupManager.Instance.ShowQuestionPopup(
            AddMode.ShowAndRemove, "*** Editor Popup ***", $"Are you sure you want to buy item {itemId}?", "Yes", "Cancel", () => Answer(true), () => Answer(false));
    }

    public override bool CheckPermission(string permissionName) => permissions.Contains(permissionName);

    public override void GrantPermission(string permissionName, Action<bool> callback)
    {
        permissions.Add(permissionName);
        callback(true);
    }

    /// <summary>
    /// Signed out, the callback still comes, with an empty list.
    /// </summary>
    public override void GetUserAppFriends(UserFriendsCallback callback) => callback(SampleFriends(IsLoggedIn() ? 26 : 0));

    public override void GetUserInviteFriends(UserFriendsCallback callback) => callback(SampleFriends(150));

    /// <summary>
    /// Gives null instead of a list of recipients, so callers have to handle both.
    /// </summary>
    public override void SendInviteFriends(int userId, string inviteText, Action<List<string>?> callback) => callback(null);

    public override void SendGiftToFriends(string sender_name, IReadOnlyList<string> users, Action<int>? callback) => callback?.Invoke(users.Count);

    /// <summary>
    /// Two gift requests, whose ids derive from the senders: "request-friend-1" and
    /// "request-friend-2". They return on each call, even after DeleteAppRequest, which removes
    /// nothing.
    /// </summary>
    public override void GetUserAppRequests(UserAppRequestCallback callback) => callback(SampleFriends(2).ConvertAll(friend => new FBRequestData
    {
        Sender_id = friend.user_id!,
        Sender_name = friend.FullName,
        Data = new() { ["type"] = "G" },
        Message = "A gift for you",
        Create_time = Host.Time.Now.UtcDateTime,
        RequestId = "request-" + friend.user_id,
    }));

    public override void Share(string og_action, string title, string description, string imageUrl, Action<bool>? callback) => callback?.Invoke(true);

    public override void DeleteAppRequest(string id, Action<bool>? callback) => callback?.Invoke(true);

    public override void GetUserPicture(string user_id, int width, int height, bool useCache, UserPicCallback callback) => callback(SocialPicture.Default);

    public override void GetInviteFriendPicture(string friend_id, string imageUrl, UserPicCallback callback) => callback(SocialPicture.Default);

    /// <summary>
    /// Numbers start at 1, so the ids are the same on each call and a longer list begins with the
    /// same friends as a shorter one.
    /// </summary>
    private static List<FacebookData> SampleFriends(int count) =>
        [.. Enumerable.Range(1, count).Select(number => new FacebookData($"friend-{number}", "Friend", $"{number}", "", "", "", ""))];
}
