using cardGames.models;
using rummy.comm;
using rummy.models;
using rummy.rules;
using rummy.views;

namespace rummy.controllers;

// The player's moves. Each only sends a message: the table changes when the server's answer comes.
public sealed partial class GameController
{
    /// <summary>The simple moves whose answers are still to come, each with its card if it has one. In Contract a discard can follow its draw at once.</summary>
    private readonly List<(Move Move, Card? Card)> sentMoves = [];

    /// <summary>The latest move of either player, as it was written. Null after a reconnect, during which others have been missed.</summary>
    public string? LatestMove { get; set; }

    public bool IsMoveUnanswered => sentMoves.Count > 0;

    public bool IsDiscardUnanswered => sentMoves.Exists(sent => sent.Move == Move.Discard);

    /// <summary>Dropped during a reconnect.</summary>
    public void SendDrawCardFromDeck() => SendTake(Move.Draw);

    /// <inheritdoc cref="SendDrawCardFromDeck"/>
    public void SendPickUpCardFromDiscardPile() => SendTake(Move.Pickup);

    public void SendDiscardCard(Card card)
    {
        DisableSortButton();
        SendMove(Move.Discard, card);
    }

    /// <summary>Draws the deck's top card and discards it at once.</summary>
    public void SendDrawDiscard() => SendMove(Move.DrawDiscard);

    public void SendPickUpDiscard() => SendMove(Move.PickDiscard);

    public void SendPassTurn()
    {
        if (currentGameType is not (GameType.Gin or GameType.Contract))
            throw new InvalidOperationException("tried to pass turn in unknown game type");
        Rules.PassTurn();
    }

    /// <summary>Puts the Gin hand into the order of a knock, and sends the knock when the cards have moved.</summary>
    public void SendKnock()
    {
        TableView.Instance?.HeaderView.CloseMenuIfOpen();
        ReleaseGameQueue();
        ArrangeHandForKnock(() =>
        {
            var hand = GetMeldsInHandGin(ReadHand(), updateModel: true);
            var discard = hand.DiscardCard ?? throw new InvalidOperationException($"The hand {hand} can't knock: it has no card to discard.");
            var leftovers = new CardsList(hand.Leftovers);
            leftovers.Remove(discard);
            Server.Send(RummyCommandsBuilder.Instance.BuildKnockPlayCommand(hand.Melds, leftovers, discard));
            HandView?.LockHand();
        });
    }

    /// <summary>The views call this beside the send, when the player has committed a move.</summary>
    public void WaitForCommand() => Table.State = RummyGameState.WaitingForAck;

    public void PhaseToDiscard() => Table.State = RummyGameState.PlayerTurnDiscard;

    public bool CanClientDiscard() => Table.State == RummyGameState.PlayerTurnDiscard;

    private void SendTake(Move move)
    {
        if (IsInReconnect)
            return;
        SetBestSortHandAfterMove(move);
        SendMove(move);
    }

    private void SendMove(Move move, Card? card = null)
    {
        sentMoves.Add((move, card));
        Server.Send(RummyCommandsBuilder.Instance.BuildSimplePlayCommand(move, card));
    }

    /// <summary>
    /// Called with every simple move that the server reports for the player, before the model takes it. His own move is on the table
    /// already. One that the server has made for him is shown now, unless it has crossed his own: then only a refresh can tell what holds.
    /// </summary>
    /// <param name="card">Null for a pass, and if the table doesn't know the card: then it is out of step.</param>
    public void ShowIfPlayedForClient(Move move, Card? card)
    {
        var own = sentMoves.IndexOf((move, move == Move.Discard ? card : null));
        if (own == 0)
        {
            sentMoves.RemoveAt(0);
            return;
        }
        sentMoves.Clear();
        SkipTutorial();
        AnimationView?.HidePassTutorial();
        // A message that comes twice finds the player with his new card already, or his turn over.
        var hasComeTwice = move is Move.Draw or Move.Pickup ? Table.HasPlayerTaken : move == Move.Discard && Table.IsOpponentTurn;
        // Answers come in order, so the one to an earlier move or meld was lost.
        var lacksAnswer = own > 0 || ContractView is { isMeldAnimInProgress: true };
        if (Table.State == RummyGameState.WaitingForAck || lacksAnswer || hasComeTwice || (card == null && move != Move.Pass))
            ReconnectForRefresh(fullRefresh: false);
        else if (card == null)
            AnimationView?.HandleDragOnAutoPass();
        else
            AnimationView?.ShowAutoPlay(move, card);
    }

    private void ArrangeHandForKnock(Action done)
    {
        var hand = ReadHand();
        var before = hand.ToString();
        var state = RummyHandToolsGin.SortHandForKnock(hand);
        UpdateCardsOrderInHand(hand);
        if (state.ToString() == before)
        {
            done();
            return;
        }
        RummySoundsController.Instance.PlayBestSortCardsReorder();
        ShowOrder(hand, done, detectMeldsOnDone: false);
    }
}
