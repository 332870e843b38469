using common;
using common.comm;
using rummy.controllers;
using rummy.models;

namespace rummy.comm;

/// <summary>A player's connection has changed. That may happen before the table is on screen, and isn't told twice.</summary>
public sealed class PlayerStatusCommand : OtherQueueCommand
{
    protected override void Handle(MMessage message)
    {
        var game = GameController.Instance;
        var isOver = game is { GameEnded: true, SearchingForPlayers: false };
        if (!MultiPlayerUtils.CheckGameID(message.GetString(0)) || isOver || RummyModelManager.Instance.GetTable() is not { } table)
            return;
        if (RummyGameServerManager.Instance.BlockIncomingPlayCommands)
        {
            LoggerController.Warning("player status command blocked from execution, it shouldn't normally happen except for trying to reconnect under dirty conditions");
            return;
        }
        game.PlayerStatusCommandReceived(table.LocalSeatOf(message.GetString(1)), (PlayerState)message.GetInt(2));
    }
}
