/*
 * Carries out the requests X2 to X6, with which a player on turn changes the cards or ends the
 * round or the match. Cheat checks each request and answers it with its own code and a result
 * number. New cards come either from Redeal, which replaces the Round object, or from changes to
 * the round in place. After a Redeal, a reference to the earlier round is out of date, so the
 * cards must be read from Round again. ShowChangeToOther then brings the opponent up to date.
 */
namespace LocalServer;

// What testers can do to a match in their own turn. Play goes on from the position that they ask for.
internal sealed partial class Match
{
    public const int CheatRefused = 1;

    private const int CheatDone = 0;
    /// <summary>
    /// The same number as CheatWithIllegalCard: what a 2 means depends on the request that it
    /// answers, X2 here and X6 there.
    /// </summary>
    private const int CheatOutOfTurn = 2;
    private const int CheatWithIllegalCard = 2;
    private const int LargestGap = 200;

    /// <summary>The prepared deals behind the scenes of a Contract round, in the order of their numbers on the wire. The last scene is the empty deck.</summary>
    private static readonly string[] scenes =
        ["contract-51", "contract-opponent-opens", "contract-hunt", "contract-opponent-hunt", "contract-two-jokers", "contract-opponent-two-jokers", "contract-aces", ""];

    public static IReadOnlyList<string> CheatCodes { get; } = ["X2", "X3", "X4", "X5", "X6"];

    private void Cheat(int seat, SocketMessage request)
    {
        var isOnTurn = State == MatchState.Play && Round.Turn == seat;
        // Only X3 and X4 use this. In the other requests the first number means something else.
        var winner = request.Int(1) == 1 ? seat : Seat.Other(seat);
        // A request that fails its guard, such as one with an unknown number or for another kind
        // of round, falls through to the refusal at the end.
        switch (request.Code, Round)
        {
            case ("X2", GinRound) when State == MatchState.Play && !isOnTurn:
                Send(seat, new("X2", CheatOutOfTurn));
                break;
            case ("X2", GinRound round) when isOnTurn && GinEnding.Numbered(request.Int(1)) is { } ending:
                PrepareGinEnding(round, ending);
                break;
            // Tests the turn by itself, since isOnTurn would shut out the offer of the open card,
            // when the state is Pass.
            case ("X3", _) when State is MatchState.Pass or MatchState.Play && Round.Turn == seat && request.Int(2) is >= 1 and <= LargestGap:
                Send(seat, new("X3", CheatDone));
                EndWithGap(winner, request.Int(2));
                break;
            case ("X4", ContractRound round) when isOnTurn:
                Send(seat, new("X4", CheatDone));
                StartNextTurn(seat);
                EndRound(round.Finish(winner, isHunt: false));
                break;
            // Scenes are counted from 1: 1 gives "contract-51" and 8 the empty name, which still
            // counts as a scene. For 0 or 9 ElementAtOrDefault returns null, and the request is
            // refused.
            case ("X5", ContractRound) when isOnTurn && scenes.ElementAtOrDefault(request.Int(1) - 1) is { } scene:
                SetScene(scene);
                break;
            case ("X6", ContractRound round) when isOnTurn:
                SetPosition(round, request);
                break;
            default:
                Send(seat, new(request.Code, CheatRefused));
                break;
        }
    }

    private void PrepareGinEnding(GinRound round, GinEnding ending)
    {
        var seat = round.Turn;
        var hand = round.Hands[seat];
        // The hands stay as they are. A player who hasn't drawn is left one card more, so that he
        // can still draw in this turn.
        if (ending.IsEmptyDeck)
            round.Deck = [.. round.Deck.Take(Round.CardsNeverDrawn + (round.HasDrawn ? 0 : 1))];
        else
        {
            // Taken from the other seat, because the player on turn may hold a drawn card too
            // many.
            var handSize = round.Hands[Seat.Other(seat)].Count;
            Redeal(ending.Deal(handSize, round.KnockLimit), Math.Max(round.Deck.Count, GinEnding.FewestCardsInDeck));
            ((GinRound)Round).KnockLimit = round.KnockLimit;
            // Redeal has put a new round in place, so the knock limit was carried over from the
            // old one and the hand is read anew.
            hand = Round.Hands[seat];
        }
        if (ending.DecidesMatch)
            PutOneRoundFromVictory(ending.PlayerWins ? seat : Seat.Other(seat));
        Send(seat, new("X2", CheatDone, hand, Round.PileText, Round.Deck[0]));
    }

    private void SetScene(string scene)
    {
        if (scene == "")
            Redeal(new(), Round.CardsNeverDrawn);
        else
            Redeal(PreparedDeal.Named(scene) with { Moves = [] }, Math.Max(Round.Deck.Count, ContractRound.HandSize));
        // The scene's own moves were removed above, so a computer opponent plays on freely instead
        // of following them.
        Send(Round.Turn, new("X5", CheatDone, Round.Hands[Round.Turn], Round.PileText, Round.Deck[0]));
    }

    private void SetPosition(ContractRound round, SocketMessage request)
    {
        var seat = round.Turn;
        var pack = ContractDealer.NewPack(Table);
        pack.Shuffle(Host.Random);
        var position = new TypedPosition(request, round, pack);
        // Checked before PutInto, so a faulty position leaves the round untouched.
        if (position.Fault != null)
        {
            Send(seat, new("X6", CheatWithIllegalCard, position.Fault));
            return;
        }
        position.PutInto(round);
        ShowChangeToOther([]);
        Send(seat, new("X6", CheatDone, "", new Block(position.Describe(seat), position.Describe(Seat.Other(seat))), round.Deck[0], round.Deck.Count, round.PileText));
    }

    /// <summary>Deals anew in the middle of a turn. A player who has drawn gets the new deck's top card too.</summary>
    private void Redeal(PreparedDeal deal, int cardsInDeck)
    {
        var before = Round;
        // The extra card is the one that DrawUnseen takes below: for a deck of 20 after a draw, 21
        // are asked for and 20 remain.
        Round = DealRound(before.Dealer, deal with { DeckSize = cardsInDeck + (before.HasDrawn ? 1 : 0) }, playerSeat: before.Turn);
        Round.Turn = before.Turn;
        Round.TurnsPlayed = before.TurnsPlayed;
        Round.State = MatchState.Play;
        // Turn must be set by now, since the drawn card belongs to the player on turn.
        if (before.HasDrawn)
            Round.DrawUnseen();
        ShowChangeToOther(deal.Moves);
    }

    private void ShowChangeToOther(IReadOnlyList<string> script)
    {
        var other = Seat.Other(Round.Turn);
        // Replaces what is left of an earlier script, which was meant for other cards; an empty
        // list sets the computer free.
        Seats[other].Computer?.Script = [.. script];
        // A client drops a snapshot for which it hasn't asked. This message makes it connect anew, and ask.
        Send(other, Seats[other].Computer != null ? Round.Snapshot(this, other) : new("CF", SessionEndReason.PartialMaintenance));
    }

    private void PutOneRoundFromVictory(int winner)
    {
        // Never lowers a score, and leaves the winner at least level with the other. With a target
        // of 100 and scores of 40 and 70, he gets 99.
        Seats[winner].Score = Math.Max(Seats.Max(seat => seat.Score), Table.Target - 1);
        RoundNumber = Math.Max(RoundNumber, Table.Rounds);
    }

    private void EndWithGap(int winner, int gap)
    {
        // Levels the scores first, so that the points of this last round become the whole lead. At
        // 30 against 80 with a gap of 20, he starts from 80.
        Seats[winner].Score = Seats[Seat.Other(winner)].Score;
        Round.State = MatchState.BetweenRounds;
        AwardRound(new(winner, gap), endsMatch: true);
    }
}
