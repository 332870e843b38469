using cardGames.models;
using common.comm;
using rummy.controllers;
using rummy.views;

namespace rummy.comm;

/// <summary>
/// A move at a Contract or tile table. Unlike Gin, it opens the Game queue after every message, before the move's animation has ended:
/// the views must cope with a whole turn in one frame.
/// </summary>
public sealed class Rummy51PlayCommand : BasePlayCommand
{
    private const int HandSizesAt = 9;
    private const int BestOrderAt = 10;

    private static TableAnimationsViewRummy51? View => TableAnimationsViewRummy51.Instance;

    private static Rummy51HandView? Hand => Rummy51HandView.Instance;

    public override void ProcessPlayData(ParamList data)
    {
        var status = (ResponseStatus)data.GetInt(At.Status);
        if (status == ResponseStatus.OK)
        {
            HandleResponse(data);
            return;
        }
        if (!Enum.IsDefined(status))
            throw new FormatException("Unknown/illegal/unhandled response status received");
        // Of a hand that was sent as a whole, no single move can be taken back.
        if (!TableAnimationsViewRummy51.IsGoingOut && TakeBack(status))
            ReleaseQueue(status.ToString());
        else
            HandleIllegalStatus(status);
        gameController.EnableSortButton();
    }

    public override void HandleResponse(ParamList data)
    {
        gameController.FinishMoveSteps();
        var mover = table.LocalSeatOf(data.GetString(At.Mover));
        var next = table.LocalSeatOf(data.GetString(At.NextPlayer));
        var moves = data.GetComp(At.Moves);
        var handSizes = data.GetComp(HandSizesAt);
        var ownCards = handSizes.GetInt(table.LocalToServerPos(CLIENT));
        var opponentCards = handSizes.GetInt(table.LocalToServerPos(GameController.OPPONENT));
        if (mover == CLIENT)
            ShowIfPlayedForClient(moves.GetComp(0));
        if (IsLeftToSnapshot())
            return;

        table.TopDeckCard = CardOrNull(data.GetString(At.TopDeckCard));
        gameController.UpdateOppoHandCardsCount(opponentCards);
        BestOrders.Read(data, BestOrderAt).Store();
        table.CardsRemainingInDeck = data.GetInt(At.DeckCount);
        Apply(moves, mover, next, ownCards, opponentCards);
        HandleTableStateAndTurnOwnweship(mover, next, (GameState)data.GetInt(At.ServerState), data.GetInt(At.PlayingTime));

        // A card that was dragged from the deck straight to the pile is discarded before its draw has been answered.
        if (gameController.IsDiscardUnanswered)
            gameController.WaitForCommand();
        if (opponentCards == 0)
            TableView.Instance?.TableContentsView.ResetIndicators();
        if (ownCards == 0)
            View?.ClearHand();
        ReleaseQueue();
    }

    public override void HandleDraw(int curr_player, CompositeParam moves, int number_of_cards_in_deck)
    {
        if (curr_player != CLIENT)
        {
            base.HandleDraw(curr_player, moves, number_of_cards_in_deck);
            return;
        }
        gameController.RemoveTopCards(number_of_cards_in_deck);
        Hand?.SetJokersCardCount();
    }

    public override void HandlePickUp(int curr_player, CompositeParam moves)
    {
        if (curr_player != CLIENT)
        {
            base.HandlePickUp(curr_player, moves);
            return;
        }
        table.RemoveTopCardFromPile();
        Hand?.SetJokersCardCount();
    }

    public override void HandleDiscardCard(int curr_player, CompositeParam moves, int remainingCards, int opponenentCards)
    {
        base.HandleDiscardCard(curr_player, moves, remainingCards, opponenentCards);
        gameController.UpdateDeckView(remainingCards);
        if (curr_player == CLIENT)
        {
            AfterOwnDiscard();
        }
        else if (opponenentCards == 0)
        {
            View?.ReturnCardsBackToHand();
            View?.PlayLastCardAnimation(moves.GetString(1), playHuntFromCenter: true);
        }
    }

    public override void HandleDrawDiscard(int curr_player, CompositeParam moves, int number_of_cards_in_deck)
    {
        base.HandleDrawDiscard(curr_player, moves, number_of_cards_in_deck);
        if (curr_player != CLIENT)
        {
            gameController.DelayMoveStep(SecondsUntilDiscard, () => gameController.UpdateDeckView(number_of_cards_in_deck));
            return;
        }
        gameController.UpdateDeckView(number_of_cards_in_deck);
        AfterOwnDiscard();
    }

    /// <returns>False if the status doesn't say what to take back, so that only a refresh can mend the table.</returns>
    private static bool TakeBack(ResponseStatus status)
    {
        switch (status)
        {
            case ResponseStatus.Illegal_Meld: gameController.HandleIllegalMeld("Invalid Meld"); break;
            case ResponseStatus.Illegal_Contract: gameController.HandleIllegalContract(); break;
            case ResponseStatus.Illegal_Switch: gameController.HandleIllegalSwitch(); break;
            case ResponseStatus.Illegal_discard: gameController.HandleIllegalDiscard(); break;
            case ResponseStatus.illegal_switch_discard: gameController.HandleIllegalSwitchDiscard(); break;
            case not ResponseStatus.Illegal_Move_Order when View is { IsLayOffUnanswered: true }: gameController.HandleIllegalLayoff(); break;
            default: return false;
        }
        return true;
    }

    /// <summary>A draw or a pick-up doesn't name its card, so this runs while the model still knows it.</summary>
    private static void ShowIfPlayedForClient(CompositeParam first)
    {
        var move = CodeOf(first);
        // The time is up, and the server has undone the turn without the card that the player has just thrown.
        if (move == Move.Undo && gameController.IsMoveUnanswered)
            gameController.ReconnectForRefresh(fullRefresh: false);
        if (move is not (Move.Draw or Move.Pickup or Move.Discard or Move.DrawDiscard))
            return;
        gameController.ShowIfPlayedForClient(move, move switch
        {
            Move.Draw => table.TopDeckCard,
            Move.Pickup => table.DiscardPile.LastOrDefault(),
            _ => new Card(first.GetString(1)),
        });
    }

    private static void AfterOwnDiscard()
    {
        // The card had left the model's hand when it was thrown, so the answer may have removed its twin.
        Hand?.GetCardsInHand(updateModel: true);
        Hand?.ResetJokersCardCount();
        View?.HideContractIndicationPanel();
    }

    /// <summary>Behind the move stand the melds that are left, or one empty text, and the hand of who has undone his turn.</summary>
    private static void HandleUndoByPlayer(CompositeParam moves, int player)
    {
        var melds = Rummy51ReconnectCommand.GetMeldsFromParam(moves, 1, testForPotentialMeld: false);
        if (player != CLIENT)
            View?.GiveBackToOpponent(melds);
        gameController.HandleUndo(melds, player == CLIENT ? moves.GetString(2) : null);
    }

    private void Apply(CompositeParam moves, int mover, int next, int ownCards, int opponentCards)
    {
        var first = moves.GetComp(0);
        var move = CodeOf(first);
        var deckCount = table.CardsRemainingInDeck;
        var isOwn = mover == CLIENT;
        switch (move)
        {
            case Move.Pass: HandlePassTurn(mover, next); break;
            case Move.Draw: HandleDraw(mover, first, deckCount); break;
            case Move.Pickup: HandlePickUp(mover, first); break;
            case Move.Discard: HandleDiscardCard(mover, first, deckCount, opponentCards); break;
            case Move.DrawDiscard: HandleDrawDiscard(mover, first, deckCount); break;
            case Move.PickDiscard: HandlePickDiscard(mover, first); break;
            case Move.Knock: HandleKnock(mover, first, moves); break;
            case Move.Done: HandleDone(mover, first, moves); break;
            case Move.Meld when isOwn: gameController.HandleMeldByPlayer(id: first.GetString(2), cards: first.GetString(1), ownCards); break;
            case Move.Meld: gameController.HandleMeldByOpponent(first.GetString(1), first.GetString(2)); break;
            case Move.Add when isOwn: gameController.HandleAddByPlayer(first.GetString(1), first.GetString(2), first.GetString(3)); break;
            case Move.Add: gameController.HandleAddByOpponent(first.GetString(1), first.GetString(2), first.GetString(3)); break;
            case Move.Switch when isOwn: gameController.HandleSwitchByPlayer(first.GetString(1), first.GetString(2)); break;
            case Move.Switch: gameController.HandleSwitchByOpponent(first.GetString(1), first.GetString(2)); break;
            case Move.Undo: HandleUndoByPlayer(moves, mover); break;
            default: throw new FormatException("Unknown/illegal/unhandled first move received: " + (int)move);
        }
        if (move is Move.Draw or Move.Pickup && gameController.RummyRules is { HandSize: var dealt })
            View?.SetHuntParameter(ownCards > dealt, opponentCards > dealt);
    }
}
