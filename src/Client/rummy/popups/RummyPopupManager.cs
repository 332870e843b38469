using cardGames;
using common;
using common.comm;
using Engine;
using rummy.controllers;

namespace rummy;

/// <summary>Opens the popups of this game.</summary>
public sealed partial class RummyPopupManager : CardGamesPopupManager
{
    public static new RummyPopupManager Instance => Singles.Get<RummyPopupManager>();

    public override void ShowForceDisconnectedPopup(Command.Reason reason)
    {
        const string Lost = "You were disconnected from the internet, fix the connection and click connect.";
        var popup = Open<DisconnectPopup>();
        Action restartLogin = LobbyController.LoginAfterSessionTimeoutFromGameScene;
        void Init(string title, string message, string button, Action? action, bool red = false, bool closesOnReconnect = false, bool blue = false) =>
            popup.Init(title, message, button, action, red, closesOnReconnect, blue);
        switch (reason)
        {
            case Command.Reason.ConnectedFromAnotherDevice:
                Init("Disconnected", "You have connected from another device", "Reconnect", () =>
                {
                    ReturnToMatch();
                    HidePopup(popup);
                }, red: true);
                break;
            case Command.Reason.SGD_FullMaintenance:
                Init("Maintenance Break", "Sorry, the servers are under maintenance.\nPlease try again in a few minutes.", "Try again", restartLogin);
                break;
            case Command.Reason.SGD_PartialMaintenance:
                // The template has the words.
                popup.m_green_button.Clicked += restartLogin;
                break;
            case Command.Reason.SessionTimeOut:
                Init("Disconnected", "Looks like you've started playing elsewhere.\nPlease reconnect if you'd like to play here instead.", "Reconnect", restartLogin, red: true);
                break;
            case Command.Reason.SocketDisconnected:
                Init("Disconnected", Lost, "Connect", GameServerManager.Instance.TryReconnecting, closesOnReconnect: true);
                break;
            case Command.Reason.SocketDisconnectedWhileSearchingGame:
                Init("Disconnected", Lost, "Connect", restartLogin);
                break;
            case Command.Reason.S2SErrorDisconnected:
                Init("Error", "Sorry, something went wrong.\nPlease re-enter the app.\nIf the problem continues, please contact support.", "Relogin", restartLogin, blue: true);
                popup.SetSupportOnClickAction(OpenSupport);
                break;
        }
        if (reason is Command.Reason.SGD_FullMaintenance or Command.Reason.SGD_PartialMaintenance or Command.Reason.S2SErrorDisconnected)
            popup.m_sign.Art = "icon-gear";
        AddPopup(popup.Node, AddMode.ShowAndRemove);
    }

    /// <summary>Goes back to the match that another device took over.</summary>
    private static void ReturnToMatch() => NotBuilt.Yet();

    private void OpenSupport() =>
        Delay(.1, () => WebExternalController.Instance.OpenHelpPage(CardGamesLocalDataController.instance.SupportHomeUrl), Clock.Real);
}
