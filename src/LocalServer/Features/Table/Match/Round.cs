using System.Text.Json.Serialization;
using cardGames.models;

namespace LocalServer;

/// <summary>The cards and rules of one round. Each game has its own kind; it knows neither clock nor score nor connections.</summary>
[JsonDerivedType(typeof(GinRound), "gin")]
internal abstract class Round
{
    /// <summary>Stands on the wire where a card or a list of cards is missing or hidden.</summary>
    public const string NoCard = "NC";

    public CardsList[] Hands = [];

    /// <summary>The top card comes first.</summary>
    public CardsList Deck = [];

    /// <summary>The top card comes last.</summary>
    public CardsList Pile = [];

    public int Dealer;
    public int Turn;
    public int TurnsPlayed;
    public MatchState State;

    public abstract MoveResult Play(int seat, Block moves);

    /// <summary>Ends the turn of a player whose time is up.</summary>
    public abstract MoveResult PlayForPlayer();

    /// <summary>Returns the game's own values at the end of a deal message.</summary>
    public abstract object[] DealTail(int seat);

    /// <summary>Returns the game's own values at the end of a move message.</summary>
    public abstract object[] MoveTail(int seat);

    /// <summary>Returns the answer to a reconnect.</summary>
    public abstract SocketMessage Snapshot(Match match, int seat);

    protected void EndTurn()
    {
        Turn = Seat.Other(Turn);
        TurnsPlayed++;
    }
}
