using common;
using common.comm;
using common.models;
using Engine;
using rummy.comm;

namespace rummy.controllers;

/// <summary>Tells the player what goes wrong between the game and its main server.</summary>
public sealed partial class ViewManager : Component
{
    private const int ConnectedElsewhere = 401;

    private RestClient client = null!;
    private int networkErrors;

    public static ViewManager Instance => Singles.Get<ViewManager>();

    protected override void OnCreated()
    {
        Singles.First(this);
        ReadAndSetScalerInfo();
        Host.Resized += ReadAndSetScalerInfo;
        AtEnd(() => Host.Resized -= ReadAndSetScalerInfo);
    }

    protected override void OnStarted()
    {
        // Both live as long as the program.
        client = RummyCommManager.Instance.Rest_Client;
        client.NetworkErrorCallback += NetworkErrorHandler;
        client.ConnectionTimeoutCallback += ConnectionTimeoutHandler;
        client.DuplicateLoginCallback += DuplicateLoginHandler;
        client.BannedUserCallback += ShowBan;
        client.MaintainanceProcedureCallback += ShowMaintenancePopup;
    }

    public void NetworkErrorHandler(NetworkError error)
    {
        // This has a popup of its own; sending again would only bring the same answer.
        if (error.Status != ConnectedElsewhere)
            ShowNetworkError(SendAgain);
    }

    public void ConnectionTimeoutHandler(string? command) => ShowNetworkError(SendAgain);

    /// <summary>Each request that is refused for it reports it, and one notice is enough.</summary>
    public void DuplicateLoginHandler()
    {
        if (!PopupManager.Instance.IsPopupOfTypeGoingToBeShown<DisconnectPopup>())
            Tell("Another device is connected using your account.\nClick to reconnect.");
    }

    public void ShowMaintenancePopup() => RummyPopupManager.Instance.ShowMaintenancePopup();

    /// <param name="tryAgain">Runs when the player closes the popup.</param>
    public void ShowNetworkError(Action tryAgain)
    {
        var number = ++networkErrors;
        var popup = Tell(ConnectionErrorHandler.Message);
        // Another error's popup covers this one: that must not send anything.
        popup?.Close_delegate = () =>
        {
            if (popup.Ok_clicked)
                tryAgain();
        };
        // It may also go with its scene, or behind a popup of another kind. What was lost would then be sent with the next error, perhaps much later.
        popup?.AtEnd(() =>
        {
            if (number == networkErrors)
                client.ForgetLostRequests();
        });
    }

    /// <summary>Waits in real time.</summary>
    public void DelayAction(double seconds, Action? action) => Delay(seconds, () => action?.Invoke(), Clock.Real);

    private void SendAgain()
    {
        var lobby = LobbyController.Instance;
        if (client.IsLoginToSendAgain && lobby.IsLoggingIn)
        {
            // Without a connection his sign-in could not be restored either, and the same request would let him in as a guest.
            lobby.ShowWelcomeOverlay();
            return;
        }
        if (client.IsLoginToSendAgain)
            lobby.CoverLobby();
        client.SendRequestAgain();
    }

    /// <summary>It can't be closed: without a login nothing would lie under it.</summary>
    private static void ShowBan() => RummyPopupManager.Instance.ShowBanUserPopup(AddMode.ShowAndRemove, CommonUser.AccountStatus.BanFromLogin);

    private static MessagePopup? Tell(string text) => PopupManager.Instance.ShowMessagePopup(text, AddMode.ShowAndRemove, ontop: Depths.Notice);
}
