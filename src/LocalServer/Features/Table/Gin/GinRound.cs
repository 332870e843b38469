/*
 * Runs one round of Gin: it checks each move against the state of the turn, changes the hands,
 * deck and pile, and reports what happened. Play chooses the action by the code of the move, and
 * PlayForPlayer chooses one without any move. Both rest on the same two steps: Take brings a card
 * into the hand and Throw lays one on the pile, and between them they keep IsDiscarding true while
 * a discard or a knock is due. Knock closes the round and scores it.
 */
using cardGames.models;
using rummy.rules;
using static LocalServer.Moves;

namespace LocalServer;

/// <summary>A round of Gin: the offer of the open card, then draws and discards until somebody knocks or the deck runs out.</summary>
internal sealed class GinRound : Round
{
    private const int Bonus = 25;

    /// <summary>
    /// The most points that the leftovers of a knock may be worth, since GinKnock.Read refuses
    /// more. At 0 they must be worth nothing.
    /// </summary>
    public int KnockLimit;
    public bool IsDiscarding;

    /// <summary>True after two passes, until the starter has drawn from the deck.</summary>
    public bool MustDraw;

    internal override bool HasDrawn => IsDiscarding;

    private CardsList Hand => Hands[Turn];

    public override MoveResult Play(int seat, Block moves)
    {
        var move = moves.Inner(0);
        if (!int.TryParse(move.Text(0), out var code))
            return MoveStatus.IllegalMoveOrder;
        var mayDraw = State == MatchState.Play && !HasDrawn;
        // This doesn't ask for MatchState.Play, because picking up is also how the open card is
        // accepted during the offer; Take then ends the offer. After two passes the state is Play,
        // and MustDraw alone keeps the pile shut.
        var mayPickUp = !HasDrawn && !MustDraw;
        // The joker arm must stand before the pickups, or Take would already have moved the joker.
        // Only the chosen arm runs, so a move refused here leaves the cards alone. Add is refused
        // because Knock works out the lay-offs itself.
        return (MoveCode)code switch
        {
            MoveCode.Pass when State == MatchState.Pass => Pass(),
            MoveCode.Draw when mayDraw => Draw(),
            MoveCode.DrawDiscard when mayDraw => Discard(MoveCode.DrawDiscard, Take(Deck, 0)),
            MoveCode.Pickup or MoveCode.PickDiscard when mayPickUp && Pile[^1].IsJoker => MoveStatus.IllegalCard,
            MoveCode.Pickup when mayPickUp => new MoveReport(seat, Only(MoveCode.Pickup, Take(Pile, Pile.Count - 1))),
            MoveCode.PickDiscard when mayPickUp => Discard(MoveCode.PickDiscard, Take(Pile, Pile.Count - 1)),
            MoveCode.Discard when HasDrawn => FindInHand(move.Text(1)) is { } card ? Discard(MoveCode.Discard, card) : MoveStatus.IllegalCard,
            MoveCode.Knock when HasDrawn => Knock(moves),
            MoveCode.Add => MoveStatus.IllegalLayOff,
            _ => MoveStatus.IllegalMoveOrder,
        };
    }

    public override MoveResult PlayForPlayer()
    {
        if (State == MatchState.Pass)
            return Pass();
        if (!HasDrawn)
            return Draw();
        var loose = GinHands.Solve(Hand, isDiscarding: true).Leftovers.Where(card => !card.IsJoker);
        // MaxBy gives null if no card but jokers is left over. Then the last card that is no joker
        // goes, even if that breaks a meld.
        return Discard(MoveCode.Discard, loose.MaxBy(RummyHandToolsGin.GetCardValue) ?? Hand.Last(card => !card.IsJoker));
    }

    public override object[] DealTail(int seat) => [KnockLimit, TopCardFor(seat)];

    public override object[] MoveTail(int seat) => [TopCardFor(seat)];

    /// <summary>
    /// Makes no report, so the caller must show the new card. Match.Redeal uses it to put a player
    /// back behind his draw.
    /// </summary>
    public override void DrawUnseen() => Take(Deck, 0);

    public override Block Results(Match match, RoundScore score, int seat) =>
        Match.BySeat(each => new Block(match.Seats[each].Score, score.PointsOf(each), score.Deadwood[each]));

    public override SocketMessage Snapshot(Match match, int seat) => new("C8", SnapshotHead(match, seat, playerState: "", KnockLimit, HasPassed(seat)));

    /// <summary>A pass counts only until somebody has taken a card: a client keeps the player off the pile for it.</summary>
    private bool HasPassed(int seat) => MustDraw || (State == MatchState.Pass && Turn == Dealer && seat != Dealer);

    private MoveReport Draw() => new(Turn, Only(MoveCode.Draw, Take(Deck, 0)), Only(MoveCode.Draw, NoCard));

    private Card? FindInHand(string code) => Hand.Find(card => card.ToString() == code);

    private MoveReport Pass()
    {
        // Made before EndTurn, so that it bears the seat that passed. The dealer answers the offer
        // second, so his pass closes it.
        var report = new MoveReport(Turn, Only(MoveCode.Pass));
        if (Turn == Dealer)
        {
            State = MatchState.Play;
            MustDraw = true;
        }
        EndTurn();
        return report;
    }

    private Card Take(CardsList from, int index)
    {
        var card = TakeIntoHand(from, index);
        State = MatchState.Play;
        IsDiscarding = true;
        MustDraw = false;
        return card;
    }

    private MoveReport Discard(MoveCode code, Card card)
    {
        var report = new MoveReport(Turn, Only(code, card));
        Throw(card);
        EndTurnOrRound();
        return report;
    }

    private void Throw(Card card)
    {
        // Hand depends on Turn, so this must happen before the turn ends.
        Hand.Remove(card);
        Pile.Add(card);
        IsDiscarding = false;
    }

    private MoveResult Knock(Block moves)
    {
        var status = GinKnock.Read(moves, Hand, KnockLimit, out var knock);
        // Nothing has changed yet when a knock is refused. Read compares the moves with the whole
        // hand, discard included, so Throw has to wait until here.
        if (knock == null)
            return status;
        Throw(knock.Discard);
        State = MatchState.BetweenRounds;
        var defender = Seat.Other(Turn);
        var defence = GinDefence.Best(Hands[defender], knock);
        var deadwood = new int[2];
        deadwood[Turn] = GinHands.Deadwood(knock.Leftovers);
        deadwood[defender] = defence.Rest.Deadwood;
        // A tie goes to the defender, but a gin can't be undercut, even by a defender with 0.
        var isUndercut = !knock.IsGin && deadwood[defender] <= deadwood[Turn];
        // With 8 points against 20 the knocker gets 12. With 8 against 6 the defender gets 2 + 25
        // = 27. A gin against 20 brings 20 + 25 = 45.
        var points = Math.Abs(deadwood[defender] - deadwood[Turn]) + (knock.IsGin || isUndercut ? Bonus : 0);
        return new(MoveStatus.Ok, new MoveReport(Turn, knock.ToMoves()), new MoveReport(defender, defence.ToMoves(knock.Melds.Count)))
        {
            Score = new(isUndercut ? defender : Turn, points, knock.IsGin, isUndercut) { Deadwood = deadwood, LaidOff = defence.LayOffs.Count },
        };
    }
}
