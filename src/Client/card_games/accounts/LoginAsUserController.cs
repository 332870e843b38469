/*
 * Holds the identity of another player while support looks at the game through his account.
 * LoginAsOtherUser asks the server for his device id and external id, and Login stores both, turns
 * the mode on and raises RunLoginAgain. LogoutFromOtherUserMode turns the mode off and raises the
 * same event, so that the login runs with one's own identity.
 */
using cardGames.comm;
using cardGames.models;
using common.comm;
using common.utils;
using Engine;

namespace common;

/// <summary>Lets support staff see the game as another player does. The server decides who may; a restart of the program ends it.</summary>
public sealed class LoginAsUserController : Component
{
    private bool m_isLoginAsOtherUserMode;
    private string m_deviceId = "";
    private string m_externalUserId = "";

    public static LoginAsUserController Instance => Singles.Get<LoginAsUserController>();

    /// <summary>Raised when the identity has changed, so that the whole login must run again.</summary>
    public event Action? RunLoginAgain;

    protected override void OnCreated() => Singles.First(this);

    public bool IsInLoginAsOtherUSerMode() => m_isLoginAsOtherUserMode;

    /// <summary>
    /// An external id of "" or "0" means that the other player has no Facebook account.
    /// </summary>
    public bool IsLoggedInWithOtherUserToFacebook() => m_isLoginAsOtherUserMode && m_externalUserId is not ("" or "0");

    /// <summary>
    /// The ids outlast the mode, so check IsInLoginAsOtherUSerMode before using them.
    /// </summary>
    public string GetDeviceId() => m_deviceId;

    public string GetFacebookId() => m_externalUserId;

    public void LoginAsOtherUser(int otherUserID)
    {
        LoggerController.Write("Getting user identity " + otherUserID);
        // Needs a loaded user, whose own id goes along with the one asked for.
        CommManagerJava.Instance.GetUSerIdentity(ModelManager.Instance.GetUser()!.GetID(), otherUserID, (success, answer) =>
        {
            if (success)
            {
                Login(answer.Text("dId"), answer.Text("eUId"));
                return;
            }
            // With no answer there is no reason to show, so this case comes first and passes on a
            // retry for the same player.
            if (answer == null)
            {
                ConnectionErrorHandler.ShowInternetConnectionErrorMessage(success, () => LoginAsOtherUser(otherUserID));
                return;
            }
            var reason = answer.Text("eMe");
            LoggerController.Write($"failed to Get user identity for {otherUserID}. error number: {answer.Int("eNr")}\n{reason}");
            PopupManager.Instance.ShowMessagePopup(reason, AddMode.ShowAndKeep, button_text: "OK");
        });
    }

    public void Login(string deviceID, string externalUserID)
    {
        LoggerController.Secrets.Add(deviceID);
        LoggerController.Secrets.Add(externalUserID);
        m_deviceId = deviceID;
        m_externalUserId = externalUserID;
        // The ids and the mode must be set before the event, whose handlers start a login that
        // depends on them.
        m_isLoginAsOtherUserMode = true;
        LoggerController.Write("User identity received");
        Host.Raise(RunLoginAgain);
    }

    public void LogoutFromOtherUserMode()
    {
        m_isLoginAsOtherUserMode = false;
        Host.Raise(RunLoginAgain);
    }
}
