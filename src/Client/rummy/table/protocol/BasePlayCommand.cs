using System.Runtime.CompilerServices;
using cardGames.models;
using common;
using common.comm;
using rummy.controllers;
using rummy.models;
using rummy.views;

namespace rummy.comm;

/// <summary>
/// One move of either player. The registered instance screens the message and hands it to the handler of the current game, which
/// derives from this class and shares its move handlers.
/// </summary>
public partial class BasePlayCommand : GameQueueCommand
{
    public const int CLIENT = GameController.CLIENT;

    /// <summary>Stands in a message where a card is not shown.</summary>
    public const string NoCard = "NC";

    public enum ResponseStatus
    {
        OK = 0,
        Illegal_Card = 1,
        Wrong_Playing_Player = 2,
        Illegal_Meld = 3,
        Illegal_Knock = 4,
        Illegal_layoff = 5,
        Illegal_Move_Order = 6,
        Illegal_Contract = 7,
        Illegal_Switch = 8,
        Illegal_discard = 9,
        illegal_switch_discard = 10,
    }

    /// <summary>The places of the message's parameters.</summary>
    protected static class At
    {
        public const int GameId = 0;
        public const int Status = 1;
        public const int Moves = 2;
        public const int Mover = 3;
        public const int NextPlayer = 4;
        public const int DeckCount = 5;
        public const int ServerState = 6;
        public const int PlayingTime = 7;
        public const int TopDeckCard = 8;
    }

    protected static GameController gameController => GameController.Instance;

    protected static RummyTable table => RummyModelManager.Instance.GetTable() ?? throw new InvalidOperationException("A move has come, but there is no table.");

    public override void Execute(MMessage message)
    {
        // The end of a match doesn't wait for the deal, behind which moves are held.
        if (!MultiPlayerUtils.CheckGameID(message.GetString(At.GameId)) || gameController.IsSettled)
        {
            ReleaseQueue();
            return;
        }
        var isBlocked = RummyGameServerManager.Instance.BlockIncomingPlayCommands;
        if (isBlocked || gameController.IsInReconnect)
        {
            LoggerController.Warning("play command blocked from execution , it shouldn't normally happen except for trying to reconnect under dirty conditions");
            LoggerController.Warning($"BlockIncomingPlayCommands: {isBlocked} IsInReconnect:{gameController.IsInReconnect}");
            ReleaseQueue();
            return;
        }
        if (IsRepeatedByOpponent(message.Params))
        {
            ReleaseQueue();
            return;
        }
        // The opponent's turn begins with the answer to the player's last move, so that one was lost.
        if (IsByOpponent(message.Params) && gameController.IsMoveUnanswered)
        {
            gameController.RefreshAfterMisfit();
            return;
        }
        CommandFactory.Instance.GetPlayCommand(CommandsManager).ProcessPlayData(message.Params);
    }

    public virtual void ProcessPlayData(ParamList data) { }

    /// <summary>Applies a move that the server has accepted. Its first part decides what it is.</summary>
    public virtual void HandleResponse(ParamList data)
    {
        var mover = table.LocalSeatOf(data.GetString(At.Mover));
        var next = table.LocalSeatOf(data.GetString(At.NextPlayer));
        var deckCount = data.GetInt(At.DeckCount);
        var serverState = (GameState)data.GetInt(At.ServerState);
        var moves = data.GetComp(At.Moves);
        var first = moves.GetComp(0);
        var move = CodeOf(first);
        // Lay-offs can come so late that the opponent's hand lies open already.
        if (move != Move.Done)
            OppoHandCardsInfo.ShowIfWanted();
        var playingTime = data.GetInt(At.PlayingTime);
        table.TopDeckCard = data.Count == At.TopDeckCard + 1 ? CardOrNull(data.GetString(At.TopDeckCard)) : null;
        if (mover == CLIENT && move is Move.Pass or Move.Draw or Move.Pickup or Move.Discard or Move.DrawDiscard)
            gameController.ShowIfPlayedForClient(move, move == Move.Pass ? null : CardOf(first));
        if (IsLeftToSnapshot())
            return;
        switch (move)
        {
            case Move.Pass:
                HandlePassTurn(mover, next);
                ReleaseQueue();
                break;
            case Move.Draw:
                HandleDraw(mover, first, deckCount);
                break;
            case Move.Pickup:
                HandlePickUp(mover, first);
                break;
            case Move.Discard:
                HandleDiscardCard(mover, first, remainingCards: UnknownCount, opponenentCards: UnknownCount);
                ReleaseQueue();
                break;
            case Move.Knock:
                HandleKnock(mover, first, moves);
                break;
            case Move.Done:
                HandleDone(mover, first, moves);
                break;
            case Move.DrawDiscard:
                HandleDrawDiscard(mover, first, deckCount);
                break;
            case Move.PickDiscard:
                HandlePickDiscard(mover, first);
                break;
            case Move.Meld or Move.Add:
                throw new FormatException(move + " is not a legal first move");
            default:
                throw new FormatException("Unknown/illegal/unhandled first move received: " + (int)move);
        }
        HandleTableStateAndTurnOwnweship(mover, next, serverState, playingTime);
    }

    /// <summary>The table is out of step with the server.</summary>
    public void HandleIllegalStatus(ResponseStatus responseStatus)
    {
        LoggerController.Error(responseStatus + " response status received");
        gameController.RefreshAfterMisfit();
    }

    /// <summary>Sets whose turn it is and the table's state, after every move.</summary>
    public void HandleTableStateAndTurnOwnweship(int curr_player, int next_player, GameState client_game_state, int current_playing_time)
    {
        const string Name = nameof(HandleTableStateAndTurnOwnweship);
        Trace();
        table.CurrentPlayer = next_player;
        table.Total_time_on_timer = current_playing_time;
        gameController.GameState = client_game_state;
        if (client_game_state == GameState.GameOver)
        {
            ReleaseQueue();
            return;
        }
        var isClientNext = next_player == CLIENT;
        Trace($"{Name} -PHASE {(curr_player == next_player ? "TWO" : "ONE")}");
        Trace($"{Name} -next_player: {(isClientNext ? "client" : "opponent")}");
        Trace($"{Name} -client_game_state: {client_game_state}");
        if (curr_player == next_player)
            ContinueTurn(isClientNext, client_game_state);
        else
            BeginTurn(isClientNext, client_game_state);
    }

    /// <summary>Null for <see cref="NoCard"/>.</summary>
    public static Card? CardOrNull(string code) => code is NoCard or "" ? null : new(code);

    /// <summary>True if the move didn't fit the table: the snapshot that has been asked for holds it, so it is not applied.</summary>
    protected bool IsLeftToSnapshot()
    {
        if (!gameController.IsInReconnect)
            return false;
        ReleaseQueue();
        return true;
    }

    /// <summary>Counts of cards are part of a move, so two moves in a row are never the same. The player's own are held against what he has sent.</summary>
    private bool IsRepeatedByOpponent(ParamList data)
    {
        var (before, now) = (gameController.LatestMove, $"{data}");
        gameController.LatestMove = now;
        return now == before && IsByOpponent(data);
    }

    /// <summary>A refusal names no mover, and is meant for the player.</summary>
    private static bool IsByOpponent(ParamList data) => data.Count > At.Mover && table.LocalSeatOf(data.GetString(At.Mover)) != CLIENT;

    protected static Move CodeOf(CompositeParam move) => (Move)move.GetInt(0);

    protected static void Trace([CallerMemberName] string line = "") => LoggerController.Write(line, LoggerController.Module.Game);

    private static void ContinueTurn(bool isClient, GameState serverState)
    {
        if (serverState == GameState.Pass)
            LoggerController.Warning("table state changed to pass on second phase. should not happen");
        // A card that is being dragged from the deck straight to the pile keeps its state.
        var ownDiscard = table.State == RummyGameState.PlayerTurnDrawToDiscard ? table.State : RummyGameState.PlayerTurnDiscard;
        table.State = StateOf(serverState, isClient, inPlay: isClient ? ownDiscard : RummyGameState.OppoTurnDiscard);
    }

    private static void BeginTurn(bool isClient, GameState serverState)
    {
        if (serverState != GameState.BetweenRounds)
            RummySoundsController.Instance.StartTurn();
        if (isClient)
        {
            table.IncPlayerTurnNumber();
            gameController.TurnPassed();
        }
        if (serverState == GameState.Deal)
            LoggerController.Warning("table state changed to deal on first phase. should not happen");
        if (serverState == GameState.BetweenRounds)
            LoggerController.Warning("table state changed to end round on first phase. should PROBABLY not happen");
        table.State = StateOf(serverState, isClient, inPlay: isClient ? RummyGameState.PlayerTurnDraw : RummyGameState.OppoTurnDraw);
        TableView.Instance?.TableContentsView.RestartTurnTimer(isClient);
    }

    private static RummyGameState StateOf(GameState serverState, bool isClient, RummyGameState inPlay) => serverState switch
    {
        GameState.Deal => RummyGameState.Deal,
        GameState.Pass => isClient ? RummyGameState.PlayerPass : RummyGameState.OppoPass,
        GameState.Play => inPlay,
        GameState.BetweenRounds => RummyGameState.EndRound,
        _ => throw new FormatException($"A move names the game state {(int)serverState}; only 0 to 4 exist."),
    };
}
