using cardGames.models;
using common;
using common.comm;
using Engine;
using rummy.controllers;
using rummy.models;
using static common.comm.CommandsBuilder;
using static rummy.comm.RummyCommandsBuilder;

namespace rummy.comm;

/// <summary>The connection to the game server as the rummy tables use it.</summary>
public sealed class RummyGameServerManager : GameServerManager
{
    public static new RummyGameServerManager Instance => Singles.Get<RummyGameServerManager>();

    /// <summary>True while the player is on his way back to a match: deals, moves and round ends are refused meanwhile, since the snapshot will hold them.</summary>
    public bool BlockIncomingPlayCommands => GameController.Instance.WayBack is { Reached: > MatchReturn.Stage.Away };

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

    protected override void RegisterCommands()
    {
        base.RegisterCommands();
        var commands = Commands_manager;
        commands.OverrideCommand(CONNECT_TO_TABLE_CODE, new RummyConnectToTableCommand());
        commands.RegisterCommand(GAME_CREADTED_CODE, new GameCreatedCommand());
        commands.RegisterCommand(START_ROUND_CODE, new StartRoundCommand());
        commands.RegisterCommand(PLAY_CODE, new BasePlayCommand());
        commands.RegisterCommand(END_ROUND_CODE, new BaseEndCommand());
        commands.RegisterCommand(PLAYER_STATUS_CODE, new PlayerStatusCommand());
        commands.RegisterCommand(QUIT_CODE, new QuitGameCommand());
        commands.RegisterCommand(RECONNECT_CODE, new BaseReconnectCommand());
        commands.RegisterCommand(CHAT_CODE, new RummyChatCommand());
        commands.RegisterCommand(END_ROUND_AUTO_CODE, new AutoWinCommand());
        commands.RegisterCommand(DISCONNECT_CODE, new DisconnectCommand());
        commands.RegisterCommand(DEBUG_END_ROUND_CODE, new BaseCheatCommand());
        commands.RegisterCommand(DEBUG_END_ROUND_WITH_GAP_CODE, new EndRoundWithGapCheatCommand());
        commands.RegisterCommand(DEBUG_END_CONTRACT_ROUND_CODE, new Rummy51CheatCommand());
        commands.RegisterCommand(DEBUG_SET_CONTRACT_ROUND_CODE, new Rummy51ContractSetRoundCommand());
        commands.RegisterCommand(DEBUG_SET_CARDS_CODE, new Rummy51SetUserCardsCommand());
        commands.RegisterCommand(REMATCH_CODE, new RematchCommand());
        commands.RegisterCommand(GLOBAL_TIMER_CODE, new GlobalTimerStatusCommand());
        commands.RegisterCommand(AWARD_ITEMS, new AwardItemsCommand());
        commands.RegisterCommand(RELOGIN_HYBRID, new ReloginHybridCommand());
    }

    /// <summary>Whoever is not in the lobby yet reads there of a session that has ended, whatever the reason was.</summary>
    private static void ShowInLobby(Command.Reason reason)
    {
        var isInLobby = BaseAsyncSceneLoader.Instance.CurrentScene == BaseAsyncSceneLoader.ActiveScene.Lobby;
        GameController.Instance.GoToLobby(() => Show(isInLobby ? reason : Command.Reason.SessionTimeOut));
    }

    private static void Show(Command.Reason reason) => PopupManager.Instance.ShowForceDisconnectedPopup(reason);
}
