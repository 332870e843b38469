using System.Collections;
using common;
using Engine;
using rummy.comm;
using rummy.models;

namespace rummy.controllers;

/// <summary>
/// The player's way back to a match that goes on without him: from the lobby, from the background, after a cut, or because his table is out of step.
/// <see cref="GameController"/> has one at most. It is destroyed when the table can be played, and when something else leads the player elsewhere.
/// So what waits on the way ends with it, and an answer that comes later finds it no longer alive.
/// </summary>
public sealed class MatchReturn : Component
{
    private const string CannotReconnect = "Cannot reconnect to running game";

    private const int SnapshotRequests = 3;
    private const double SecondsBetweenSnapshotRequests = 5;

    public enum Stage
    {
        /// <summary>The game is in the background. Moves no longer count, but deals and the ends of rounds do.</summary>
        Away,

        /// <summary>The match, its pictures, the table's scene or the connection are still on their way.</summary>
        Connecting,

        /// <summary>The server has been asked for a snapshot of the table.</summary>
        Asked,

        /// <summary>The snapshot has shown a match that is over. Its last message follows.</summary>
        Restored,
    }

    public Stage Reached { get; set; } = Stage.Connecting;

    /// <summary>The whole table is rebuilt, and not only what changes during a round.</summary>
    public bool IsFull { get; set; }

    private static RummyModelManager Store => RummyModelManager.Instance;

    /// <summary>Finds the match of the running game. The server is asked for one that nobody here knows. Without it the way ends in the lobby.</summary>
    public void FindMatch(Action<RummySitAndGoMatch> then)
    {
        if (GameController.LastMatch is { } known)
        {
            then(known);
            return;
        }
        var tableId = Store.LastTableID ?? "";
        RummyCommManager.Instance.GetTableData(tableId, (_, fetched) =>
        {
            if (!this.IsAlive())
                return;
            if (fetched is not RummySitAndGoMatch match)
            {
                LobbyController.Instance.OnReconnectFailed(CannotReconnect);
                return;
            }
            Store.Cached_single_matches[tableId] = match;
            then(match);
        });
    }

    /// <summary>Connects anew and asks for the last game.</summary>
    public void Connect() => RummyGameServerManager.Instance.Connect(connected =>
    {
        if (!this.IsAlive())
            return;
        if (connected)
            Ask(Store.LastGameID);
        else
            LobbyController.Instance.OnReconnectFailed("Cannot connect to server");
    });

    /// <summary>Asks for a snapshot. If none comes or it can't be applied, the same question follows twice more, and then the lobby.</summary>
    public void Ask(string? gameId)
    {
        var isAsking = Reached == Stage.Asked;
        Reached = Stage.Asked;
        Send(gameId);
        if (!isAsking)
            Run(AskAgain(gameId));
    }

    /// <summary>Called when the snapshot shows a match that is over.</summary>
    public void AwaitEnd()
    {
        Reached = Stage.Restored;
        StopRoutines();
    }

    private static void Send(string? gameId)
    {
        LoggerController.Write("sending reconnect to game " + gameId);
        RummyGameServerManager.Instance.Send(RummyCommandsBuilder.Instance.BuildReconnectCommand(gameId ?? MultiPlayerUtils.NoGame));
    }

    private IEnumerator AskAgain(string? gameId)
    {
        for (var sent = 1; sent < SnapshotRequests; sent++)
        {
            yield return Wait.Seconds(SecondsBetweenSnapshotRequests, Clock.Real);
            Send(gameId);
        }
        yield return Wait.Seconds(SecondsBetweenSnapshotRequests, Clock.Real);
        LobbyController.Instance.OnReconnectFailed(CannotReconnect);
    }
}
