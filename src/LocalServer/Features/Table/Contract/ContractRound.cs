/*
 * Referees one round on the server: Play checks a client's move, and PlayForPlayer chooses one in
 * the player's place. A draw or pickup puts a card into the hand and calls BeginPlaying, which
 * sets AfterDraw and Present. Melds, lay-offs and switches then ask Present for the turn that
 * would follow; null becomes a refusal, anything else goes through GoOn, which stores it. Discard
 * ends the turn by clearing both, or ends the round through Finish when the hand is empty. The
 * remaining overrides describe the round to one seat, hiding from it what only the other may see.
 */
using cardGames.models;
using rummy.rules;
using static LocalServer.Moves;

namespace LocalServer;

/// <summary>A round of Contract or tiles: each turn is a draw, any number of melds, lay-offs and switches, and a discard.</summary>
internal sealed class ContractRound : Round
{
    public const int HandSize = 13;

    public int Contract;
    public int GoingOutBonus;
    public int HuntBonus;
    /// <summary>
    /// The melds of both players, told apart by the seat letter in their ids. A move puts a new
    /// list here and leaves the old one as it was, because AfterDraw may still hold it for an undo.
    /// </summary>
    public IReadOnlyList<TableMeld> Melds = [];

    /// <summary>The turn as it was right after the draw, to which an undo returns; null before the draw.</summary>
    public ContractTurn? AfterDraw;

    /// <summary>The turn as it is now; null before the draw.</summary>
    public ContractTurn? Present;

    internal override bool HasDrawn => Present != null;

    /// <summary>
    /// Before the draw only the three ways of drawing are allowed, and a pickup needs a card on the
    /// pile; after it PlayAfterDraw decides. A number that names no move ends as IllegalMoveOrder
    /// in both cases.
    /// </summary>
    public override MoveResult Play(int seat, Block moves)
    {
        var move = moves.Inner(0);
        if (!int.TryParse(move.Text(0), out var code))
            return MoveStatus.IllegalMoveOrder;
        if (Present is { } turn)
            return PlayAfterDraw(turn, (MoveCode)code, move);
        return (MoveCode)code switch
        {
            MoveCode.Draw => DrawUnseenByOther(),
            MoveCode.DrawDiscard => Discard(MoveCode.DrawDiscard, Draw()),
            MoveCode.Pickup when Pile.Count > 0 => new MoveReport(seat, Only(MoveCode.Pickup, PickUp())),
            _ => MoveStatus.IllegalMoveOrder,
        };
    }

    /// <summary>
    /// Makes a single move per call, so a whole turn can take up to three: the draw, an undo if the
    /// melds laid so far allow no discard, and the discard. After the undo some card can be thrown
    /// again, since nothing is laid or owed then.
    /// </summary>
    public override MoveResult PlayForPlayer()
    {
        if (Present is not { } turn)
            return DrawUnseenByOther();
        return turn.IsIncomplete ? Undo() : Discard(MoveCode.Discard, ContractDiscards.Choose(turn, seen: Pile));
    }

    public override object[] DealTail(int seat) => [0, TopCardFor(seat), .. BestOrders(seat)];

    public override object[] MoveTail(int seat) => [TopCardFor(seat), HandSizes(), .. BestOrders(seat)];

    public override Block Results(Match match, RoundScore score, int seat) =>
        new(PointsOf(match, score, Seat.West), PointsOf(match, score, Seat.North), Hands[Seat.Other(seat)]);

    public override SocketMessage Snapshot(Match match, int seat)
    {
        var isMoving = seat == Turn && HasDrawn;
        // Outside the seat's own turn the melds are compared with themselves, so none is marked as
        // changed.
        var melds = TableMeld.List(Melds, before: isMoving ? AfterDraw!.Melds : Melds);
        var head = SnapshotHead(match, seat, playerState: isMoving, knockLimit: 0, hasPassed: false, AfterDraw?.Hand.Count);
        return new("C8", [.. head, melds, HandSizes(), .. BestOrders(seat)]);
    }

    /// <summary>Ends the round as if the winner had got rid of all his cards.</summary>
    public RoundScore Finish(int winner, bool isHunt)
    {
        Hands[winner] = [];
        State = MatchState.BetweenRounds;
        AfterDraw = null;
        Present = null;
        var left = Hands[Seat.Other(winner)];
        // The winner gets the deadwood of the loser's hand plus one of the two bonuses, never
        // their sum.
        var points = ContractRummyCalculator_OrderedHand.calculateDeadwood(left) + (isHunt ? HuntBonus : GoingOutBonus);
        return new(winner, points, IsGinOrHunt: isHunt) { Counted = left.Count };
    }

    /// <summary>Lets the player on turn go on as if he had just drawn to the hand that he holds.</summary>
    public void BeginPlaying(Card? pickedUp = null)
    {
        var turn = new ContractTurn(Seat.Letter(Turn), Contract, new(Hands[Turn]), Melds);
        AfterDraw = pickedUp == null ? turn : turn.AfterPickUp(pickedUp);
        Present = AfterDraw;
    }

    public override void DrawUnseen() => Draw();

    private static Block PointsOf(Match match, RoundScore score, int seat) => new(match.Seats[seat].Score, score.PointsOf(seat));

    private static CardsList BestOrder(CardsList hand, bool isBeforeDiscard) => RummyHandToolsContract.ArrangeOptimalHandContract(hand, isBeforeDiscard);

    private Block HandSizes() => Match.BySeat(seat => Hands[seat].Count);

    /// <summary>The order after a draw gives the top card away, so only whoever draws next gets the list of three.</summary>
    private object[] BestOrders(int seat)
    {
        var hand = Hands[seat];
        var best = BestOrder(hand, isBeforeDiscard: seat == Turn && HasDrawn);
        // The list holds the best order of the present hand, then with the pile's top card, then
        // with the deck's. An empty pile adds no card to the second.
        if (!DrawsNext(seat))
            return [best];
        return [best, new Block(best, BestOrder([.. hand, .. Pile.TakeLast(1)], isBeforeDiscard: true), BestOrder([.. hand, Deck[0]], isBeforeDiscard: true))];
    }

    private MoveResult PlayAfterDraw(ContractTurn turn, MoveCode code, Block move)
    {
        if (code == MoveCode.Undo)
            return Undo();
        if (code is not (MoveCode.Meld or MoveCode.Add or MoveCode.Switch or MoveCode.Discard))
            return MoveStatus.IllegalMoveOrder;
        // An undo has returned by now, as it names no cards. Every other move needs at least one
        // readable card, and as many copies in the hand as it names.
        if (CardPacks.Read(move.Text(1)) is not { Count: > 0 } cards || !turn.Holds(cards))
            return MoveStatus.IllegalCard;
        // Stays null when several cards are named, which only a meld may do; the other moves then
        // refuse.
        var card = cards.Count == 1 ? cards[0] : null;
        var meld = Melds.FirstOrDefault(each => each.Id == move.Text(2));
        return code switch
        {
            MoveCode.Meld => Lay(turn, cards),
            MoveCode.Add => card != null && meld != null ? LayOff(turn, card, meld, isLeft: move.Text(3) == "0") : MoveStatus.IllegalLayOff,
            MoveCode.Switch => card != null && meld != null ? Switch(turn, card, meld) : MoveStatus.IllegalSwitch,
            _ when card == null => MoveStatus.IllegalCard,
            _ => turn.JudgeDiscard(card) is not MoveStatus.Ok and var refusal ? refusal : Discard(MoveCode.Discard, card),
        };
    }

    private MoveResult Lay(ContractTurn turn, CardsList cards) => turn.Lay(cards) is { } after
        ? GoOn(after, Only(MoveCode.Meld, cards, after.Melds[^1].Id))
        : MoveStatus.IllegalMeld;

    private MoveResult LayOff(ContractTurn turn, Card card, TableMeld meld, bool isLeft) => turn.LayOff(card, meld, isLeft) is { } after
        ? GoOn(after, Only(MoveCode.Add, card, meld.Id, isLeft ? 0 : 1))
        : MoveStatus.IllegalLayOff;

    /// <summary>
    /// The joker taken is the last card of the new hand. Only the mover's report names it.
    /// </summary>
    private MoveResult Switch(ContractTurn turn, Card card, TableMeld meld) => turn.Switch(card, meld) is { } after
        ? GoOn(after, Only(MoveCode.Switch, card, meld.Id, after.Hand[^1]), forOther: Only(MoveCode.Switch, card, meld.Id))
        : MoveStatus.IllegalSwitch;

    private MoveReport Undo()
    {
        var turn = AfterDraw!;
        var undo = new Block(MoveCode.Undo);
        var melds = TableMeld.List(turn.Melds);
        return GoOn(turn, new(undo, melds, turn.Hand), forOther: new(undo, melds, ""));
    }

    /// <summary>
    /// Present, Hands and Melds have to change together, since moves are judged by the first and
    /// snapshots show the others. The hand is a separate list because Discard removes a card from
    /// it.
    /// </summary>
    private MoveReport GoOn(ContractTurn turn, Block moves, Block? forOther = null)
    {
        Present = turn;
        Hands[Turn] = new(turn.Hand);
        Melds = turn.Melds;
        return new(Turn, moves, forOther);
    }

    private MoveReport DrawUnseenByOther() => new(Turn, Only(MoveCode.Draw, Draw()), Only(MoveCode.Draw, NoCard));

    private Card Draw()
    {
        var card = TakeIntoHand(Deck, 0);
        BeginPlaying();
        return card;
    }

    /// <summary>
    /// The pile's top is its last card, the deck's its first. The card must be in the hand before
    /// BeginPlaying copies it, and is passed on so that it can be barred from the discard.
    /// </summary>
    private Card PickUp()
    {
        var card = TakeIntoHand(Pile, Pile.Count - 1);
        BeginPlaying(pickedUp: card);
        return card;
    }

    private MoveResult Discard(MoveCode code, Card card)
    {
        var report = new MoveReport(Turn, Only(code, card));
        Hands[Turn].Remove(card);
        Pile.Add(card);
        // A hunt means going out with no cards put down in earlier turns: 13 and the drawn one
        // make 14, more than HandSize. After a meld of three in an earlier turn it would be 11.
        // The count is read before Finish clears AfterDraw.
        if (Hands[Turn].Count == 0)
            return new(MoveStatus.Ok, report) { Score = Finish(Turn, isHunt: AfterDraw!.Hand.Count > HandSize) };
        AfterDraw = null;
        Present = null;
        EndTurnOrRound();
        return report;
    }
}
