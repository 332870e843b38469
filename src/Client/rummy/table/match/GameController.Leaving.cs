using common;
using rummy.utils;

namespace rummy.controllers;

// The one way out of a match and of a search. Whoever leaves tidies up nothing by himself.
public sealed partial class GameController
{
    /// <summary>
    /// Ends the match or the search on this side, and loads the lobby unless the player is there. On the server a match that isn't over
    /// goes on, and the next login or the next choice of a table leads back to it.
    /// </summary>
    /// <param name="then">Runs in the lobby.</param>
    /// <param name="isReconnectFromGame">A new login follows, which fetches the quests itself.</param>
    public void GoToLobby(Action? then = null, bool isReconnectFromGame = false)
    {
        EndMatch();
        if (IsAtTable || AsyncSceneLoader.Instance.IsLoading)
        {
            // The loader removes the table from the store, once the views that read it are gone.
#pragma warning disable RS0030 // This is the operation to which the ban refers.
            Scenes.LoadLobbyScene(Arrive, isReconnectFromGame);
#pragma warning restore RS0030
        }
        else
        {
            Store.SetTable(null);
            Arrive();
        }

        void Arrive()
        {
            TableGraphicsLoader.Instance.ClearLoadedTable();
            then?.Invoke();
        }
    }

    /// <summary>Leaves the table for another one. The lobby is only passed through, so it introduces nothing.</summary>
    /// <param name="onwards">Asks for the next table.</param>
    public void GoThroughLobby(Action onwards)
    {
        loadingNewGame = true;
        GoToLobby(() =>
        {
            loadingNewGame = false;
            onwards();
        });
    }

    private void EndMatch()
    {
        GameEnded = true;
        SearchingForPlayers = false;
        StopGraceTime();
        connecting = null;
        StopWaiting();
        askingForRematch?.Cancel();
        ClearReconnectState();
        StopTable();
        StopViewsFromListeningToTableEvents();
        HideWaitingIndication();
        LoggerController.Instance.StopGameLogging();
        // Whoever was asked for a rematch need not wait for the answer.
        if (IsSettled && Server.IsConnected)
            RemtachDeclined();
        else
            Server.StopReconnecting();
    }
}
