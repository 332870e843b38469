using cardGames;
using common.comm;
using rummy.models;

namespace rummy.controllers;

// After a match: the same opponent again, another one at the same table, or neither.
public sealed partial class GameController
{
    /// <summary>Seconds of game time in which a refusal leaves before the socket is closed.</summary>
    private const double SecondsToSendRefusal = .5;

    /// <summary>Seconds of game time in which a rematch that the player has asked for may turn out to have begun as he left.</summary>
    private const double SecondsToHearOfRematch = 2;

    private Engine.Timer? closingSocket;

    /// <summary>True while the player is leaving after a match, and the socket is still open.</summary>
    public bool IsLeaving => closingSocket is { IsPending: true };

    public void SendRequestRematch()
    {
        var vouchers = Table.RummyMatch is RummySitAndGoMatch match ? RummyVoucherController.Instance.GetVouchersByRummyMatch(match) : null;
        var useVoucher = vouchers?.EarliestExpireTime >= Host.Time.Now.UtcDateTime;
        Server.Send(CommandsBuilder.Instance.BuildRematchCommand(Table.Game_id, rematch: true, useVoucher, botsData: null));
    }

    /// <summary>Refuses the rematch and closes the socket.</summary>
    public void RemtachDeclined()
    {
        if (!Server.IsConnected || IsLeaving)
            return;
        if (currentTable != null)
            Server.Send(CommandsBuilder.Instance.BuildRematchCommand(currentTable.Game_id, rematch: false, useVoucher: false, botsData: null));
        var end = EndGameController.Instance;
        end.LeaveRematch();
        closingSocket = Delay(end.MayBeginAfterLeaving ? SecondsToHearOfRematch : SecondsToSendRefusal, () =>
        {
            Server.Disconnect();
            // The line may be dead, and the rematch may have begun. Only a login tells.
            if (end.MayBeginAfterLeaving)
                LobbyController.Instance.LogInAtRest();
        });
    }

    /// <summary>The opponent has agreed to a rematch as the player left. Both have paid, so the player is led to it.</summary>
    public void FollowToRematch(string gameId)
    {
        Store.LastGameID = gameId;
        closingSocket?.Cancel();
        Server.Disconnect();
        Server.Commands_manager.ClearCommandsQueues();
        GoThroughLobby(LobbyController.Instance.StartReconnectFlow);
    }

    /// <summary>Leaves the table, and looks for a new opponent at the same one.</summary>
    public void ReloadTableForNewGame()
    {
        var match = (Store.GetActiveMatch() as RummyActiveMatch)?.GetRummyMatch();
        GoThroughLobby(() => LobbyController.Instance.ConnectToTable(match));
    }

    private void DecideOnRematch()
    {
        AllowRematch = Store.TotalNumOfGames > 0;
        if (!AllowRematch)
            Server.Disconnect();
    }
}
