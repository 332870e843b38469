/*
 * Fetches friends, invitable friends and app requests, and sends or deletes such requests. The
 * three fetches share GetList, which makes the call, logs a fault and hands the "data" array to a
 * reader that builds the objects for the stored callback. When a list fails, its callback isn't
 * called. Invitations and gifts both go out as an AppRequest, and RecipientsOf reads from the
 * answer whom they reached.
 */
using System.Globalization;
using System.Text.Json.Nodes;
using common.facebook.models;
using common.utils;
using platform;

namespace common.facebook;

// Friends, and the gifts and invitations between them.
public sealed partial class FacebookControllerImpl
{
    private UserFriendsCallback? m_user_app_friends_callback;
    private UserFriendsCallback? m_user_invite_friends_callback;
    private UserAppRequestCallback? m_user_app_request_callback;

    public override void GetUserAppFriends(UserFriendsCallback callback)
    {
        m_user_app_friends_callback = callback;
        // Without a login the caller gets an empty list at once, before this method returns, and
        // no request goes out.
        if (!Network.IsLoggedIn)
        {
            callback([]);
            return;
        }
        GetList($"/me/friends?fields={ProfileFields}&limit=50", result => FaultOf(result), entries =>
        {
            var friends = entries.Select(ReadProfile).ToList();
            LoggerController.Write($"Found {friends.Count} facebook friends");
            friends.ForEach(friend => LoggerController.Write("Found FB Friend: " + friend));
            // Reads the field when the answer comes, not the parameter. After two quick calls both
            // answers therefore go to the second callback.
            m_user_app_friends_callback(friends);
        });
    }

    public override void GetUserInviteFriends(UserFriendsCallback callback)
    {
        m_user_invite_friends_callback = callback;
        // The extra picture field is what ReadProfile turns into image_url; the list of app
        // friends doesn't ask for it.
        GetList($"/me/invitable_friends?fields={ProfileFields},picture&limit=1000", result => FaultOf(result),
            entries => m_user_invite_friends_callback([.. entries.Select(ReadProfile)]));
    }

    public override void GetUserAppRequests(UserAppRequestCallback callback)
    {
        m_user_app_request_callback = callback;
        // The prefix may be added only to a real fault. Joined to null it would still give a text,
        // and GetList would then reject good answers too.
        GetList("/me/apprequests", result => FaultOf(result, beforeDetails: " ") is { } fault ? "GetAppRequestsCallback: " + fault : null, entries =>
        {
            LoggerController.Write($"Found {entries.Count} app requests");
            m_user_app_request_callback([.. entries.Select(ReadAppRequest)]);
        });
    }

    /// <summary>
    /// The id is escaped so that a slash or question mark in it can't change the path of the
    /// request.
    /// </summary>
    public override void DeleteAppRequest(string id, Action<bool>? callback) => Network.Graph(Uri.EscapeDataString(id), HttpMethod.Delete, result =>
    {
        // The first matching arm wins, so an answer with an error that is also cancelled is logged
        // as an error.
        var fault = result switch
        {
            null => "is null",
            { Error: not "" } => "error: " + result.Error,
            { Cancelled: true } => "cancelled",
            _ => null,
        };
        if (fault != null)
            LoggerController.Error("DeleteAppRequest result " + fault);
        callback?.Invoke(fault == null);
    });

    public override void SendInviteFriends(int userId, string inviteText, Action<List<string>?> callback)
    {
        var data = new JsonObject { ["type"] = "I", ["userId"] = userId };
        // Names no recipients and sets a filter, while a gift does the reverse. The data is a JSON
        // text such as {"type":"I","userId":7}.
        var request = new AppRequest(inviteText, Recipients: null, Filters: ["app_non_users"], data.ToJsonString(), "Invite Your Friends to play");
        Network.SendAppRequest(request, result => callback(RecipientsOf(result)));
    }

    public override void SendGiftToFriends(string sender_name, IReadOnlyList<string> users, Action<int>? callback)
    {
        LoggerController.Write("facebook controller received send gift for: " + users.Count);
        var request = new AppRequest(sender_name + " sent you free coins! Click to collect!", users, Filters: null, """{"type":"G"}""", Title: "");
        Network.SendAppRequest(request, result =>
        {
            LoggerController.Write("App request: " + result);
            // Counts the recipients in the answer, not the users asked for; a missing answer gives
            // 0.
            callback?.Invoke(RecipientsOf(result).Count);
        });
    }

    /// <summary>
    /// An answer with "to":["12","34"] gives two ids. No answer, or a "to" that is no array, gives
    /// an empty list, never null. An entry without text stays as an empty string, so the count
    /// still matches.
    /// </summary>
    private static List<string> RecipientsOf(SocialResult? result) => [.. (result?.Json.Member("to") as JsonArray ?? []).Select(id => id.AsText() ?? "")];

    private static FBRequestData ReadAppRequest(JsonNode? json)
    {
        // A time with an offset is turned into UTC: 12:00+02:00 becomes 10:00. A text that can't
        // be parsed leaves DateTime.MinValue and doesn't stop the reading.
        DateTime.TryParse(json.Text("created_time"), CultureInfo.InvariantCulture, DateTimeStyles.AdjustToUniversal, out var created);
        return new()
        {
            Sender_id = json.Member("from").Text("id"),
            Sender_name = json.Member("from").Text("name"),
            Data = JsonText.ParseObject(json.Text("data")) ?? [],
            Message = json.Text("message"),
            Create_time = created,
            RequestId = json.Text("id"),
        };
    }

    /// <param name="faultOf">Describes a failed result for the log, and returns null for any other.</param>
    private void GetList(string path, Func<SocialResult?, string?> faultOf, Action<JsonArray> read) => Network.Graph(path, HttpMethod.Get, result =>
    {
        // An empty "data" array is still a list and reaches the reader; an answer without one is
        // logged as an error.
        if (faultOf(result) is { } fault)
            LoggerController.Error(fault);
        else if (result?.Json.Member("data") is JsonArray entries)
            read(entries);
        else
            LoggerController.Error($"The social network's answer to {path} holds no list, so the old one stays.");
    });
}
