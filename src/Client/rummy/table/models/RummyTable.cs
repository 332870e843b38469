using cardGames.models;
using common;
using rummy.rules;

namespace rummy.models;

/// <summary>The table being played, and the owner of the game state.</summary>
public class RummyTable(int numOfPlayers, IRummyMatch? rummyMatch = null) : Table
{
    /// <summary>Every game type has two seats.</summary>
    public const int GIN_NUM_OF_PLAYERS = 2;

    private const int NoGlobalTimer = -1;

    private readonly RummyPlayer?[] players = new RummyPlayer?[numOfPlayers];
    private RummyGameState state;

    /// <summary>Raised with the cards left in the deck.</summary>
    public event Action<int>? OnCardDrawnFromDeck;

    public event Action? OnDiscardPileChanged;

    public event Action<RummyGameState>? OnStateEnter;

    public event Action<RummyGameState>? OnStateExit;

    public IRummyMatch? RummyMatch { get; private set; } = rummyMatch;

    /// <summary>The last Contract round was won by going out in one turn.</summary>
    public bool IsWonByHunt { get; set; }

    /// <summary>The last card is the top one.</summary>
    public CardsList DiscardPile { get; set; } = [];

    /// <summary>The local seat whose turn it is.</summary>
    public int CurrentPlayer { get; set; }

    public int CardsRemainingInDeck { get; set; } = GinRulesController.GetInitialDeckSize(Variant.Regular);

    /// <summary>The draw for the first turn.</summary>
    public CardsList? HighCards { get; set; }

    /// <summary>Seconds.</summary>
    public int DelayBetweenRounds { get; set; }

    public Card? TopDeckCard { get; set; }

    public Card? FirstFacedUpCardInRound { get; set; }

    /// <summary>Seconds that each seat has for the whole match; -1 when it has no such limit.</summary>
    public int GlobalTimerInitialValue { get; private set; }

    /// <summary>The player has used up his time in this match, and so lost it.</summary>
    public bool HasRunOutOfTime { get; set; }

    public bool HasGlobalTimer => GlobalTimerInitialValue != NoGlobalTimer && GlobalTimers.Length > 0;

    /// <summary>Seconds left, by the seats' numbers on the server.</summary>
    public float[] GlobalTimers { get; private set; } = [];

    /// <summary>The final score: the client's, the opponent's.</summary>
    public (int Client, int Opponent) Score { get; set; }

    /// <summary>The most deadwood with which a knock is allowed.</summary>
    public int MaximumDeadwood { get; private set; } = GinRulesController.DEFAULT_MAX_DEADWOOD;

    /// <summary>The client's cards when its discard began; -1 before.</summary>
    public int CardCountAtRoundStart { get; set; } = -1;

    /// <summary>The state before the last change; a wait for the server doesn't count.</summary>
    public RummyGameState PrevState { get; private set; }

    /// <summary>Setting it raises exit, then enter. Waiting for the server and coming back to the same state raise nothing.</summary>
    public RummyGameState State
    {
        get => state;
        set
        {
            if (state != RummyGameState.WaitingForAck)
                PrevState = state;
            var from = PrevState;
            state = value;
            if (value == from)
                return;
            LoggerController.Write($"rummy table state changed from {from} to {value}");
            if (value == RummyGameState.WaitingForAck)
                return;
            OnStateExit?.Invoke(from);
            OnStateEnter?.Invoke(value);
        }
    }

    public bool IsPlayerTurn => state is RummyGameState.PlayerPass or RummyGameState.PlayerTurnDraw
        or RummyGameState.PlayerTurnDrawToDiscard or RummyGameState.PlayerTurnDiscard;

    /// <summary>The player has his new card of this turn, in his hand or still under the pointer.</summary>
    public bool HasPlayerTaken => state is RummyGameState.PlayerTurnDrawToDiscard or RummyGameState.PlayerTurnDiscard;

    public bool IsOpponentTurn => state is RummyGameState.OppoPass or RummyGameState.OppoTurnDraw or RummyGameState.OppoTurnDiscard;

    public int GetMaxPlayerNum => GIN_NUM_OF_PLAYERS;

    public void UpdateMatch(IRummyMatch match) => RummyMatch = match;

    public void SetPlayer(int index, RummyPlayer player) => players[index] = player;

    public RummyPlayer? GetPlayer(int position) => position is 0 or 1 ? players[position] : null;

    public override User? GetUser(int index) => GetPlayer(index)?.User;

    public override int GetScore(int index) => GetPlayer(index)?.Score ?? 0;

    public override int ServerToLocalPos(int server_position) =>
        (server_position - Server_to_local_pos + GIN_NUM_OF_PLAYERS) % GIN_NUM_OF_PLAYERS;

    public override int LocalToServerPos(int local_position) =>
        (local_position + Server_to_local_pos + GIN_NUM_OF_PLAYERS) % GIN_NUM_OF_PLAYERS;

    public override void SortPlayerCards() => throw new NotSupportedException("The hand views sort the cards.");

    /// <param name="number_of_cards_in_deck">The count after the draw.</param>
    public void RemoveTopCardFromDeck(int number_of_cards_in_deck)
    {
        CardsRemainingInDeck = number_of_cards_in_deck;
        OnCardDrawnFromDeck?.Invoke(number_of_cards_in_deck);
    }

    public void RemoveTopCardFromPile()
    {
        if (DiscardPile.Count == 0)
            throw new InvalidOperationException("The top card of the discard pile was taken, but the pile is empty.");
        DiscardPile.RemoveAt(DiscardPile.Count - 1);
        RaiseDiscardPileChanged();
    }

    /// <summary>For those who change <see cref="DiscardPile"/> themselves, as the deal does.</summary>
    public void RaiseDiscardPileChanged() => OnDiscardPileChanged?.Invoke();

    public void SetGlobalTimer(int time)
    {
        GlobalTimerInitialValue = time;
        if (time == NoGlobalTimer)
            return;
        GlobalTimers = new float[players.Length];
        Array.Fill(GlobalTimers, time);
    }

    /// <param name="remainingTimes">In the order of the seats on the server.</param>
    public void UpdateGlobalTimers(List<int> remainingTimes)
    {
        if (GlobalTimerInitialValue != NoGlobalTimer && remainingTimes.Count > 0)
            GlobalTimers = [.. players.Select((_, seat) => (float)remainingTimes[seat])];
    }

    public void SetMaximumDeadwood(int maxDeadwood)
    {
        if (maxDeadwood < 0)
            throw new ArgumentOutOfRangeException(nameof(maxDeadwood), maxDeadwood, "The most deadwood for a knock can't be negative.");
        MaximumDeadwood = maxDeadwood;
        LoggerController.Write($"max allowed deadwood = {maxDeadwood}");
    }
}
