/*
 * Stores the new value of a player's time bank and redraws the timer, but only if the message fits
 * the table. A message for another game is dropped, while one that contradicts the table's
 * players, turn or total leads to a reconnect.
 */
using common;
using common.comm;
using rummy.controllers;
using rummy.models;
using rummy.views;

namespace rummy.comm;

/// <summary>A player's time bank has started or stopped.</summary>
public sealed class GlobalTimerStatusCommand : OtherQueueCommand
{
    protected override void Handle(MMessage message)
    {
        if (!MultiPlayerUtils.CheckGameID(message.GetString(0)))
            return;
        var letter = message.GetString(1);
        // CheckGameID also accepts a message when there is no table, so that case has to be caught
        // here.
        if (RummyModelManager.Instance.GetTable() is not { } table || table.GetPlayer(table.LocalSeatOf(letter)) is not { } player)
        {
            Refresh("table was not set correctly! reconnecting to fix", full: true);
        }
        else if (player.GetTablePos() != table.CurrentPlayer)
        {
            // The turn is compared by local seat, so a bank reported for anyone but the current
            // player means that the turns have drifted apart.
            Refresh("game lost turn sync! reconnecting to fix", full: false);
        }
        else if (message.GetInt(3) != table.GlobalTimerInitialValue)
        {
            Refresh("total global timer mismatch!!! reconnecting but it must be investigated on JAVA side", full: false);
        }
        else
        {
            // The banks are indexed by server seat, unlike the local seats compared above. The
            // value is kept even if no view exists to show it.
            table.GlobalTimers[player.ServerPos] = message.GetInt(2);
            TableView.Instance?.TableContentsView.GetTimerView().RefreshGlobalTimer(table, opponentTurn: table.CurrentPlayer == GameController.OPPONENT);
        }
    }

    private static void Refresh(string error, bool full)
    {
        LoggerController.Error(error);
        GameController.Instance.ReconnectForRefresh(full);
    }
}
