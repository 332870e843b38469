using cardGames.models;
using static LocalServer.Moves;
using static rummy.rules.RummyHandToolsGin;

namespace LocalServer;

/// <summary>Plays Gin as a careful person would. It remembers the pile and what the other has picked up, and never looks at the deck's top card.</summary>
internal sealed class GinOpponent : Opponent
{
    // What a discard costs beside the deadwood that it leaves, in points of deadwood.
    private const int CostOfLosingAnOut = 2;
    private const int CostOfFeedingTheOther = 5;

    // Where only a gin wins, cards are weighed by their share of the hand's prospects instead.
    private const double ShareOfFeedingTheOther = .05;
    private const double ShareWorthPickingUp = .3;

    private const int FewestCardsToWait = 12;

    // From this turn on the other has a good hand too, and a patient player knocks only with few points.
    private const int FirstLateTurn = 6;
    private const int MostPointsOfLateKnock = 5;

    // With this many cards left in the deck, the other may wait for any card that one throws.
    private const int MostCardsInRiskyDeck = 24;

    public CardsList Hand = [];
    public CardsList Pile = [];

    /// <summary>The cards that the other player has picked up and still holds.</summary>
    public CardsList Collected = [];

    public int HandSize;
    public int KnockLimit;
    public int DeckCount;
    public int Passes;
    public int Turns;
    public int TurnsWaited;
    public bool IsOffered;

    /// <summary>The card that it has picked up in this turn; empty if there is none.</summary>
    public string PickedUp = "";

    private bool NeedsGin => KnockLimit == 0;

    protected override bool Follow(SocketMessage message) => message.Code switch
    {
        "C3" => FollowDeal(message),
        "C8" => FollowSnapshot(message),
        _ => FollowMove(message),
    };

    protected override double Hesitation(Random random)
    {
        const double Quick = .1;
        const double Long = 3.2;
        var isToDiscard = Script.Count == 0 && Hand.Count > HandSize;
        return (isToDiscard ? random.Next(5) : -1) switch
        {
            0 => Quick,
            1 when DeckCount <= MostCardsInRiskyDeck => Long,
            _ => 1,
        };
    }

    protected override Block Choose(Random random)
    {
        if (Hand.Count > HandSize)
        {
            var best = GinHands.Solve(Hand, isDiscarding: true);
            if (best.CanDiscard && best.Deadwood <= KnockLimit && !IsTooLateFor(best) && !WaitsForGin(best))
                return Knock(best);
            return Only(MoveCode.Discard, CarelessThrow(best.Leftovers.FindAll(MayThrow), random) ?? ChooseDiscard());
        }
        var mustDraw = Passes == 2;
        if (!mustDraw && MakesAMeld(Pile[^1]))
            return Only(MoveCode.Pickup);
        return Only(IsOffered ? MoveCode.Pass : MoveCode.Draw);
    }

    protected override Block Obey(string step) => step.Split(' ') switch
    {
        ["pass"] => Only(MoveCode.Pass),
        ["draw"] => Only(MoveCode.Draw),
        ["pickup"] => Only(MoveCode.Pickup),
        ["discard", var card] => Only(MoveCode.Discard, card),
        ["draw-discard"] => Only(MoveCode.DrawDiscard),
        ["pickup-discard"] => Only(MoveCode.PickDiscard),
        ["knock"] => Knock(GinHands.Solve(Hand, isDiscarding: true)),
        _ => throw UnknownStep(step),
    };

    private static Block Knock(GinHandState hand)
    {
        var discard = hand.DiscardCard ?? hand.Melds[0][0];
        return new GinKnock(hand.Melds, new(hand.Leftovers.Where(card => card != discard)), discard).ToMoves();
    }

    private static int Position(Card card) => card.Rank == Card.RankType.Ace ? 1 : (int)card.Rank;

    /// <summary>True if the two cards could lie in one meld of three.</summary>
    private static bool AreNear(Card a, Card b) => a != b && (a.Rank == b.Rank || (a.Suit == b.Suit && Math.Abs(Position(a) - Position(b)) <= 2));

    /// <summary>True if the card makes a meld with two of the held ones, without a joker.</summary>
    private static bool CompletesAMeld(Card wanted, CardsList held)
    {
        var near = held.FindAll(card => AreNear(card, wanted));
        return near.Any(a => near.Any(b => a != b && GinHands.IsMeld([.. new[] { a, b, wanted }.OrderBy(Position)])));
    }

    private bool FollowDeal(SocketMessage deal)
    {
        var isFirstRound = deal.Int(1) == 1;
        var shift = isFirstRound ? 1 : 0;
        Hand = new(deal.Text(2));
        HandSize = Hand.Count;
        Pile = new(deal.Text(5 + shift));
        KnockLimit = deal.Int(isFirstRound ? 11 : 8);
        Collected = [];
        Passes = 0;
        Turns = 0;
        TurnsWaited = 0;
        IsOffered = true;
        PickedUp = "";
        return deal.Text(4 + shift) == SeatLetter;
    }

    /// <summary>It gets a snapshot only when a tester has changed the cards, which he does in his own turn.</summary>
    private bool FollowSnapshot(SocketMessage snapshot)
    {
        Hand = new(snapshot.Text(3));
        Pile = CardPacks.Read(snapshot.Text(12)) ?? [];
        Collected = [];
        return false;
    }

    private bool FollowMove(SocketMessage message)
    {
        var state = (MatchState)message.Int(6);
        if (state is not (MatchState.Pass or MatchState.Play))
            return false;
        IsOffered = state == MatchState.Pass;
        DeckCount = message.Int(5);
        // A script doesn't fit every way in which the player can play. Once a move of it is refused, the rest is dropped.
        if ((MoveStatus)message.Int(1) != MoveStatus.Ok)
            Script.Clear();
        else
            Remember(message.Inner(2).Inner(0), isOwn: message.Text(3) == SeatLetter);
        return message.Text(4) == SeatLetter;
    }

    private void Remember(Block move, bool isOwn)
    {
        var code = (MoveCode)move.Int(0);
        var holder = isOwn ? Hand : Collected;
        Passes = code == MoveCode.Pass ? Passes + 1 : 0;
        PickedUp = code == MoveCode.Pickup ? move.Text(1) : "";
        if (isOwn && code is MoveCode.Draw or MoveCode.Pickup)
            Turns++;
        if (code == MoveCode.Pickup)
            Pile.RemoveAt(Pile.Count - 1);
        if (code == MoveCode.Pickup || (code == MoveCode.Draw && isOwn))
            holder.Add(new(move.Text(1)));
        if (code is MoveCode.Discard or MoveCode.DrawDiscard)
        {
            Pile.Add(new(move.Text(1)));
            holder.Remove(Pile[^1]);
        }
    }

    private bool MakesAMeld(Card open)
    {
        if (open.IsJoker)
            return false;
        var with = GinHands.Solve([.. Hand, open], isDiscarding: true);
        var isMelded = !with.Leftovers.Contains(open);
        if (NeedsGin && with.Deadwood > 0)
            return (isMelded || CompletesAMeld(open, Hand)) && ProspectsOf([.. Hand, open]).ShareOf(open) >= ShareWorthPickingUp;
        return isMelded && with.Deadwood < GinHands.Solve(Hand).Deadwood;
    }

    private bool IsTooLateFor(GinHandState knock) => Skill == Skill.Patient && Turns >= FirstLateTurn && knock.Deadwood > MostPointsOfLateKnock;

    /// <summary>With one card left over, any card that fits a meld brings the gin. That is worth a few turns while the deck is thick.</summary>
    private bool WaitsForGin(GinHandState best)
    {
        if (best.Leftovers.Count != 2 || DeckCount < FewestCardsToWait || TurnsWaited >= MostTurnsOfWaiting)
            return false;
        if (!best.Melds.Any(meld => Unseen(meld).Any(card => GinHands.IsMeld([.. meld, card]) || GinHands.IsMeld([card, .. meld]))))
            return false;
        TurnsWaited++;
        return true;
    }

    private Card ChooseDiscard()
    {
        if (NeedsGin)
        {
            var prospects = ProspectsOf(Hand);
            return Hand.Where(MayThrow).MinBy(card => (prospects.ShareOf(card) + (IsFeeding(card) ? ShareOfFeedingTheOther : 0), -GetCardValue(card)))!;
        }
        var loose = GinHands.Solve(Hand, isDiscarding: true).Leftovers.Union(GinHands.Solve(Hand).Leftovers).ToList();
        var choice = loose.FindAll(MayThrow);
        return (choice.Count > 0 ? choice : Hand).MinBy(card => (Cost(card), -GetCardValue(card)))!;
    }

    private bool MayThrow(Card card) => !card.IsJoker && card.ToString() != PickedUp;

    private bool IsFeeding(Card discard) => Collected.Exists(card => AreNear(card, discard));

    private GinProspects ProspectsOf(CardsList hand) => new(hand, gone: Pile.Concat(Collected), HandSize);

    private int Cost(Card discard)
    {
        var rest = GinHands.Solve(Hand.Where(card => card != discard));
        return rest.Deadwood - CostOfLosingAnOut * Outs(rest.Leftovers) + (IsFeeding(discard) ? CostOfFeedingTheOther : 0);
    }

    /// <summary>Counts the cards, of those that may still come, that would make a meld with two of the leftovers.</summary>
    private int Outs(CardsList leftovers) => Unseen(leftovers).Count(wanted => CompletesAMeld(wanted, leftovers));

    /// <summary>Returns the cards near these of which it doesn't know where they are.</summary>
    private IEnumerable<Card> Unseen(CardsList cards) =>
        CardPacks.Plain.Where(card => cards.Exists(held => AreNear(held, card)) && !Hand.Contains(card) && !Pile.Contains(card) && !Collected.Contains(card));
}
