using System.Globalization;
using cardGames.models;
using common.comm;
using rummy.models;
using rummy.views;

namespace rummy.comm;

// The handlers of single moves. "curr_player" is the local seat of who has moved; "moves" are the elements of the first move.
public partial class BasePlayCommand
{
    /// <summary>Gin messages don't say how many cards a player has left.</summary>
    private const int UnknownCount = -1;

    // When the opponent takes and discards in one message, the two are shown one after the other.
    protected const double SecondsUntilDiscard = 1.5;
    private const double SecondsUntilRelease = 2.25;

    public void HandlePassTurn(int curr_player, int next_player)
    {
        Trace();
        if (curr_player == CLIENT)
            gameController.OnClientPassTurn();
        else
            gameController.OnOpponentPassTurn();
        table.State = curr_player == CLIENT ? RummyGameState.PlayerPass : RummyGameState.OppoPass;
    }

    /// <summary>The views release the queue when the card has arrived.</summary>
    public virtual void HandleDraw(int curr_player, CompositeParam moves, int number_of_cards_in_deck)
    {
        Trace();
        if (curr_player == CLIENT)
            gameController.OnClientCardDrawnFromDeck(CardOf(moves), number_of_cards_in_deck);
        else
            gameController.OnOpponentCardDrawnFromDeck(curr_player, number_of_cards_in_deck, autoPlay: false);
    }

    /// <inheritdoc cref="HandleDraw"/>
    public virtual void HandlePickUp(int curr_player, CompositeParam moves)
    {
        Trace();
        if (curr_player == CLIENT)
            gameController.OnClientPickedUpDiscardedCardFromPile(CardOf(moves));
        else
            gameController.OnOpponentPickedUpDiscardedCardFromPile(curr_player);
    }

    public virtual void HandleDiscardCard(int curr_player, CompositeParam moves, int remainingCards, int opponenentCards)
    {
        Trace();
        if (curr_player == CLIENT)
            gameController.OnCardDiscardedByClient(CardOf(moves));
        else
            gameController.OnCardDiscardedByOpponent(opponenentCards, CardOf(moves));
    }

    public virtual void HandleDrawDiscard(int curr_player, CompositeParam moves, int number_of_cards_in_deck)
    {
        Trace();
        var card = CardOf(moves);
        if (curr_player == CLIENT)
        {
            gameController.RemoveTopCards(number_of_cards_in_deck);
            gameController.OnCardDiscardedByClient(card);
            ReleaseQueue();
            return;
        }
        gameController.OnOpponentCardDrawnFromDeck(curr_player, number_of_cards_in_deck, autoPlay: false);
        ShowDiscardLater(card);
    }

    public void HandlePickDiscard(int curr_player, CompositeParam moves)
    {
        Trace();
        var card = CardOf(moves);
        if (curr_player == CLIENT)
        {
            ReleaseQueue();
            return;
        }
        gameController.OnOpponentPickedUpDiscardedCardFromPile(curr_player);
        ShowDiscardLater(card);
    }

    /// <param name="leftovers">The knock move; it has no cards for a gin.</param>
    /// <param name="moves">All moves of the message: the knock, its melds and its discard.</param>
    public void HandleKnock(int curr_player, CompositeParam leftovers, CompositeParam moves)
    {
        Trace();
        var deadwood = LeftoversOf(leftovers);
        if (deadwood.Count > 0)
            RummySoundsController.Instance.PlayKnock();
        else
            RummySoundsController.Instance.PlayGin();
        var parts = ByCode(moves, Move.Knock, Move.Meld, Move.Discard);
        var melds = parts[Move.Meld].Select(MeldOf).ToList();
        var discard = CardOf(parts[Move.Discard].LastOrDefault() ?? throw new FormatException($"The knock {moves} has no discard."));
        RummyModelManager.Instance.IS_KNOCK_ACTIVE = true;
        if (curr_player == CLIENT)
            gameController.OnPlayerKnock(deadwood, melds, discard);
        else
            gameController.OnOpponentKnock(deadwood, melds, discard, curr_player);
        ReleaseQueue();
    }

    /// <summary>The melds and lay-offs of who did not knock. The end of their animation releases the queue.</summary>
    public void HandleDone(int curr_player, CompositeParam leftovers, CompositeParam moves)
    {
        Trace();
        var deadwood = LeftoversOf(leftovers);
        var parts = ByCode(moves, Move.Done, Move.Meld, Move.Add);
        var melds = parts[Move.Meld].Select(MeldOf).ToList();
        var adds = parts[Move.Add].Select(LayOffOf).OrderBy(add => add.Order).ToList();
        if (curr_player == CLIENT)
            gameController.OnPlayerDone(deadwood, melds, adds);
        else
            gameController.OnOpponentDone(deadwood, melds, adds);
    }

    /// <summary>Judges by the first two cards alone.</summary>
    public static Meld.MeldType GetMeldType(CardsList cards) => cards[0].Suit == cards[1].Suit ? Meld.MeldType.RUN : Meld.MeldType.SET;

    /// <summary>It is the player's turn already, but the flag keeps him off the pile until the opponent's card lies there.</summary>
    private void ShowDiscardLater(Card card)
    {
        BaseTableAnimationView.Instance?.ForceOpponentAnimationFlag(true);
        gameController.DelayMoveStep(SecondsUntilDiscard, () => gameController.OnCardDiscardedByOpponent(UnknownCount, card));
        gameController.DelayMoveStep(SecondsUntilRelease, () =>
        {
            BaseTableAnimationView.Instance?.ForceOpponentAnimationFlag(false);
            ReleaseQueue();
        });
    }

    private static ILookup<Move, CompositeParam> ByCode(CompositeParam moves, params Move[] allowed)
    {
        var parts = moves.Select(move => move).ToLookup(CodeOf);
        if (parts.FirstOrDefault(part => !allowed.Contains(part.Key)) is { } illegal)
            throw new FormatException("illegal move found in Knock sequence with code " + (int)illegal.Key);
        return parts;
    }

    private static Card CardOf(CompositeParam move) => new(move.GetString(1));

    private static CardsList LeftoversOf(CompositeParam move) => move.IsEmpty(1) || move.GetString(1) == NoCard ? [] : new(move.GetString(1));

    private static Meld MeldOf(CompositeParam move)
    {
        var cards = new CardsList(move.GetString(1));
        return new(cards, GetMeldType(cards)) { ID = move.GetString(2) };
    }

    // The last element has two characters: the end of the meld, and the lay-off's place in the order.
    private static AddOperation LayOffOf(CompositeParam move)
    {
        var place = move.GetString(3);
        return new(CardOf(move), move.GetString(2), attachToLeft: place[0] == 'L', order: int.Parse(place.AsSpan(1, 1), CultureInfo.InvariantCulture));
    }
}
