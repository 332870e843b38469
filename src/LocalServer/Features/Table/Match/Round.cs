using System.Text.Json.Serialization;
using cardGames.models;

namespace LocalServer;

/// <summary>The cards and rules of one round. Each game has its own kind; it knows neither clock nor score nor connections.</summary>
[JsonDerivedType(typeof(GinRound), "gin")]
[JsonDerivedType(typeof(ContractRound), "contract")]
internal abstract class Round
{
    /// <summary>Stands on the wire where a card or a list of cards is missing or hidden.</summary>
    public const string NoCard = "NC";

    /// <summary>The round ends when a turn leaves no more than this in the deck.</summary>
    public const int CardsNeverDrawn = 2;

    public CardsList[] Hands = [];

    /// <summary>The top card comes first.</summary>
    public CardsList Deck = [];

    /// <summary>The top card comes last.</summary>
    public CardsList Pile = [];

    public int Dealer;
    public int Turn;
    public int TurnsPlayed;
    public MatchState State;

    /// <summary>True if the player on turn has drawn or picked up, and has yet to discard.</summary>
    internal abstract bool HasDrawn { get; }

    internal object PileText => Pile.Count == 0 ? NoCard : Pile;

    public abstract MoveResult Play(int seat, Block moves);

    /// <summary>Makes the next move for a player whose time is up. A few calls end his turn.</summary>
    public abstract MoveResult PlayForPlayer();

    /// <summary>Gives the player on turn the deck's top card, without a move that anybody is shown.</summary>
    public abstract void DrawUnseen();

    /// <summary>Returns the game's own values at the end of a deal message.</summary>
    public abstract object[] DealTail(int seat);

    /// <summary>Returns the game's own values at the end of a move message.</summary>
    public abstract object[] MoveTail(int seat);

    /// <summary>Returns the list of scores at the end of a round, as the seat gets it. The match's scores include the round.</summary>
    public abstract Block Results(Match match, RoundScore score, int seat);

    /// <summary>Returns the answer to a reconnect.</summary>
    public abstract SocketMessage Snapshot(Match match, int seat);

    /// <summary>Returns the values with which the snapshots of all games begin.</summary>
    /// <param name="cardsAfterDraw">How many cards the player on turn held after his draw; null before it, and in games where that doesn't matter.</param>
    protected object[] SnapshotHead(Match match, int seat, object playerState, int knockLimit, bool hasPassed, int? cardsAfterDraw = null) =>
    [
        0, match.Id, match.Players, Hands[seat], cardsAfterDraw ?? (object)"", Seat.Letter(Dealer), Seat.Letter(Turn), match.State,
        (int)match.SecondsLeft, match.TurnSeconds, match.RoundNumber, Deck.Count, PileText, playerState, match.Scores, TopCardFor(seat),
        match.Seats[seat].MatchNumber, Match.BySeat(each => (int)match.BankOf(each)), match.BankSeconds, knockLimit,
        match.StartData(seat), hasPassed, match.RoundData(seat), TurnsFor(match.Seats[seat], isOnTurn: seat == Turn),
    ];

    protected bool DrawsNext(int seat) => seat == Turn && State == MatchState.Play && !HasDrawn;

    /// <summary>The client shows the card while it is being dragged from the deck, before the server has heard of the draw.</summary>
    protected object TopCardFor(int seat) => DrawsNext(seat) ? Deck[0] : NoCard;

    protected Card TakeIntoHand(CardsList from, int index)
    {
        var card = from[index];
        from.RemoveAt(index);
        Hands[Turn].Add(card);
        return card;
    }

    /// <summary>Follows a discard that has not won the round.</summary>
    protected void EndTurnOrRound()
    {
        if (Deck.Count <= CardsNeverDrawn)
            State = MatchState.BetweenRounds;
        else
            EndTurn();
    }

    protected void EndTurn()
    {
        Turn = Seat.Other(Turn);
        TurnsPlayed++;
    }

    /// <summary>
    /// Returns the turns of both players, of which the client takes half for its player's own. He goes on counting from round to round, so
    /// those that he had in earlier rounds are added twice.
    /// </summary>
    private int TurnsFor(Seat player, bool isOnTurn)
    {
        var ownInRound = (TurnsPlayed + (isOnTurn ? 1 : 0)) / 2;
        return TurnsPlayed + 2 * (player.Turns - ownInRound);
    }
}
