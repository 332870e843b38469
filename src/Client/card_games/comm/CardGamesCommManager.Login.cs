/*
 * Builds the login request and offers the steps with which a game handles the answer. Login sends
 * the body made by DescribeLogin and passes the answer to the abstract onLoginResponse. An
 * implementation has three helpers for it: ReportMaintenance to stop early, ParseResponse to read
 * everything into one object, and StoreResponse to put experiments, messages, missions and
 * contests into the shared managers. Parsing must come before storing, so that an answer that
 * cannot be read changes none of them.
 */
using System.Text.Json.Nodes;
using cardGames.models;
using cardGames.models.contests;
using common;
using common.apple;
using common.comm;
using common.facebook.models;
using common.google;
using common.ims;
using common.models;
using common.utils;
using platform;

namespace cardGames.comm;

/// <summary>Who wants to log in, and from where.</summary>
/// <param name="TrackingInfo">How the player came to the game, as the attribution service tells it.</param>
/// <param name="AttStatus">Whether the player allows tracking.</param>
public sealed record LoginData(
    string DeviceId, string VendorId, int Platform, int AppVersion, FacebookData? Facebook = null, AppleData? Apple = null, GoogleData? Google = null,
    JsonObject? TrackingInfo = null, string? BonusToken = null, string? FbMessengerId = null, int AttStatus = 0);

public abstract partial class CardGamesCommManager
{
    /// <param name="maintenanceDelegate">Called in place of the other when the server lets nobody in.</param>
    public virtual void Login(LoginData data, LoginCompleted completeDelegate, Action? maintenanceDelegate)
    {
        m_client.SendRequest(new("login", DescribeLogin(data), Take) { NeedsNoToken = true });
        // The login itself has gone out with the old token. Nothing else may go out until the new one is here.
        LoginToken = RestClient.INVALID_LOGIN_TOKEN;

        void Take(bool success, JsonNode? answer) => onLoginResponse(success, answer, completeDelegate, maintenanceDelegate);
    }

    protected abstract void onLoginResponse(bool success, JsonNode? responseData, LoginCompleted completeDelegate, Action? maintenanceDelegate);

    /// <summary>
    /// Keys in the initializer are present even when their value is null; those added further down
    /// are left out if there is nothing to send.
    /// </summary>
    private static JsonObject DescribeLogin(LoginData data)
    {
        var body = new JsonObject
        {
            ["dId"] = data.DeviceId,
            ["aSId"] = MultiAppManager.AppModel?.DBParameter,
            ["aVId"] = data.VendorId,
            ["plm"] = data.Platform,
            ["aVn"] = data.AppVersion,
            ["dMl"] = Platform.Current.DeviceModel,
        };
        // Leaves the key out for null, but an empty string is still sent.
        void Add(string key, string? value)
        {
            if (value != null)
                body[key] = value;
        }
        if (data.Facebook is { } facebook)
        {
            body["eUy"] = facebook.user_id;
            Add("fNe", facebook.first_name);
            Add("lNe", facebook.last_name);
            Add("mNe", facebook.middle_name);
            Add("eml", facebook.email);
            Add("ger", facebook.gender);
        }
        // An Apple account that is known but not signed in adds nothing to the body.
        if (data.Apple is { SignedIn: true } apple)
            body["eUy2"] = apple.UserId;
        if (data.Google is { } google)
        {
            // Google uses the same name and email keys as Facebook. With both accounts given,
            // Google's values win where they are not null: a Google account without an email
            // leaves the one from Facebook in place.
            body["eUy3"] = google.UserId;
            Add("fNe", google.GivenName);
            Add("lNe", google.FamilyName);
            Add("eml", google.Email);
        }
        // A JSON node can have only one parent, so the clone lets the same LoginData be used for a
        // second login without an exception.
        if (data.TrackingInfo != null)
            body["tIo"] = data.TrackingInfo.DeepClone();
        if (!data.BonusToken.IsNullOrEmpty())
            body["bTn"] = data.BonusToken;
        if (!data.FbMessengerId.IsNullOrEmpty())
            body["mId"] = data.FbMessengerId;
        body["eTSs"] = data.AttStatus;
        return body;
    }

    /// <returns>True if the server lets nobody in and the delegate has been called.</returns>
    protected static bool ReportMaintenance(JsonNode? responseData, Action? maintenanceDelegate)
    {
        // The presence of the key decides, not its value. Without a delegate the result is false,
        // and the caller goes on as with any other answer.
        if (!responseData.Has("mae") || maintenanceDelegate == null)
            return false;
        maintenanceDelegate();
        return true;
    }

    /// <summary>Only reads. <see cref="StoreResponse"/> follows when the rest of the answer has been read too.</summary>
    protected LoginResponseParsed ParseResponse(JsonNode? responseData)
    {
        // Used twice: the cashier is read from it now, while the messages themselves are kept raw
        // until StoreResponse hands them to IMSController.
        var messages = responseData.Object("ims");
        return new(
            ParseReconnectData(responseData.Member("mGe")),
            Parser.ParseCashier(messages.Member("bPe")),
            ParseBonuses(responseData.Array("bDa")),
            ParseInventory(responseData.Array("iny")),
            Parser.ParseVouchersList(responseData.Array("vLt")),
            ParseMissions(responseData.Array("msns")),
            ParseMissionsToClaim(responseData.Member("mAGs")),
            ParseNextMissionDate(responseData),
            ParseContestsToClaim(responseData))
        {
            Experiments = ExperimentsManager.ParseExperiments(responseData.Array("ab")),
            Messages = messages,
            Contests = ParseContests(responseData),
        };
    }

    protected void StoreResponse(LoginResponseParsed parsed)
    {
        // Keep the clearing of events ahead of ParseIMSData, so that it cannot touch what the new
        // answer brings.
        ExperimentsManager.Instance.LoadExperiments(parsed.Experiments);
        IMSController.Instance.ClearEvents();
        IMSController.Instance.ParseIMSData(parsed.Messages, fireChangeEvent: false);
        StoreDailyMissions(parsed.Missions);
        // Null means that the answer had no contest data, and the present lists stay; an empty
        // list would replace them.
        if (parsed.Contests != null)
            ModelManager.Instance.ContestsLists.Replace(parsed.Contests);
    }

    private static ReconnectData? ParseReconnectData(JsonNode? json)
    {
        // Anything but an object means that there is no match to return to, which is normal and
        // not logged.
        if (json is not JsonObject)
            return null;
        var data = new ReconnectData(json.Text("gMId"), json.Text("gTId"));
        // A game id of "0" or "" is logged as an error and then treated like no reconnect data, so
        // the login itself goes on.
        if (data.GameId is not ("0" or ""))
            return data;
        LoggerController.Error("bad reconnect data sent with wrong game id");
        return null;
    }

    private List<Bonus> ParseBonuses(JsonArray bonuses)
    {
        LoggerController.Write("bonus data: " + bonuses.ToJsonString());
        // Entries for which the parser returns null are dropped, so the list may be shorter than
        // the array.
        return [.. bonuses.Select(GetBonusModelParser().ParseBonus).NotNull()];
    }

    private static ItemsInventory ParseInventory(JsonArray items)
    {
        Log("Initializing user items inventory");
        var inventory = new ItemsInventory();
        items.Each(item => inventory.AddItem(item.AsText() ?? ""));
        return inventory;
    }

    private List<Contest>? ParseContests(JsonNode? json)
    {
        // Returns null, not an empty list, when there is no contest data; StoreResponse relies on
        // the difference.
        var contests = m_contestsFakeData ? ContestsController.Instance.m_full_contests_data : json.Member("cOts");
        Log("Login contest data: " + contests?.ToJsonString());
        return contests == null ? null : Parser.ParseContests(contests);
    }

    /// <summary>
    /// Keeps awards of at least one coin: a prize of 0 is dropped, a prize of 1 stays. With the
    /// sample contests there is nothing to claim.
    /// </summary>
    private List<ClaimContestData> ParseContestsToClaim(JsonNode? json) =>
        m_contestsFakeData ? [] : Parser.ParseAwards(json.Member("cAd")).FindAll(award => award.Contest_coins_prize >= 1);
}
