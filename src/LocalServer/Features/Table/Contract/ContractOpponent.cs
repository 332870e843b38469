using cardGames.models;
using static LocalServer.Moves;

namespace LocalServer;

/// <summary>Plays Contract and tiles as a careful person would. It remembers the pile and the table, and never looks at the deck's top card.</summary>
internal sealed class ContractOpponent : Opponent
{
    /// <summary>Clients show each move as it comes, so the moves of one turn need at least this time between them.</summary>
    private const double SecondsBetweenMoves = 1;

    // When it is worth holding a hand back for a hunt.
    private const int FewestCardsInDeckToWait = 12;
    private const int FewestCardsOfTheOtherToWait = 5;

    // With this many cards left, the other may wait for any card that one throws.
    private const int FewestSafeCardsOfTheOther = 6;

    public int Contract;
    public CardsList Hand = [];
    public CardsList Pile = [];
    public List<TableMeld> Melds = [];
    public int DeckCount;
    public int CardsOfTheOther;
    public int TurnsWaited;
    public bool HasDrawn;

    /// <summary>The card that it has picked up in this turn; empty if there is none.</summary>
    public string PickedUp = "";

    private int OtherSeat => Seat.Other(Seat.ByLetter(SeatLetter));

    protected override double SecondsToMove(Random random) => HasDrawn ? SecondsBetweenMoves : base.SecondsToMove(random);

    protected override bool Follow(SocketMessage message) => message.Code switch
    {
        "C3" => FollowDeal(message),
        "C8" => FollowSnapshot(message),
        _ => FollowMove(message),
    };

    /// <summary>After the draw it lets the other follow each meld and each added card.</summary>
    protected override double Hesitation(Random random)
    {
        const int Long = 5;
        if (!HasDrawn)
            return 1;
        var isRisky = Script.Count == 0 && CardsOfTheOther <= FewestSafeCardsOfTheOther;
        return isRisky && random.Next(4) == 0 ? Long + 3 * random.NextDouble() : 1 + random.NextDouble();
    }

    /// <summary>Plans the whole turn after the draw, and leaves the later steps in the script.</summary>
    protected override Block Choose(Random random)
    {
        // A beginner thinks only of his own cards, and always draws from the deck.
        if (!HasDrawn)
            return Only(Skill != Skill.Beginner && Pile is [.., var open] && IsOfUse(open) ? MoveCode.Pickup : MoveCode.Draw);
        var turn = TurnWith(Hand, PickedUp);
        var plan = ContractPlan.Best(turn);
        var discard = CarelessThrow(LooseIn(plan.After), random) ?? ContractDiscards.Choose(plan.After, Pile);
        if (WaitsForHunt(plan))
        {
            TurnsWaited++;
            return Only(MoveCode.Discard, discard);
        }
        string[] steps = [.. plan.Steps, $"discard {discard}"];
        Script = [.. steps[1..]];
        return Obey(steps[0]);
    }

    protected override Block Obey(string step) => step.Split(' ') switch
    {
        ["draw"] => Only(MoveCode.Draw),
        ["pickup"] => Only(MoveCode.Pickup),
        ["draw-discard"] => Only(MoveCode.DrawDiscard),
        ["meld", var cards] => Only(MoveCode.Meld, cards),
        ["add", var card, var place, ("left" or "right") and var end] => Only(MoveCode.Add, card, IdOf(place), end == "left" ? 0 : 1),
        ["switch", var card, var place] => Only(MoveCode.Switch, card, IdOf(place)),
        ["undo"] => Only(MoveCode.Undo),
        ["discard", var card] => Only(MoveCode.Discard, card),
        _ => throw UnknownStep(step),
    };

    /// <summary>Returns the cards in no meld that may be thrown, without jokers.</summary>
    private static CardsList LooseIn(ContractTurn turn) =>
        [.. ContractPlan.LooseIn(turn.Hand).Where(card => !card.IsJoker && turn.JudgeDiscard(card) == MoveStatus.Ok)];

    private string IdOf(string place) => Melds.ElementAtOrDefault(int.Parse(place) - 1)?.Id ?? "";

    private ContractTurn TurnWith(CardsList hand, string pickedUp)
    {
        var turn = new ContractTurn(SeatLetter, Contract, hand, Melds);
        return pickedUp == "" ? turn : turn.AfterPickUp(new(pickedUp));
    }

    /// <summary>True if the card would go on the table at once, or make the melds that wait in the hand longer.</summary>
    private bool IsOfUse(Card open)
    {
        if (open.IsJoker)
            return true;
        CardsList hand = [.. Hand, open];
        var plan = ContractPlan.Best(TurnWith(hand, open.ToString()));
        if (plan.CardsLeft == 1
            || (plan.Steps.Count > 0 && !plan.After.Hand.Contains(open) && plan.CardsLeft <= ContractPlan.Best(TurnWith(Hand, "")).CardsLeft))
            return true;

        // A card that only lengthens a meld doesn't bring the contract near enough to give up a draw for it.
        return !plan.After.IsContractMet && ContractPlan.LooseIn(hand).Count < ContractPlan.LooseIn(Hand).Count;
    }

    /// <summary>With one loose card beside the discard, any card that fits a meld brings the hunt. That is worth a few turns while the other is far from going out.</summary>
    private bool WaitsForHunt(ContractPlan plan) => Hand.Count > ContractRound.HandSize && plan.CardsLeft == 2 && !plan.After.Hand.Exists(card => card.IsJoker)
        && TurnsWaited < MostTurnsOfWaiting && DeckCount >= FewestCardsInDeckToWait && CardsOfTheOther >= FewestCardsOfTheOtherToWait;

    private bool FollowDeal(SocketMessage deal)
    {
        var shift = deal.Int(1) == 1 ? 1 : 0;
        BeginWith(hand: deal.Text(2), pile: deal.Text(5 + shift));
        return deal.Text(4 + shift) == SeatLetter;
    }

    /// <summary>It gets a snapshot only when a tester has changed the cards, which he does in his own turn.</summary>
    private bool FollowSnapshot(SocketMessage snapshot)
    {
        BeginWith(hand: snapshot.Text(3), pile: snapshot.Text(12));
        Melds = TableMeld.Read(snapshot.Inner(24));
        return false;
    }

    private void BeginWith(string hand, string pile)
    {
        Hand = new(hand);
        Pile = CardPacks.Read(pile) ?? [];
        Melds = [];
        TurnsWaited = 0;
        HasDrawn = false;
        PickedUp = "";
    }

    private bool FollowMove(SocketMessage message)
    {
        if ((MatchState)message.Int(6) != MatchState.Play)
            return false;
        DeckCount = message.Int(5);
        CardsOfTheOther = message.Inner(9).Int(OtherSeat);
        // A script doesn't fit every way in which the player can play. Once a move of it is refused, the turn is planned anew.
        if ((MoveStatus)message.Int(1) != MoveStatus.Ok)
            Script = HasDrawn ? ["undo"] : [];
        else
        {
            RememberTable(message.Inner(2));
            if (message.Text(3) == SeatLetter)
                RememberHand(message.Inner(2));
        }
        return message.Text(4) == SeatLetter;
    }

    private void RememberTable(Block moves)
    {
        var move = moves.Inner(0);
        var place = Melds.FindIndex(meld => meld.Id == move.Text(2));
        switch ((MoveCode)move.Int(0))
        {
            case MoveCode.Pickup:
                Pile.RemoveAt(Pile.Count - 1);
                break;
            case MoveCode.Discard or MoveCode.DrawDiscard:
                Pile.Add(new(move.Text(1)));
                break;
            case MoveCode.Meld:
                Melds.Add(new(move.Text(2), new(move.Text(1))));
                break;
            case MoveCode.Add:
                Melds[place] = Melds[place].With(new(move.Text(1)), isLeft: move.Int(3) == 0)!;
                break;
            case MoveCode.Switch:
                Melds[place] = Melds[place].WithoutJoker(new(move.Text(1)))!;
                break;
            case MoveCode.Undo:
                Melds = TableMeld.Read(moves.Inner(1));
                break;
        }
    }

    private void RememberHand(Block moves)
    {
        var move = moves.Inner(0);
        var code = (MoveCode)move.Int(0);
        var cards = new CardsList(move.Text(1));
        HasDrawn = code is not (MoveCode.Discard or MoveCode.DrawDiscard);
        switch (code)
        {
            case MoveCode.Draw or MoveCode.Pickup:
                Hand.AddRange(cards);
                PickedUp = code == MoveCode.Pickup ? move.Text(1) : "";
                break;
            case MoveCode.Meld or MoveCode.Add or MoveCode.Discard:
                Hand.RemoveSomeCards(cards);
                break;
            case MoveCode.Switch:
                Hand.RemoveSomeCards(cards);
                Hand.Add(new(move.Text(3)));
                break;
            case MoveCode.Undo:
                Hand = new(moves.Text(2));
                break;
        }
    }
}
