using System.Text.Json.Nodes;
using cardGames.models;

namespace LocalServer;

/// <summary>
/// What the matches of all games share: two seats, the clock, the score and the end. The cards are the business of its <see cref="Round"/>.
/// Its public fields are stored after every change, so a match outlasts the server.
/// </summary>
internal sealed partial class Match
{
    private const int NoTimeBank = -1;

    public int Id;
    public TableOffer Table = null!;
    public Seat[] Seats = [];
    public Round Round = null!;
    public int RoundNumber;
    public bool IsOver;

    /// <summary>1, and one more for each rematch of the same two players.</summary>
    public int GameNumber = 1;

    /// <summary>The match's own time, in seconds. It stands still while the server is down.</summary>
    public double Clock;

    /// <summary>When the turn's time or the pause between rounds is up; after the end, when the match is forgotten.</summary>
    public double Deadline;

    /// <summary>True once the turn has outlasted its time and runs on the player's bank.</summary>
    public bool IsOnBank;

    /// <summary>What is taught in the first round; null in an ordinary match.</summary>
    public Lesson? Lesson;

    internal IMatchHost Host { get; set; } = null!;

    internal MatchState State => IsOver ? MatchState.GameOver : Round.State;

    internal int TurnSeconds => Lesson != null && RoundNumber == 1 ? Lesson.TurnSeconds : Games.TurnSeconds(Table);

    internal int BankSeconds => Table.TimeBank > 0 ? Table.TimeBank : NoTimeBank;

    internal double SecondsLeft => IsOver ? 0 : Math.Max(0, Deadline - Clock);

    /// <summary>The time at which <see cref="Tick"/> has something to do.</summary>
    internal double NextEvent => Seats.Min(seat => Math.Min(TimeIsUpAt, seat.Computer?.NextEvent ?? TimeIsUpAt));

    internal Block Scores => BySeat(seat => Seats[seat].Score);

    internal Block Players => BySeat(seat =>
    {
        var person = Seats[seat].Person;
        return new Block(person.Id, person.Name, "", person.Avatar, person.Level, person.Country, Seat.Letter(seat), StateOf(seat),
            person.DeckId, $"\"{person.CardBack}\"", $"\"{person.DeckView}\"");
    });

    private double Overtime => IsOnBank ? Clock - Deadline : 0;

    private double TimeIsUpAt => IsOver ? double.PositiveInfinity : Deadline + (IsOnBank ? Seats[Round.Turn].Bank : 0);

    public static Block BySeat(Func<int, object> value) => new(value(Seat.West), value(Seat.North));

    public int SeatOf(int playerId) => Array.FindIndex(Seats, seat => seat.Computer == null && seat.Person.Id == playerId);

    public MatchView ViewOf(int seat, double now) => new()
    {
        GameId = Id.ToString(),
        Table = Table,
        Seat = Seat.Letter(seat),
        State = State,
        Round = RoundNumber,
        IsPlayersTurn = Round.Turn == seat,
        Hand = Round.Hands[seat].ToString(),
        OpponentHand = Round.Hands[Seat.Other(seat)].ToString(),
        Pile = Round.Pile.ToString(),
        Deck = Round.Deck.ToString(),
        Melds = Round is ContractRound round ? [.. round.Melds.Select(meld => new MeldOnTable(meld.Id, meld.Cards.ToString()))] : [],
        HasDrawn = Round.Turn == seat && Round.HasDrawn,
        Score = Seats[seat].Score,
        OpponentScore = Seats[Seat.Other(seat)].Score,
        Turns = Seats[seat].Turns,
        SecondsLeft = Math.Max(0, SecondsLeft - (now - Clock)),
        Lesson = Lesson?.Name,
        HasLeftLesson = Lesson?.IsLeft == true,
    };

    /// <summary>Deals the first round. The buy-ins have been paid.</summary>
    public void Start()
    {
        SetPriceOfQuit();
        for (var seat = 0; seat < Seats.Length; seat++)
        {
            Seats[seat].Bank = Table.TimeBank;
            if (Seats[seat].Computer != null)
                continue;
            var data = new JsonObject { ["cBe"] = BalanceOf(seat), ["tId"] = Id };
            Host.NumberBalance(Seats[seat].Person.Id, data);
            if (Seats[seat].HasPaidByVoucher)
                data["vId"] = Vouchers.IdOf(Table.BuyIn);
            data["ims"] = Host.MessagesAtDeal(Seats[seat].Person.Id);
            Seats[seat].StartFigures = data;
        }
        SendToBoth(new("C2", Id, Players));
        Deal();
    }

    public void Receive(int seat, SocketMessage message)
    {
        switch (message.Code)
        {
            case "C4":
                Play(seat, message.Inner(1));
                break;
            case "C7":
                Quit(seat);
                break;
            case "C8":
                Rejoin(seat);
                break;
            case "CA" when message.Inner(1).Text(0) is var id && SmallTalk.IsChatId(id):
                SendToBoth(new("CA", Id, Seat.Letter(seat), new Block(id)));
                break;
            case "CE":
                Seats[seat].VoucherAsked = message.Int(2) != 0 ? Host.Now : null;
                AnswerRematch(seat, isYes: message.Int(1) != 0);
                break;
            case var code when CheatCodes.Contains(code):
                Cheat(seat, message);
                break;
        }
    }

    /// <summary>Returns the answer to a message whose effect could not be saved, or null if there is none.</summary>
    public SocketMessage? AnswerUnsaved(int seat, SocketMessage message) => message.Code switch
    {
        "C4" => MoveMessage(seat, MoveStatus.IllegalMoveOrder, seat, message.Inner(1)),
        "C8" when !Seats[seat].IsAway => Round.Snapshot(this, seat),
        _ => null,
    };

    /// <summary>Sets the clock, and does one thing that is due. So however far the clock jumps, a player loses one turn at most.</summary>
    public void Tick(double now)
    {
        Clock = now;
        if (Array.FindIndex(Seats, seat => seat.Computer?.NextEvent <= now) is >= 0 and var acting)
        {
            if (Seats[acting].Computer!.Act(Id, now, Host.Random) is { } message)
                Receive(acting, message);
        }
        else if (now >= TimeIsUpAt && State == MatchState.BetweenRounds)
            Deal();
        else if (now >= TimeIsUpAt)
            RunOutOfTime();
    }

    /// <summary>A computer hears the message at once. A player who is away misses it.</summary>
    public void Send(int seat, SocketMessage message)
    {
        if (Seats[seat].Computer is { } computer)
        {
            computer.Hear(message, Clock, Host.Random, Host.OpponentHesitates);
            // A greeting at the deal of a lesson would lie under its text.
            if (Host.OpponentChats && (Lesson == null || message.Code != "C3"))
                computer.ConsiderRemark(message, Clock, Host.Random);
        }
        else if (!Seats[seat].IsAway)
            Host.Send(Seats[seat].Person.Id, message);
    }

    /// <summary>Returns what is left of the seat's bank at this moment.</summary>
    public double BankOf(int seat) => Math.Max(0, Seats[seat].Bank - (seat == Round.Turn ? Overtime : 0));

    private void Deal()
    {
        var prepared = RoundNumber == 0 && Lesson != null ? PreparedDeal.Named(Lesson.Name) : Host.TakePreparedDeal();
        var hostSeat = Array.FindIndex(Seats, seat => seat.IsHost);
        var dealer = RoundNumber == 0 ? Host.Random.Next(Seats.Length) : Seat.Other(Round.Dealer);
        if (prepared != null)
            dealer = prepared.PlayerStarts ? Seat.Other(hostSeat) : hostSeat;
        Round = DealRound(dealer, prepared ?? new(), hostSeat);
        RoundNumber++;
        Deadline = Clock + TurnSeconds;
        var highCards = RoundNumber == 1 ? DrawHighCards(dealer) : null;
        for (var seat = 0; seat < Seats.Length; seat++)
        {
            Seats[seat].Computer?.Script = [.. prepared?.Moves ?? []];
            object[] opening = [Seat.Letter(dealer), Seat.Letter(Round.Turn), Round.Pile[^1], TurnSeconds];
            object[] middle = highCards == null ? [.. opening, ""] : [highCards, .. opening, StartData(seat), Seats[seat].MatchNumber, BankSeconds];
            Send(seat, new("C3", [Id, RoundNumber, Round.Hands[seat], .. middle, .. Round.DealTail(seat)]));
        }
    }

    private Round DealRound(int dealer, PreparedDeal prepared, int playerSeat) =>
        Games.Deal(Table, dealer, Host.Random, prepared, playerSeat, key => Host.Setting(Seats[playerSeat].Person.Id, key));

    /// <summary>Returns a card for each seat, the higher one for the dealer. Aces stay out, so nobody has to know whether they are high.</summary>
    private Block DrawHighCards(int dealer)
    {
        var cards = Round.Deck.Concat(Round.Hands.SelectMany(hand => hand)).Where(card => card.Rank < Card.RankType.Ace).ToArray();
        Host.Random.Shuffle(cards);
        var two = cards.DistinctBy(card => card.Rank).Take(2).OrderBy(card => card.Rank).ToArray();
        return BySeat(seat => seat == dealer ? two[1] : two[0]);
    }

    private void Play(int seat, Block moves)
    {
        MoveResult result;
        if (State is MatchState.BetweenRounds or MatchState.GameOver)
            result = MoveStatus.IllegalMoveOrder;
        else
            result = seat == Round.Turn ? Round.Play(seat, moves) : MoveStatus.WrongPlayer;
        FollowLesson(seat, moves);
        // A move that has crossed the same one, made for him in the last moment, isn't refused: he has had its answer with that.
        if (result.Status == MoveStatus.Ok)
        {
            Seats[seat].MovesMadeForHim.Clear();
            Announce(seat, result);
        }
        else if (!Seats[seat].MovesMadeForHim.Remove(KeyOf(moves)))
        {
            Send(seat, MoveMessage(seat, result.Status, seat, moves));
        }
    }

    /// <summary>Two moves with the same key are the same for the player: a discard of the same card, or else a pass or a draw of the same kind.</summary>
    private static string KeyOf(Block moves)
    {
        var move = moves.Inner(0);
        return (MoveCode)move.Int(0) == MoveCode.Discard ? $"{move.Text(0)} {move.Text(1)}" : move.Text(0);
    }

    /// <summary>The computer's moves fit the lesson's alone, so it drops them when the player strays.</summary>
    /// <param name="moves">Null if the player has let his time run out.</param>
    private void FollowLesson(int seat, Block? moves)
    {
        if (RoundNumber == 1 && Seats[seat].Computer == null && Lesson?.IsLeftBy(moves) == true)
            Seats[Seat.Other(seat)].Computer?.Script.Clear();
    }

    private void RunOutOfTime()
    {
        var seat = Round.Turn;
        if (Table.TimeBank == 0)
        {
            FollowLesson(seat, moves: null);
            Seats[seat].MovesMadeForHim.Clear();
            while (Round.Turn == seat && State is MatchState.Pass or MatchState.Play)
            {
                var result = Round.PlayForPlayer();
                Seats[seat].MovesMadeForHim.Add(KeyOf(result.Reports[0].Moves));
                Announce(seat, result);
            }
        }
        else if (IsOnBank)
            EndByTime(seat);
        else
        {
            IsOnBank = true;
            Deadline = Clock;
            SendToBoth(new("CM", Id, Seat.Letter(seat), (int)BankOf(seat), BankSeconds));
        }
    }

    private void Announce(int mover, MoveResult result)
    {
        var isRoundOver = Round.State == MatchState.BetweenRounds;
        if (isRoundOver || Round.Turn != mover)
            StartNextTurn(mover);
        if (!isRoundOver && Round.Turn != mover)
            Seats[Round.Turn].Turns++;
        foreach (var report in result.Reports)
            SendToEach(seat => MoveMessage(seat, MoveStatus.Ok, report.Mover, seat == report.Mover ? report.Moves : report.ForOther ?? report.Moves));
        if (result.Reports[0].IsPickUp)
            Reward(Seat.Other(mover), MomentKind.OpponentPickedUp);
        if (result.Score is { } score)
            Reward(mover, score.IsGinOrHunt ? MomentKind.GinOrHunt : MomentKind.Knock);
        if (isRoundOver)
            EndRound(result.Score);
    }

    /// <summary>Lets the features reward a player. He hears of it right after the move.</summary>
    public void Reward(int seat, MomentKind kind, int count = 1)
    {
        if (Seats[seat].Computer != null)
            return;
        foreach (var message in Host.Reward(Seats[seat].Person.Id, new(kind, Id, Table, count)))
            Send(seat, message);
    }

    private void StartNextTurn(int lastMover)
    {
        Seats[lastMover].Bank = Math.Max(0, Seats[lastMover].Bank - Overtime);
        IsOnBank = false;
        Deadline = Clock + TurnSeconds;
    }

    private SocketMessage MoveMessage(int seat, MoveStatus status, int mover, Block moves)
    {
        // After the last move of a round the turn passes to nobody, which the wire says by naming the mover again.
        var next = Round.State == MatchState.BetweenRounds ? mover : Round.Turn;
        return new("C4", [Id, status, moves, Seat.Letter(mover), Seat.Letter(next), Round.Deck.Count, State, TurnSeconds, .. Round.MoveTail(seat)]);
    }

    private void SendToEach(Func<int, SocketMessage> messageFor)
    {
        Send(Seat.West, messageFor(Seat.West));
        Send(Seat.North, messageFor(Seat.North));
    }

    private void SendToBoth(SocketMessage message) => SendToEach(_ => message);
}
