using System.Text.Json.Nodes;

namespace LocalServer;

// How rounds and matches end.
internal sealed partial class Match
{
    private const int SecondsAfterEmptyDeck = 6;
    private const int QuitDone = 0;
    private const int NothingToQuit = 1;

    /// <summary>Returns the data that a seat gets at the end of a round, packed.</summary>
    public string RoundData(int seat) => Block.Packed(new JsonObject());

    private void EndRound(RoundScore? score)
    {
        if (score == null)
        {
            var seconds = Math.Min(SecondsAfterEmptyDeck, Host.SecondsBetweenRounds);
            Deadline = Clock + seconds;
            for (var seat = 0; seat < Seats.Length; seat++)
                Send(seat, new("C5", Id, "H", seconds, RoundData(seat)));
            return;
        }
        Seats[score.Winner].Score += score.Points;
        Deadline = Clock + Host.SecondsBetweenRounds;
        var results = BySeat(seat => new Block(Seats[seat].Score, seat == score.Winner ? score.Points : 0, score.Deadwood[seat]));
        var winner = FindWinner();
        object[] head = [Id, "R", results, score.IsGin, score.IsUndercut, winner != null, Host.SecondsBetweenRounds];
        if (winner is { } winnerSeat)
        {
            End(winnerSeat, MatchOutcome.Lost, (seat, endData) => new("C5", [.. head, RoundData(seat), endData, Seat.Letter(winnerSeat), Scores]));
            return;
        }
        for (var seat = 0; seat < Seats.Length; seat++)
            Send(seat, new("C5", [.. head, RoundData(seat)]));
    }

    /// <summary>Returns null while the match goes on. With equal scores it does so beyond its last round.</summary>
    private int? FindWinner()
    {
        var leader = Seats[Seat.West].Score > Seats[Seat.North].Score ? Seat.West : Seat.North;
        var isLastRound = Table.Rounds > 0 ? RoundNumber >= Table.Rounds : Seats[leader].Score >= Table.Target;
        return isLastRound && Seats[leader].Score > Seats[Seat.Other(leader)].Score ? leader : null;
    }

    private void EndByTime(int loser) => End(Seat.Other(loser), MatchOutcome.Lost, (_, endData) => new("C5", Id, "T", Seat.Letter(loser), endData, Scores));

    private void Quit(int quitter)
    {
        if (IsOver)
        {
            Send(quitter, new("C7", Id, NothingToQuit));
            return;
        }
        End(Seat.Other(quitter), MatchOutcome.Quit, (seat, endData) => seat == quitter
            ? new("C7", Id, QuitDone, endData, Scores)
            : new("C5", Id, "A", Seat.Letter(quitter), endData, Scores));
    }

    /// <param name="ending">Makes a seat's last message from its packed end data.</param>
    private void End(int winner, MatchOutcome loss, Func<int, string, SocketMessage> ending)
    {
        IsOver = true;
        IsOnBank = false;
        for (var seat = 0; seat < Seats.Length; seat++)
        {
            if (Seats[seat].Computer != null)
                continue;
            var message = ending(seat, Block.Packed(Host.Settle(this, seat, seat == winner ? MatchOutcome.Won : loss)));
            Seats[seat].Ending = message.ToString();
            Send(seat, message);
        }
    }
}
