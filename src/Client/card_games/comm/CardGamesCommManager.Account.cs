using System.Text;
using System.Text.Json.Nodes;
using cardGames.models;
using common;
using common.apple;
using common.comm;
using common.models;
using common.utils;
using Engine;
using platform;

namespace cardGames.comm;

public abstract partial class CardGamesCommManager
{
    private const double SecondsToReadGoodbye = 3;

    private static int? UserId => ModelManager.Instance.GetUser()?.GetID();

    public void SavePushToken(string pushToken, string deviceId, CommandCompleted? onComplete) =>
        Send("savePushToken", new() { ["pTId"] = pushToken, ["dId"] = deviceId }, (success, answer) =>
        {
            ReportFailure(success, "Save push token error received:\n", answer);
            onComplete?.Invoke(success);
        });

    public void AddInvitedFriend(int askUserId, ResponseDelegate? onComplete) => Send("addInvitedFriend", new() { ["frd"] = askUserId }, (success, answer) =>
    {
        ReportFailure(success, "Add Invited friend error received:\n", answer);
        onComplete?.Invoke(success, answer);
    });

    public void UpdateUserAvatar(MAvatarModel? avatar, string? nickName, ResponseDelegate? onResponse)
    {
        var body = new JsonObject();
        if (avatar != null)
        {
            var look = MAvatarController.SerializeAvatarData(avatar);
            body["avr"] = look;
            SignInProviders.KeepLook(look);
        }
        if (nickName != null)
            body["nie"] = nickName;
        body["uFA"] = avatar?.Mode == MAvatarModel.MAvatarMode.Facebook;
        m_client.SendRequest(new("updateUserInfo", body, onResponse) { ReplacesEarlier = true });
    }

    public void UpdateUserNickname(string nickName, ResponseDelegate? onResponse) => Send("updateUserInfo", new() { ["nie"] = nickName }, onResponse);

    /// <param name="idfa">The device's id for advertisers, if the player gives it away.</param>
    public void UpdateUserIDFA(string deviceId, string? idfa, int status, ResponseDelegate? onResponse) =>
        Send("updateExternalTracking", new() { ["dId"] = deviceId, ["aId"] = idfa ?? "", ["eTSs"] = status }, onResponse);

    /// <summary>Uploads a log. Nobody hears back; a failed upload is lost.</summary>
    public void SendLoggingData(string transactionID, string data)
    {
        var body = new JsonObject
        {
            ["aVm"] = FormatUtils.VersionToVersionCode(Platform.Current.AppVersion),
            ["plm"] = StateController.Instance.GetPlatformCode(),
            ["uId"] = UserId,
            ["tId"] = transactionID,
            ["lDa"] = data,
        };
        // A log that held the logs sent before would double with each upload.
        m_client.SendRequest(new("saveLog", body) { IsBodyPrivate = true, IsQuiet = true, NeedsNoToken = true });
    }

    public void GetOwnedCardDecks(ResponseDelegate? getDecksCompleted) => SendSigned("getDeckInventory", [], getDecksCompleted);

    /// <summary>Sent until it arrives: the player sees the deck at once, so nothing would tell him that his choice was lost.</summary>
    public void SetPreferredDeck(string deckId) =>
        m_client.SendRequest(new("setPreferredDeck", new() { ["id"] = deckId }, SignRequest: true) { ReplacesEarlier = true, Tries = Tries.UntilAnswered });

    /// <summary>For testers: the next login begins with a new player.</summary>
    public void NewUser(ResponseDelegate? onResponse) => SendSigned("revokeUser", [], onResponse);

    /// <summary>Deletes the account and everything that the device knows of it, and ends the game.</summary>
    public void DeleteUserAccount()
    {
        if (AppleController.Instance.AppleData == null || StateController.Instance.GetAppleUserValue(AppleController.AppleUserIdKey) == "")
        {
            SendSigned("revokeUser", [], (success, _) => FinishDeletion(success));
            return;
        }
        AppleController.Instance.ForceLogin(apple =>
        {
            if (apple is not { SignedIn: true })
                return;
            var body = new JsonObject { ["aCe"] = Encoding.UTF8.GetString(apple.AuthorizationCode), ["iTn"] = Encoding.UTF8.GetString(apple.IdentityToken) };
            m_client.SendRequest(new("revokeUser", body, (success, _) => FinishDeletion(success), SignRequest: true) { IsBodyPrivate = true });
        });
    }

    private void FinishDeletion(bool success)
    {
        PopupManager.Instance.RemoveAllPopups();
        if (!success)
        {
            LoggerController.Write("Failed to delete user");
            PopupManager.Instance.ShowMessagePopup("An error has occured, please try again later", AddMode.ShowAndRemove);
            return;
        }
        LoggerController.Write("successfully deleted user");
        PopupManager.Instance.ShowMessagePopup("Thank you for playing,\n we hope to see you again", AddMode.ShowAndRemove);
        // What the device knows is support's own, if support has done it for the player.
        if (!SignInProviders.IsSupportLooking)
            Host.Preferences.DeleteAll();
        Delay(SecondsToReadGoodbye, Host.Quit, Clock.Real);
    }

    private static void ReportFailure(bool success, string what, JsonNode? answer)
    {
        if (!success)
            Log(what + answer?.ToJsonString(), LoggerController.LogLevel.Error);
    }
}
