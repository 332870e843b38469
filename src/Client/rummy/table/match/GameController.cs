using System.Runtime.CompilerServices;
using common;
using common.comm;
using common.utils;
using Engine;
using rummy.comm;
using rummy.models;
using rummy.rules;

namespace rummy.controllers;

/// <summary>The server's state of a game, as play and reconnect messages name it.</summary>
public enum GameState { Deal = 0, Pass = 1, Play = 2, BetweenRounds = 3, GameOver = 4 }

/// <summary>
/// The one controller of a match, which lives for the whole run. It connects the player to a table, sends his moves, and applies
/// what the table's commands have decoded. This file has the state that its other files, the commands and the views share.
/// </summary>
public sealed partial class GameController : Component
{
    /// <summary>The player's local seat.</summary>
    public const int CLIENT = 0;

    public const int OPPONENT = 1;

    /// <summary>Where the ace stands in a run: before the two, after the king, or either.</summary>
    public enum AceRankMeldMode { None, AceLow, AceHigh, AceBoth }

    public static GameController Instance => Singles.Get<GameController>();

    /// <summary>Raised with the deadwood of a Gin hand, or the meld points of a Contract hand.</summary>
    public event Action<int>? OnHandSorted;

    /// <summary>Raised when the views have added a round's points to the players.</summary>
    public event Action? OnScoresUpdated;

    /// <summary>Raised when the turn comes to the player, with the number of his turns so far.</summary>
    public event Action<int>? OnTurnPassed;

    /// <summary>Raised when a knock or a going out begins to be shown: what lies over the table makes way.</summary>
    public event Action? OnKnockPressed;

    /// <summary>Raised with the number of cards in the opponent's hand.</summary>
    public event Action<int>? oppoNumCardChanged;

    /// <summary>The table in play; null before the first deal of the run.</summary>
    public RummyTable? currentTable { get; set; }

    /// <summary>Null before the first connection of the run.</summary>
    public IRummyRules? RummyRules { get; private set; }

    public GinRulesController? GinRules => RummyRules as GinRulesController;

    /// <summary>The tile rules count too.</summary>
    public Rummy51RulesController? Rummy51Rules => RummyRules as Rummy51RulesController;

    public GameType currentGameType { get; private set; }

    public GameState GameState { get; set; }

    /// <summary>True when the match is over or none has begun. Views and commands ignore late input then.</summary>
    public bool GameEnded { get; set; } = true;

    public bool UnderFullMaintenance { get; set; }

    /// <summary>True from the creation of the game until its table is on screen.</summary>
    public bool SearchingForPlayers
    {
        get;
        set
        {
            field = value;
            if (!value)
                soughtSeat = null;
        }
    }

    /// <summary>No finished round lies on the table, although one has ended: its deck ran out, or the player has come back since.</summary>
    public bool RoundEndedByHittingTheWallOrOnDisconnection { get; set; }

    /// <summary>The end of the game is shown without the last round's animation.</summary>
    public bool SkippingToEnd { get; set; }

    public bool UsedVoucher { get; set; }

    public bool AllowRematch { get; set; }

    /// <summary>A new match at the same table is being loaded.</summary>
    public bool loadingNewGame { get; set; }

    /// <summary>The round points of the whole match, for the first-time rules.</summary>
    public int ClientPoints { get; set; }

    /// <inheritdoc cref="ClientPoints"/>
    public int OpponentPoints { get; set; }

    /// <summary>Set while end data are parsed whose balance is not the match's last word.</summary>
    public bool dont_report_if_balance_is_zero { get; set; }

    private RummyTable Table => currentTable ?? throw new InvalidOperationException("No round has been dealt, so there is no table in play.");

    private IRummyRules Rules => RummyRules ?? throw new InvalidOperationException("The player has not connected to a table, so there are no rules.");

    private static RummyModelManager Store => RummyModelManager.Instance;

    private static RummyGameServerManager Server => RummyGameServerManager.Instance;

    /// <summary>The game of the running brand.</summary>
    public static GameType GetGameByApp() => MultiAppManager.GetApp() switch
    {
        MultiAppManager.App.Tessora => GameType.Tessora,
        MultiAppManager.App.Brisko => GameType.Contract,
        _ => GameType.Gin,
    };

    /// <summary>True at a tile table, whatever the brand: who closes the program in the middle of his match may come back with another one.</summary>
    public static bool PlaysTiles => (Store.GetCurrGameType() ?? GetGameByApp()) == GameType.Tessora;

    public RummyPlayer GetClientPlayer() => Table.GetPlayer(CLIENT) ?? throw new InvalidOperationException("The player has no seat at the table.");

    public void RaiseHandSorted(int value) => Host.Raise(OnHandSorted, value);

    public void RaiseScoresUpdated() => Host.Raise(OnScoresUpdated);

    public void RaiseKnockPressed() => Host.Raise(OnKnockPressed);

    /// <param name="amount">Frames, or seconds of real time.</param>
    public Routine InvokeActionWithDelay(bool inFrames, float amount, Action? action) => InvokingUtils.InvokeActionWithDelay(inFrames, amount, action, this);

    protected override void OnCreated()
    {
        if (!Singles.First(this))
            return;
        var server = Server;
        var background = BackgroundController.Instance;
        server.Socket_Disconnected_Event += HandleDisconnectionEvent;
        server.Socket_Reconnected_Event += HandleReconnect;
        server.Commands_manager.OnGameCommandFailed += RefreshAfterFailure;
        background.OnGoingToBackground += OnGoingToBackGround;
        background.OnBackFromBackground += OnBackFromBackground;
        OnTableMeldsModel.Instance.ForceReconnect = ForceReconnect;
        AtEnd(() =>
        {
            server.Socket_Disconnected_Event -= HandleDisconnectionEvent;
            server.Socket_Reconnected_Event -= HandleReconnect;
            server.Commands_manager.OnGameCommandFailed -= RefreshAfterFailure;
            background.OnGoingToBackground -= OnGoingToBackGround;
            background.OnBackFromBackground -= OnBackFromBackground;
        });
    }

    private static void ReleaseGameQueue([CallerMemberName] string caller = "") =>
        Server.Commands_manager.EnableCommandsQueue(CommandsManager.QueueTypes.Game, caller);
}
