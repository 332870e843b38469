using common.comm;
using rummy.models;

namespace rummy.controllers;

// After a match: the same opponent again, another one at the same table, or neither.
public sealed partial class GameController
{
    /// <summary>Seconds of game time in which a refusal leaves before the socket is closed.</summary>
    private const double SecondsToSendRefusal = .5;

    private Engine.Timer? closingSocket;

    public void SendRequestRematch()
    {
        var vouchers = Table.RummyMatch is RummySitAndGoMatch match ? RummyVoucherController.Instance.GetVouchersByRummyMatch(match) : null;
        var useVoucher = vouchers?.EarliestExpireTime >= Host.Time.Now.UtcDateTime;
        Server.Send(CommandsBuilder.Instance.BuildRematchCommand(Table.Game_id, rematch: true, useVoucher, botsData: null));
    }

    /// <summary>Refuses the rematch and closes the socket.</summary>
    public void RemtachDeclined()
    {
        if (!Server.IsConnected || closingSocket is { IsPending: true })
            return;
        if (currentTable != null)
            Server.Send(CommandsBuilder.Instance.BuildRematchCommand(currentTable.Game_id, rematch: false, useVoucher: false, botsData: null));
        closingSocket = Delay(SecondsToSendRefusal, Server.Disconnect);
    }

    /// <summary>Leaves the table, and looks for a new opponent at the same one.</summary>
    public void ReloadTableForNewGame()
    {
        var match = (Store.GetActiveMatch() as RummyActiveMatch)?.GetRummyMatch();
        GoThroughLobby(() =>
        {
            // The new lobby loads its holiday layers by itself.
            var lobby = LobbyController.Instance;
            lobby.ConnectToTable(match);
            lobby.RefreshAfterMatch();
        });
    }

    private void DecideOnRematch()
    {
        AllowRematch = Store.TotalNumOfGames > 0;
        if (!AllowRematch)
            Server.Disconnect();
    }
}
