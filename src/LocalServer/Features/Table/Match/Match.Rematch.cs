namespace LocalServer;

/// <summary>How the computer answers when a match is over.</summary>
public enum RematchAnswer
{
    /// <summary>Mostly yes, before the player or after him; sometimes no.</summary>
    ByChance,

    /// <summary>Yes, once the player has asked.</summary>
    Yes,

    /// <summary>No, once the player has asked.</summary>
    No,

    YesFirst,
    NoFirst,
    Never,

    /// <summary>It says yes first, but has left by the time the player asks.</summary>
    Gone,
}

// Whether the two play again.
internal sealed partial class Match
{
    private const int ValidAnswer = 0;

    /// <summary>In his first matches of Contract and tiles the client shows the player no button for a rematch.</summary>
    private const int MatchesWithoutRematch = 3;

    private static readonly RematchAnswer[] answersByChance = [RematchAnswer.Yes, RematchAnswer.Yes, RematchAnswer.YesFirst, RematchAnswer.No];

    internal bool IsRematchAgreed => Seats.All(seat => seat.WantsRematch == true);

    /// <summary>Returns the next match of the same two at the same seats, not yet begun.</summary>
    public Match Rematch() => new()
    {
        Table = Table,
        GameNumber = GameNumber + 1,
        Seats = [.. Seats.Select((seat, place) => new Seat
        {
            Person = seat.Person,
            IsHost = seat.IsHost,
            VoucherAsked = seat.VoucherAsked,
            Computer = seat.Computer == null ? null : Games.NewOpponent(Table, place),
        })],
    };

    private void OpenRematch()
    {
        var answer = Host.OpponentsRematchAnswer;
        if (answer == RematchAnswer.ByChance)
            answer = ChooseAnswer();
        for (var seat = 0; seat < Seats.Length; seat++)
        {
            Seats[seat].Computer?.ConsiderRematch(answer, Clock, Host.Random);
            if (Seats[seat].IsAway)
                WithdrawFromRematch(seat);
        }
    }

    private RematchAnswer ChooseAnswer()
    {
        var answer = answersByChance[Host.Random.Next(answersByChance.Length)];
        // A beginner has no button with which to answer a proposal.
        var isForBeginner = Table.Game != "G" && Seats.Any(seat => seat.Computer == null && seat.MatchNumber <= MatchesWithoutRematch);
        return answer == RematchAnswer.YesFirst && isForBeginner ? RematchAnswer.Yes : answer;
    }

    private void AnswerRematch(int seat, bool isYes)
    {
        if (!IsOver)
            return;
        // The other's yes may be old: since then he may have left, or spent his coins.
        var other = Seat.Other(seat);
        if (isYes && Seats[other].WantsRematch == true && (Seats[other].Computer?.Rematch == RematchAnswer.Gone || !CanPlayAgain(other)))
            SetAnswer(other, false);
        SetAnswer(seat, isYes && CanPlayAgain(seat));
    }

    /// <summary>A person is told not to wait for whoever has gone. The computer waits, in case he comes back.</summary>
    private void WithdrawFromRematch(int seat)
    {
        if (Seats[Seat.Other(seat)].Computer != null)
            Seats[seat].WantsRematch = null;
        else if (Seats[seat].WantsRematch != false)
            SetAnswer(seat, false);
    }

    private bool CanPlayAgain(int seat)
    {
        var player = Seats[seat];
        return player.Computer != null || Host.MissingCoins(player.Person.Id, Table.BuyIn, player.VoucherAsked) <= 0;
    }

    private void SetAnswer(int seat, bool isYes)
    {
        Seats[seat].WantsRematch = isYes;
        SendToBoth(AnswerOf(seat));
    }

    private SocketMessage AnswerOf(int seat) => new("CE", ValidAnswer, Seat.Letter(seat), Seats[seat].WantsRematch);
}
