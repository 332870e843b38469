using System.Text.Json.Nodes;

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
    public string RoundData(int seat) => Block.Packed(WithLatestData(seat, []));

    /// <summary>Returns the data of the first deal, packed or plain. The price of a quit and what the features add are as of now.</summary>
    public string StartData(int seat)
    {
        if (Seats[seat].StartFigures is not { } figures)
            return "";
        var data = WithLatestData(seat, figures.DeepClone().AsObject());
        return Host.PlainStartData ? Block.Plain(data) : Block.Packed(data);
    }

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

    /// <param name="score">Null if the deck has run out.</param>
    private void EndRound(RoundScore? score)
    {
        if (score != null)
        {
            AwardRound(score, endsMatch: false);
            return;
        }
        var seconds = Math.Min(SecondsAfterEmptyDeck, Host.SecondsBetweenRounds ?? SecondsAfterEmptyDeck);
        Deadline = Clock + seconds;
        SendToEach(seat => new("C5", Id, "H", seconds, RoundData(seat)));
    }

    /// <param name="endsMatch">True gives the match to the round's winner, whatever the table's target.</param>
    private void AwardRound(RoundScore score, bool endsMatch)
    {
        Seats[score.Winner].Score += score.Points;
        Seats[score.Winner].RoundsWon++;
        if (score.IsGinOrHunt && Round is GinRound)
            Seats[score.Winner].RoundsWonWithGin++;
        if (score.IsGinOrHunt)
            Seats[score.Winner].GinsOrHunts++;
        else if (!score.IsUndercut)
            Seats[score.Winner].Knocks++;
        if (Table.IsKavrels)
            SetPriceOfQuit();
        var pause = Host.SecondsBetweenRounds ?? Games.SecondsBetweenRounds(Table, score);
        Deadline = Clock + pause;
        var winner = endsMatch ? score.Winner : FindWinner(score.Winner);
        if (winner is { } won)
            End(Seat.Other(won), MatchOutcome.Lost, (seat, endData) => new("C5", [.. Head(seat), endData, Seat.Letter(won), Scores]));
        else
            SendToEach(seat => new("C5", Head(seat)));

        object[] Head(int seat) => [Id, "R", Round.Results(this, score, seat), score.IsGinOrHunt, score.IsUndercut, winner != null, pause, RoundData(seat)];
    }

    /// <summary>Returns null while the match goes on. With equal scores it may do so beyond its last round.</summary>
    private int? FindWinner(int roundWinner)
    {
        var lead = Seats[roundWinner].Score - Seats[Seat.Other(roundWinner)].Score;
        var leader = lead >= 0 ? roundWinner : Seat.Other(roundWinner);
        var isLastRound = Table.Rounds > 0 ? RoundNumber >= Table.Rounds : Seats[leader].Score >= Table.Target;
        return isLastRound && (lead != 0 || Games.LastRoundBreaksTie(Table)) ? leader : null;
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
        if (loss == MatchOutcome.Lost && Host.TakeForcedGap() is { } gap)
            ForceGap(Seats[Seat.Other(loser)], Seats[loser], gap);
        var stake = StakeOf(loser, loss);
        if (Table.IsKavrels)
            Reward(Seat.Other(loser), MomentKind.Kavrels, count: (int)stake.Multiplier);
        SendToEach(seat =>
        {
            var message = ending(seat, Settle(seat, seat == loser ? loss : MatchOutcome.Won, stake));
            Seats[seat].Ending = message.ToString();
            return message;
        });
        OpenRematch();
    }

    private static void ForceGap(Seat winner, Seat loser, int gap)
    {
        winner.Score = Math.Max(winner.Score, gap);
        loser.Score = winner.Score - gap;
    }

    private string Settle(int seat, MatchOutcome outcome, Stake stake)
    {
        if (Seats[seat].Computer != null)
            return "";
        var result = new MatchResult(outcome, Table.Game, Table.BuyIn)
        {
            TableId = Table.Id.ToString(),
            SubVariant = Table.SubVariant,
            RoundsWon = Seats[seat].RoundsWon,
            RoundsWonWithGin = Seats[seat].RoundsWonWithGin,
            TopMultiplier = Table.TopMultiplier,
            Rounds = RoundNumber,
            GinsOrHunts = Seats[seat].GinsOrHunts,
            Knocks = Seats[seat].Knocks,
            PutsOffLesson = Seats[seat].PutsOffLesson,
        };
        return Block.Packed(Host.Settle(Seats[seat].Person.Id, Table, result, stake));
    }

    private JsonObject WithLatestData(int seat, JsonObject data)
    {
        Payouts.AddPriceOfQuit(data, Table, StakeOf(seat, MatchOutcome.Quit));
        if (Seats[seat].Computer == null)
            Host.AddFeatureData(Seats[seat].Person.Id, Table, data);
        return data;
    }

    /// <summary>
    /// A quit costs what the player was last told, however many coins he buys afterwards.
    /// Clients hear of a new price when a round has been won at a kavrels table, and at the other tables only with the first deal.
    /// </summary>
    private void SetPriceOfQuit()
    {
        for (var seat = 0; seat < Seats.Length; seat++)
            Seats[seat].CoinsWhenToldPrice = BalanceOf(seat);
    }

    private Stake StakeOf(int loser, MatchOutcome loss)
    {
        var gap = Seats[Seat.Other(loser)].Score - Seats[loser].Score;
        return loss == MatchOutcome.Quit
            ? Stake.OfQuit(Table, gap, Math.Min(Seats[loser].CoinsWhenToldPrice, BalanceOf(loser)))
            : Stake.OfDefeat(Table, gap, BalanceOf(loser));
    }

    private long BalanceOf(int seat) => Seats[seat].Computer == null ? Host.BalanceOf(Seats[seat].Person.Id) : long.MaxValue;
}
