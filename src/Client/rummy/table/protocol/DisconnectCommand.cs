/*
 * Turns the reason in the first parameter into a return to the lobby, a maintenance mark or a
 * connection to another server. Only the last has a second step, which runs in the callback once
 * the outcome of connecting is known.
 */
using common;
using common.comm;
using rummy.controllers;

namespace rummy.comm;

/// <summary>The server ends the session.</summary>
public sealed class DisconnectCommand : Command
{
    public override CommandsManager.QueueTypes QueueType => CommandsManager.QueueTypes.None;

    private static GameController Controller => GameController.Instance;

    public override void Execute(MMessage message)
    {
        // The cast accepts numbers that the enum doesn't define, and these end in the default
        // branch.
        switch ((Reason)message.GetInt(0))
        {
            case Reason.ConnectedFromAnotherDevice:
                Controller.GoToLobby(() => PopupManager.Instance.ShowForceDisconnectedPopup(Reason.ConnectedFromAnotherDevice));
                break;
            case Reason.SGD_FullMaintenance:
                // Only sets the mark and leaves the table as it is. GameCreatedCommand clears it
                // when the next game is created.
                Controller.UnderFullMaintenance = true;
                break;
            case Reason.SGD_PartialMaintenance:
                ChangeServer();
                break;
            case Reason.SessionTimeOut:
                throw new InvalidOperationException("session time out shouldn't be a cause of DisconnectCommand!\nOnly lobby to lobby events use this!");
            default:
                throw new FormatException("unhandled disconnect command");
        }
    }

    private static void ChangeServer() => GameServerManager.Instance.Connect(connected =>
    {
        // A new connection goes straight to restoring the game. Without one the reconnect flow
        // starts, but not after the game has ended, when there is nothing left to restore.
        if (connected)
            Controller.HandleReconnect();
        else if (!Controller.GameEnded)
            Controller.HandleReconnectFlow();
    });
}
