using common;
using common.comm;
using rummy.controllers;
using rummy.models;

namespace rummy.comm;

/// <summary>A player's connection has changed.</summary>
public sealed class PlayerStatusCommand : OtherQueueCommand
{
    protected override void Handle(MMessage message)
    {
        var game = GameController.Instance;
        if (!MultiPlayerUtils.CheckGameID(message.GetString(0)) || game.GameEnded || RummyModelManager.Instance.GetTable() is not { } table)
            return;
        if (RummyGameServerManager.Instance.BlockIncomingPlayCommands)
        {
            LoggerController.Warning("player status command blocked from execution, it shouldn't normally happen except for trying to reconnect under dirty conditions");
            return;
        }
        game.PlayerStatusCommandReceived(table.LocalSeatOf(message.GetString(1)), (PlayerState)message.GetInt(2));
    }
}
