using cardGames;
using cardGames.views.popups;
using common;
using common.comm;
using Engine;
using rummy.controllers;
using rummy.views.popups;

namespace rummy;

/// <summary>Opens the popups of this game.</summary>
public sealed partial class RummyPopupManager : CardGamesPopupManager
{
    public static new RummyPopupManager Instance => Singles.Get<RummyPopupManager>();

    protected override void OnStarted()
    {
        base.OnStarted();
        // A sign-in from one of these three leads to a login, and the player is still in the middle of it.
        LobbyController.Instance.OnLogin += () => RemovePopups(typeof(SettingsPopup), typeof(SocialPopup), typeof(RummyPlayerProfilePopup));
    }

    public void ShowConnectedOnAnotherDevicePopup()
    {
        LoggerController.Write("Disconnected due to Hybrid Login");
        ShowForceDisconnectedPopup(Command.Reason.SessionTimeOut);
    }

    public void TestShowForceDisconnectedPopup() => ShowForceDisconnectedPopup(Command.Reason.SocketDisconnected);

    /// <summary>Ends a search: with the connection open, the server could still seat and charge the player, and the table would take the notice away.</summary>
    public override void ShowForceDisconnectedPopup(Command.Reason reason)
    {
        if (LobbyController.Instance.SearchingPlayersPopup != null)
            GameController.Instance.GoToLobby(() => ShowDisconnection(reason));
        else
            ShowDisconnection(reason);
    }

    private void ShowDisconnection(Command.Reason reason)
    {
        const string PlayingElsewhere = "Looks like you've started playing elsewhere.\nPlease reconnect if you'd like to play here instead.";
        const string SomethingWrong = "Sorry, something went wrong.\nPlease re-enter the app.\nIf the problem continues, please contact support.";
        const string Lost = "You were disconnected from the internet, fix the connection and click connect.";
        var popup = Open<DisconnectPopup>();
        Action restartLogin = LobbyController.Instance.LoginAfterSessionTimeoutFromGameScene;
        void Init(string title, string message, string button, Action? action, bool red = false, bool closesOnReconnect = false, bool blue = false) =>
            popup.Init(title, message, button, action, red, closesOnReconnect, blue);
        switch (reason)
        {
            case Command.Reason.ConnectedFromAnotherDevice:
                Init("Disconnected", "You have connected from another device", "Reconnect", restartLogin, red: true);
                break;
            case Command.Reason.SGD_FullMaintenance:
                Init("Maintenance Break", "Sorry, the servers are under maintenance.\nPlease try again in a few minutes.", "Try again", restartLogin);
                break;
            case Command.Reason.SGD_PartialMaintenance:
                // The template has the words.
                popup.m_green_button.Clicked += restartLogin;
                break;
            case Command.Reason.SessionTimeOut:
                Init("Disconnected", PlayingElsewhere, "Reconnect", restartLogin, red: true);
                break;
            case Command.Reason.SocketDisconnected:
                Init("Disconnected", Lost, "Connect", GameServerManager.Instance.TryReconnecting, closesOnReconnect: true);
                break;
            case Command.Reason.SocketDisconnectedWhileSearchingGame:
                Init("Disconnected", Lost, "Connect", restartLogin);
                break;
            case Command.Reason.S2SErrorDisconnected:
                Init("Error", SomethingWrong, "Relogin", restartLogin, blue: true);
                popup.SetSupportOnClickAction(OpenSupport);
                break;
        }
        if (reason is Command.Reason.SGD_FullMaintenance or Command.Reason.SGD_PartialMaintenance or Command.Reason.S2SErrorDisconnected)
            popup.m_sign.Art = "icon-gear";
        AddPopup(popup.Node, AddMode.ShowAndRemove);
    }

    private void OpenSupport() =>
        Delay(.1, () => WebExternalController.Instance.OpenHelpPage(CardGamesLocalDataController.instance.SupportHomeUrl), Clock.Real);
}
