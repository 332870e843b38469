namespace LocalServer;

// How rounds and matches end.
internal sealed partial class Match
{
    private const int SecondsAfterEmptyDeck = 6;
    private const int QuitDone = 0;
    private const int NothingToQuit = 1;

    /// <summary>How long a player who has missed the end can still ask for it. A client that was away for longer logs in anew.</summary>
    private const int SecondsToRemember = 300;

    internal bool IsForgotten => IsOver && Clock > Deadline;

    /// <summary>Returns the data that a seat gets at the end of a round, packed.</summary>
    public string RoundData(int seat) => Block.Packed(Payouts.RoundData(Table, StakeOf(seat, MatchOutcome.Quit)));

    public void Quit(int quitter)
    {
        if (IsOver)
        {
            Send(quitter, new("C7", Id, NothingToQuit));
            return;
        }
        End(quitter, MatchOutcome.Quit, (seat, endData) => seat == quitter
            ? new("C7", Id, QuitDone, endData, Scores)
            : new("C5", Id, "A", Seat.Letter(quitter), endData, Scores));
    }

    /// <summary>Ends the match like a quit of the other seat, with the short message that has no scores.</summary>
    public void AwardTo(int winner) =>
        End(Seat.Other(winner), MatchOutcome.Quit, (seat, endData) => seat == winner ? new("CD", Id, endData) : new("C7", Id, QuitDone, endData, Scores));

    private void EndRound(RoundScore? score)
    {
        if (score == null)
        {
            var seconds = Math.Min(SecondsAfterEmptyDeck, Host.SecondsBetweenRounds);
            Deadline = Clock + seconds;
            SendToEach(seat => new("C5", Id, "H", seconds, RoundData(seat)));
            return;
        }
        Seats[score.Winner].Score += score.Points;
        Deadline = Clock + Host.SecondsBetweenRounds;
        var results = BySeat(seat => new Block(Seats[seat].Score, seat == score.Winner ? score.Points : 0, score.Deadwood[seat]));
        var winner = FindWinner();
        object[] head = [Id, "R", results, score.IsGin, score.IsUndercut, winner != null, Host.SecondsBetweenRounds];
        if (winner is { } won)
            End(Seat.Other(won), MatchOutcome.Lost, (seat, endData) => new("C5", [.. head, RoundData(seat), endData, Seat.Letter(won), Scores]));
        else
            SendToEach(seat => new("C5", [.. head, RoundData(seat)]));
    }

    /// <summary>Returns null while the match goes on. With equal scores it does so beyond its last round.</summary>
    private int? FindWinner()
    {
        var leader = Seats[Seat.West].Score > Seats[Seat.North].Score ? Seat.West : Seat.North;
        var isLastRound = Table.Rounds > 0 ? RoundNumber >= Table.Rounds : Seats[leader].Score >= Table.Target;
        return isLastRound && Seats[leader].Score > Seats[Seat.Other(leader)].Score ? leader : null;
    }

    /// <summary>An empty time bank costs as much as a quit, and clients show it as one.</summary>
    private void EndByTime(int loser)
    {
        Seats[loser].Bank = 0;
        End(loser, MatchOutcome.Quit, (_, endData) => new("C5", Id, "T", Seat.Letter(loser), endData, Scores));
    }

    /// <param name="ending">Makes a seat's last message from its packed end data.</param>
    private void End(int loser, MatchOutcome loss, Func<int, string, SocketMessage> ending)
    {
        IsOver = true;
        IsOnBank = false;
        Deadline = Clock + SecondsToRemember;
        var stake = StakeOf(loser, loss);
        SendToEach(seat =>
        {
            var message = ending(seat, Settle(seat, seat == loser ? loss : MatchOutcome.Won, stake));
            Seats[seat].Ending = message.ToString();
            return message;
        });
        OpenRematch();
    }

    private string Settle(int seat, MatchOutcome outcome, Stake stake)
    {
        if (Seats[seat].Computer != null)
            return "";
        var result = new MatchResult(outcome, Table.Game, Table.BuyIn)
        {
            TableId = Table.Id.ToString(),
            Score = Seats[seat].Score,
            OpponentScore = Seats[Seat.Other(seat)].Score,
        };
        return Block.Packed(Host.Settle(Seats[seat].Person.Id, Table, result, stake));
    }

    private Stake StakeOf(int loser, MatchOutcome loss)
    {
        var gap = Seats[Seat.Other(loser)].Score - Seats[loser].Score;
        return loss == MatchOutcome.Quit ? Stake.OfQuit(Table, gap, BalanceOf(loser)) : Stake.OfDefeat(Table, gap, BalanceOf(loser));
    }

    private long BalanceOf(int seat) => Seats[seat].Computer == null ? Host.BalanceOf(Seats[seat].Person.Id) : long.MaxValue;
}
