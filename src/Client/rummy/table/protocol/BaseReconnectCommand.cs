using cardGames;
using common;
using common.comm;
using rummy.controllers;

namespace rummy.comm;

/// <summary>
/// The whole state of a running game. The registered instance deals with the answers that bring no table to restore, and hands
/// the others to the handler of the current game.
/// </summary>
public class BaseReconnectCommand : Command
{
    public const int CLIENT_POS = GameController.CLIENT;
    public const string GameHasEnded = "The game has ended\nReturning to lobby";

    public override CommandsManager.QueueTypes QueueType => CommandsManager.QueueTypes.None;

    protected static GameController Controller => GameController.Instance;

    public override void Execute(MMessage message)
    {
        LoggerController.Write("Reconnect Command received --- ");
        if (BaseAsyncSceneLoader.Instance.CurrentScene != BaseAsyncSceneLoader.ActiveScene.Game)
        {
            LoggerController.Warning("rejecting reconnect not from game scene. another reconnect command is inbound.");
            return;
        }
        // An answer to a second request may be older than what the player has done since the first one was answered.
        if (!RummyGameServerManager.Instance.BlockIncomingPlayCommands)
        {
            LoggerController.Write("nobody waits for this snapshot any more");
            // At the end screen the server was asked whether the rematch has begun without the player. The lobby's login leads to it.
            if (Controller.IsSettled && EndGameController.Instance.MayHaveMissedRematch && message.GetInt(0) != 0)
                EndGameController.Instance.ReturnToLobby();
            return;
        }
        Controller.SearchingForPlayers = false;
        if (Controller.IsSettled)
            Controller.SetEndReconnection();
        else if (message.GetInt(0) != 0)
            GiveUp();
        else if (GameController.LastMatch == null)
            Controller.HandleReconnectFlow();
        else
            CommandFactory.Instance.GetReconnectCommand(CommandsManager).ProcessReconnectCommand(message);
    }

    public virtual void ProcessReconnectCommand(MMessage message) { }

    private static void GiveUp()
    {
        LoggerController.Write("No match to reconnect to");
        MultiPlayerUtils.DeleteLastGameFlag();
        LoggerController.Write("Returning to lobby scene because there is no match to reconnect to");
        LobbyController.Instance.OnReconnectFailed(GameHasEnded, hasEnded: true);
    }
}
