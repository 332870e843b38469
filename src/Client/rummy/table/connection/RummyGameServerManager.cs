using cardGames.models;
using common;
using common.comm;
using Engine;
using rummy.models;

namespace rummy.comm;

/// <summary>The connection to the game server as the rummy tables use it.</summary>
public sealed class RummyGameServerManager : GameServerManager
{
    public static new RummyGameServerManager Instance => Singles.Get<RummyGameServerManager>();

    /// <summary>Set while the whole table is being fetched again: deals, moves and round ends are refused meanwhile.</summary>
    public bool BlockIncomingPlayCommands { get; set; }

    public string? Last_transaction_id { get; set; }

    /// <summary>Disconnects, and also drops a reconnected event that is still due.</summary>
    public void StopReconnecting()
    {
        Disconnect();
        StopRoutines();
    }

    /// <summary>For testers: closes the socket behind the manager's back, so that only the missing echo reveals it.</summary>
    public void SimulateDisconnectEditor() => m_connector?.Disconnect();

    public void FixHostNameForReconnect() => m_connector?.ModifyHostName(set_to_original: true);

    public override void HandleLoggedOutOrConnectedFromAnotherDevice() => ShowInLobby(Command.Reason.SessionTimeOut);

    public override void HandleServerShutDown() => Show(Command.Reason.SGD_FullMaintenance);

    public override void HandleLoggedOutOrConnectedFromS2SError() => ShowInLobby(Command.Reason.S2SErrorDisconnected);

    public override int GetGamesPlayedInThisApp() => ModelManager.Instance.GetUser() is RummyUser user ? user.GetGamesPlayedInThisApp() : -1;

    /// <summary>In another scene the lobby is loaded first, and the player then reads of a session that has ended, whatever the reason was.</summary>
    private static void ShowInLobby(Command.Reason reason)
    {
        if (BaseAsyncSceneLoader.Instance.CurrentScene != BaseAsyncSceneLoader.ActiveScene.Lobby)
            BaseAsyncSceneLoader.Instance.LoadLobbyScene(() => Show(Command.Reason.SessionTimeOut), isReconnectFromGame: false);
        else
            Show(reason);
    }

    private static void Show(Command.Reason reason) => PopupManager.Instance.ShowForceDisconnectedPopup(reason);
}
