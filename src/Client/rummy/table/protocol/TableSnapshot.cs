using cardGames.models;
using common.comm;
using rummy.controllers;

namespace rummy.comm;

/// <summary>The whole state of a game, as far as all games share it. It is read at once, so that a damaged message changes nothing.</summary>
internal class TableSnapshot(MMessage message)
{
    public string GameId { get; } = message.GetString(1);

    public CompositeParam Players { get; } = message.GetComp(2);

    public CardsList Hand { get; } = new(message.GetString(3));

    public string Dealer { get; } = message.GetString(5);

    public string Turn { get; } = message.GetString(6);

    public GameState State { get; } = (GameState)message.GetInt(7);

    /// <summary>Of the turn, or of the pause between two rounds.</summary>
    public float SecondsLeft { get; } = message.GetFloat(8);

    public float TurnSeconds { get; } = message.GetFloat(9);

    public int Round { get; } = message.GetInt(10);

    public int DeckCount { get; } = message.GetInt(11);

    public CardsList Pile { get; } = message.GetString(12) == BasePlayCommand.NoCard ? [] : new(message.GetString(12));

    /// <summary>In the order of the server's seats.</summary>
    public List<int> Scores { get; } = message.GetComp(14).ToIntList();

    public Card? TopDeckCard { get; } = BasePlayCommand.CardOrNull(message.GetString(15));

    public int TotalNumOfGames { get; } = message.GetInt(16);

    /// <summary>What is left of the time banks, in the order of the server's seats.</summary>
    public List<int> GlobalTimers { get; } = message.ContainsComp(17) ? message.GetComp(17).ToIntList() : [];

    /// <summary>The seconds of a full time bank, or -1.</summary>
    public int GlobalTimer { get; } = message.GetInt(18);

    public int MaximumDeadwood { get; } = message.GetInt(19);

    /// <summary>JSON, plain or packed.</summary>
    public string StartData { get; } = message.GetString(20);

    /// <inheritdoc cref="StartData"/>
    public string RoundData { get; } = message.GetString(22);

    /// <summary>By both players in this match. Half of them were the player's.</summary>
    public int TurnsPlayed { get; } = message.GetInt(23);
}
