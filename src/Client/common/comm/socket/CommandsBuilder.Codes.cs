/*
 * Holds the codes that stand at the head of messages to and from the game server, and a list of
 * those that report errors. The building methods of this class hand a code to a new MMessage, and
 * Encoder writes it in front of the block of parameters. Decoder takes the first two characters of
 * a received text as its code, whatever follows them. The server knows the same values, so
 * changing one here alone breaks the exchange.
 */
namespace common.comm;

/// <summary>The codes of the game server's protocol. A request and its answer have the same one.</summary>
public abstract partial class CommandsBuilder
{
    public const string ECHO_CODE = "XX";
    public const string CONNECT_TO_TABLE_CODE = "C1";
    public const string GAME_CREADTED_CODE = "C2";
    public const string START_ROUND_CODE = "C3";
    public const string PLAY_CODE = "C4";
    public const string END_ROUND_CODE = "C5";
    public const string PLAYER_STATUS_CODE = "C6";
    public const string QUIT_CODE = "C7";
    public const string RECONNECT_CODE = "C8";
    public const string SEARCH_AGAIN_CODE = "C9";
    public const string CHAT_CODE = "CA";
    public const string ROUND_HISTORY_CODE = "CB";
    public const string END_ROUND_AUTO_CODE = "CD";
    public const string REMATCH_CODE = "CE";
    public const string DISCONNECT_CODE = "CF";
    /// <summary>
    /// The same value as DISCONNECT_CODE: the two can't both be labels in one switch, and a
    /// received CF doesn't tell which name was meant.
    /// </summary>
    public const string DISCONNECTED_CODE = "CF";
    public const string STORE_BOTS_AVATAR = "CG";
    public const string GET_OPPO_STATS_CODE = "CI";
    public const string PLAY_WITH_FRIENDS_CODE = "CJ";
    public const string VALIDATE_PLAY_WITH_FRIENDS_CODE = "CK";
    public const string CANCEL_PLAY_WITH_FRIENDS_CODE = "CL";
    public const string QUIT_DATA_CODE = "CN";
    public const string START_ARENA_STAGE = "SA";
    public const string SEND_DATA_CODE = "C100";
    public const string GET_LEADER_BOARD = "L1";
    public const string UPDATE_LEADER_BOARD = "L2";
    public const string UPDATE_USER_FRIENDS = "L3";
    public const string AWARD_ITEMS = "PB";
    public const string RELOGIN_HYBRID = "RH";
    public const string DEBUG_END_ROUND_CODE = "X2";
    public const string DEBUG_END_ROUND_WITH_GAP_CODE = "X3";

    public const string INTERNAL_SERVER_ERROR = "E1";
    public const string MESSAGE_FORMAT_ERROR = "E2";
    public const string BAD_PARAMS_ERROR = "E3";
    public const string UNKNOWN_COMMAND_ERROR = "E4";
    public const string NOT_LOGGED_IN_ERROR = "E5";
    public const string BAD_FLOW_ERROR = "E6";
    public const string SERVER_SHUTDOWN_ERROR = "E7";
    public const string BANNED_USER_ERROR = "E8";
    public const string S2S_ERROR = "E9";

    /// <summary>
    /// Names the error constants a second time, by hand: a new one is missing here until it is
    /// added as well.
    /// </summary>
    public static readonly IReadOnlyList<string> ErrorCodes =
    [
        INTERNAL_SERVER_ERROR, MESSAGE_FORMAT_ERROR, BAD_PARAMS_ERROR, UNKNOWN_COMMAND_ERROR, NOT_LOGGED_IN_ERROR,
        BAD_FLOW_ERROR, SERVER_SHUTDOWN_ERROR, BANNED_USER_ERROR, S2S_ERROR,
    ];
}
