/*
 * Registers the commands that each game shares and decides how the client reacts to an error code
 * from the server. OnCreated calls RegisterCommands right after it has made the commands manager,
 * so the table of codes is filled before a connector exists. Received error codes end in
 * OnErrorReceived, which shows a popup, calls one of the abstract handlers that a game implements,
 * or does both.
 */
using cardGames;
using common.models;
using static common.comm.CommandsBuilder;

namespace common.comm;

/// <summary>The messages that every connection understands, the server's errors among them.</summary>
public abstract partial class GameServerManager
{
    public abstract void HandleLoggedOutOrConnectedFromAnotherDevice();

    public abstract void HandleServerShutDown();

    public abstract void HandleLoggedOutOrConnectedFromS2SError();

    /// <summary>Shows the player what an error code of the server means. Nothing is sent again.</summary>
    public void OnErrorReceived(string? errorCode)
    {
        LoggerController.Write($"Error received from server: {errorCode}");
        switch (errorCode)
        {
            case NOT_LOGGED_IN_ERROR:
                UploadLog(errorCode);
                HandleLoggedOutOrConnectedFromAnotherDevice();
                break;
            case SERVER_SHUTDOWN_ERROR:
                UploadLog(errorCode);
                HandleServerShutDown();
                break;
            case BANNED_USER_ERROR:
                CardGamesPopupManager.Instance.ShowBanUserPopup(AddMode.ShowAndRemove, CommonUser.AccountStatus.BanFromLogin);
                break;
            case S2S_ERROR:
                UploadLog(errorCode);
                HandleLoggedOutOrConnectedFromS2SError();
                break;
            // Null and unlisted codes land here: the popup gets the raw code, then the player is
            // treated as logged out, without a log upload.
            default:
                CardGamesPopupManager.Instance.ShowGameServerGeneralErrorPopup(errorCode);
                HandleLoggedOutOrConnectedFromAnotherDevice();
                break;
        }
    }

    /// <summary>A game adds the codes of its tables after these.</summary>
    protected virtual void RegisterCommands()
    {
        // A code can be registered once, since a second Add to the dictionary throws. A game that
        // replaces one of these must use OverrideCommand after calling the base method.
        var commands = Commands_manager;
        commands.RegisterCommand(CONNECT_TO_TABLE_CODE, new ConnectToTableCommand());
        commands.RegisterCommand(GET_OPPO_STATS_CODE, new GetOpponentStatsCommand());
        commands.RegisterCommand(STORE_BOTS_AVATAR, new StoreBotsAvatarCommand());
        // The answer clears the time of the pending echo; otherwise KeepAlive would count on to
        // the disconnect threshold.
        commands.RegisterCommand(ECHO_CODE, new EchoCommand(ConnectionCheckAnswerReceived));
        commands.RegisterCommand(PLAY_WITH_FRIENDS_CODE, new PlayWithFriendsCommand());
        commands.RegisterCommand(VALIDATE_PLAY_WITH_FRIENDS_CODE, new ValidateFriendInviteCommand());
        commands.RegisterCommand(CANCEL_PLAY_WITH_FRIENDS_CODE, new CancelPlayWithFriendsCommand());
        // One instance serves all error codes, so OnErrorReceived tells them apart by its
        // argument.
        var error = new ErrorCommand(OnErrorReceived);
        foreach (var code in ErrorCodes)
            commands.RegisterCommand(code, error);
    }

    private static void UploadLog(string errorCode) => LoggerController.Instance.SendLogDataToServer("ForceDisconnect", errorCode, LogLocal: false);
}
