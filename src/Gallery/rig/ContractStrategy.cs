using System.Globalization;
using cardGames.models;
using rummy.controllers;
using rummy.models;
using rummy.rules;
using rummy.views;
using static Gallery.ContractAction;

namespace Gallery;

/// <summary>A plain Contract player: he lays what he can, throws a loose card at random, and goes out by the button or by hand. He sees only the table on screen.</summary>
public sealed class ContractStrategy
{
    /// <summary>The server refuses the card that was picked up as the same turn's discard.</summary>
    private Card? pickedUp;

    /// <summary>A turn that was undone lays nothing more, or it would run into the same dead end.</summary>
    private bool hasUndone;

    /// <returns>Null if it is not the player's turn.</returns>
    public ContractMove? Choose(TableAnimationsViewRummy51 view)
    {
        var canGoOut = view.tableContentsView.ButtonsView.IsAnyButtonOn;
        var move = view.GetTableModel.State switch
        {
            RummyGameState.PlayerTurnDraw => Take(view),
            RummyGameState.PlayerTurnDiscard when canGoOut && view.Host.Random.Next(2) == 0 => new(GoOut),
            RummyGameState.PlayerTurnDiscard when !canGoOut && !GameController.Instance.IsOptimalHand() => new(Sort),
            RummyGameState.PlayerTurnDiscard => (hasUndone ? null : Lay(view)) ?? End(view),
            _ => null,
        };
        return move == null ? null : move with { Drags = view.Host.Random.Next(2) == 0 };
    }

    private static int MeldedCards(CardsList hand) => OptimalMeldsCalculator.getOptimumMelds(hand, isBeforeDiscard: false).myOptimumMelds.Sum(meld => meld.Count);

    private static ContractMove? Lay(TableAnimationsViewRummy51 view)
    {
        var cardsLeft = view.HandView.NumOfCardsInHand;
        var melds = view.HandView.GetMeldsInHand().TakeWhile(meld => (cardsLeft -= meld.Count) > 0).ToList();
        var points = view.tableContentsView.PlayerContractValue + melds.Sum(TableAnimationsViewRummy51.ScoreOf);
        if (melds.Count > 0 && points >= GameController.Instance.RummyRules!.contractValue)
            return new(ContractAction.Meld, Rummy51SelectedCardController.GetCardViewListString(melds[0]));
        return view.IsContractMet() && view.HandView.NumOfCardsInHand > 1 ? LayOff(view) : null;
    }

    /// <summary>A joker that is taken must be played in the same turn, so he takes one only while a run has room for it.</summary>
    private static ContractMove? LayOff(TableAnimationsViewRummy51 view)
    {
        var melds = view.TableMelds;
        var mayTakeJoker = melds.entireMeldView.GetAllMeldViews().Exists(meld => meld is { meldType: rummy.models.Meld.MeldType.RUN, CardViews.Count: < 12 });
        foreach (var piece in view.HandView.Pieces.OrderByDescending(piece => piece.CardModel!.IsJoker))
        {
            var slots = melds.GetAllMatchingHighlights(piece);
            if (slots.Count > 0 && (mayTakeJoker || !slots.Exists(slot => slot.IsJokerHighlight())))
                return new(Add, $"{piece.CardModel}", int.Parse(slots[0].meldView.MeldId, CultureInfo.InvariantCulture));
        }
        return null;
    }

    private ContractMove Take(TableAnimationsViewRummy51 view)
    {
        var hand = view.HandView.GetCardsInHand(updateModel: false);
        var top = view.GetTableModel.DiscardPile.LastOrDefault();
        hasUndone = false;
        pickedUp = top != null && MeldedCards([.. hand, top]) > MeldedCards(hand) + 1 ? top : null;
        return new(pickedUp == null ? Draw : Pickup);
    }

    private ContractMove End(TableAnimationsViewRummy51 view)
    {
        var hand = view.HandView.GetCardsInHand(updateModel: false);
        var allowed = hand.FindAll(card => card != pickedUp || hand.Count == 1);
        if (view.undoButtonView.IsShown && (!view.IsContractMet() || allowed.Count == 0))
        {
            hasUndone = true;
            return new(Undo);
        }
        var loose = allowed.FindAll(card => card.PartOfMeld == null);
        var choice = loose.Count > 0 ? loose : allowed;
        return new(Discard, $"{(choice.Count > 0 ? choice[view.Host.Random.Next(choice.Count)] : hand[0])}");
    }
}
