/*
 * Names the events, templates and parameters that the server's messages use. The codes are
 * compared as whole strings: event ids as keys of the stored events, template codes against a
 * zone's TemplateId. Changing a value here cuts the link to the messages that carry it.
 */
namespace common.ims;

/// <summary>The server's codes for events and for the kinds of popup.</summary>
public abstract partial class IMSController
{
    /// <summary>
    /// Event ids are text, not numbers, and must equal the keys under "evs" in a delivery.
    /// </summary>
    public const string EVENT_LOGIN = "1";
    public const string EVENT_END_GAME = "2";
    public const string EVENT_INSUFFICIANT_BALANCE = "4";
    public const string EVENT_SUCCESS_DEPOSIT = "5";
    public const string EVENT_CLOSE_CASHIER = "6";
    public const string EVENT_BACK_TO_LOBBY = "11";
    public const string EVENT_BONUS_AWARD = "12";
    public const string EVENT_START_GAME = "13";
    public const string EVENT_INSUFFICIANT_GEMS = "25";
    public const string EVENT_PRE_END_GAME = "26";
    public const string EVENT_CASHIER = "32";
    public const string EVENT_MINIGAME_CLOSE = "36";
    public const string CLIENT_EVENT_INSUFFICIENT_FUNDS = "102";

    public const string IMS_RAFFLE_PO_TEMPLATE = "RF";
    public const string IMS_MGAP_TEMPLATE = "MG";
    public const string IMS_BONUS_TEMPLATE = "BO";
    public const string IMS_CHALLENGE_TEMPLATE = "CH";
    public const string IMS_OPEN_TABLE_TEMPLATE = "OT";
    public const string IMS_PO_TEMPLATE = "PO";
    public const string IMS_OPEN_CASHIER_TEMPLATE = "OC";
    public const string IMS_CASHIER_TEMPLATE = "CR";
    public const string IMS_QUEST_TEMPLATE = "QU";
    public const string IMS_QUEST_OPEN_TABLE_TEMPLATE = "QT";
    public const string IMS_BEST_PRIZE_CONTEST_TEMPLATE = "CO";
    public const string IMS_LEADER_BOARD_CONTEST_TEMPLATE = "CLB";
    public const string IMS_VIDEO_TEMPLATE = "MV";
    public const string IMS_INTERSTITIAL_TEMPLATE = "IA";
    /// <summary>
    /// PopupOf opens nothing for "TT" and "POG". Such zones are looked up by template instead,
    /// through GetTopicalZone and GetMiniGamePoZone.
    /// </summary>
    public const string TOPCAL_OPEN_TABLE_TEMPLATE = "TT";
    public const string IMS_PO_MINIGAME_TEMPLATE = "POG";

    public const string OPTIONAL_PARAM_INITIAL_ROOM = "initialRoom";
    public const string OPTIONAL_PARAM_PROMO_LOCATION = "promoLocation";

    /// <summary>
    /// HandleInsufficientFunds shows this for one second, and the server's offer follows when it
    /// closes.
    /// </summary>
    public const string INSUFFICIENT_COINS_MSG = "Not enough coins to play";
}
