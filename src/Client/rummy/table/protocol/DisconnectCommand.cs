using common;
using common.comm;
using rummy.controllers;
using rummy.models;

namespace rummy.comm;

/// <summary>The server ends the session.</summary>
public sealed class DisconnectCommand : Command
{
    public override CommandsManager.QueueTypes QueueType => CommandsManager.QueueTypes.None;

    private static GameController Controller => GameController.Instance;

    public override void Execute(MMessage message)
    {
        switch ((Reason)message.GetInt(0))
        {
            case Reason.ConnectedFromAnotherDevice:
                LeaveToOtherDevice();
                break;
            case Reason.SGD_FullMaintenance:
                Controller.UnderFullMaintenance = true;
                break;
            case Reason.SGD_PartialMaintenance:
                ChangeServer();
                break;
            case Reason.SessionTimeOut:
                Controller.LoggedIn = false;
                throw new InvalidOperationException("session time out shouldn't be a cause of DisconnectCommand!\nOnly lobby to lobby events use this!");
            default:
                throw new FormatException("unhandled disconnect command");
        }
    }

    private static void LeaveToOtherDevice()
    {
        Controller.AbandonMatch();
        LoggerController.Instance.StopGameLogging();
        Controller.LoggedIn = false;
        Controller.StopViewsFromListeningToTableEvents();
        // The loader removes the table from the store, once the views that read it are gone.
        BaseAsyncSceneLoader.Instance.LoadLobbyScene(() => PopupManager.Instance.ShowForceDisconnectedPopup(Reason.ConnectedFromAnotherDevice), isReconnectFromGame: false);
    }

    private static void ChangeServer() => GameServerManager.Instance.Connect(connected =>
    {
        if (connected)
            Controller.SendReconnectToGameCommand(RummyModelManager.Instance.LastGameID);
        else if (!Controller.GameEnded)
            Controller.HandleReconnectFlow(fromHardReconnect: false);
    });
}
