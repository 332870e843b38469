using common;
using rummy.comm;
using rummy.models;
using rummy.views;

namespace rummy.controllers;

// The moves that only Contract and tiles have, and the refusals that take one back. An "id" here is the server's id of a meld.
public sealed partial class GameController
{
    public const int DeckCountThatClearsPile = 27;

    /// <summary>Lets a refused piece land before it comes back.</summary>
    private const double SecondsUntilTakeBack = .51;

    private const double SecondsUntilPileClears = 1;
    private const string LeftEnd = "0";

    /// <summary>Raised before the opponent's meld or lay-off is shown.</summary>
    public event Action<TutorialTable.OpponentStages>? FTUEOnOpponent;

    /// <summary>Null while no Contract or tile table is on screen.</summary>
    private static TableAnimationsViewRummy51? ContractView => TableAnimationsViewRummy51.Instance;

    /// <summary>Called after every discard. At one count of the deck the pile on screen shrinks to its top card.</summary>
    public void UpdateDeckView(int number_of_cards_in_deck)
    {
        if (number_of_cards_in_deck != DeckCountThatClearsPile || AnimationView is not { } view || view.PileView.GetNumOfCards() <= 1)
            return;
        DelayMoveStep(SecondsUntilPileClears, () =>
        {
            AnimationView?.PileView.ClearDiscardPileExceptLastCard();
            AnimationView?.ShowDeck(true);
        });
    }

    /// <summary>The meld is one that the player has sent, or else one that the server has laid for him.</summary>
    public void HandleMeldByPlayer(string id, string cards, int remainingCardsCount)
    {
        if (ContractView is not { } view)
            return;
        var key = view.TakeSentMeld(cards);
        // A going out shows its melds by itself.
        if (TableAnimationsViewRummy51.IsGoingOut)
            return;
        if (key == null && !view.CheckCardsAddedOnTable(cards, remainingCardsCount))
            return;
        view.TableMelds.UpdateMeldID(id, key);
        view.OnMeldAddedOnTable(true);
        view.EnableUndoBtn(true);
        view.UpdateUndoMeldViews(id, cards);
    }

    public void HandleMeldByOpponent(string cards, string id)
    {
        Host.Raise(FTUEOnOpponent, TutorialTable.OpponentStages.Drop);
        if (ContractView is not { } view)
            return;
        var pieces = view.GenerateCardView(cards, view.opponentHolder);
        var key = view.TableMelds.AddMeldOnTable(pieces, isPlayer: false) ?? throw OutOfStep(pieces, $"The opponent has laid {cards}, which is no meld.");
        view.TableMelds.UpdateMeldID(id, key);
    }

    public void HandleAddByPlayer(string cards, string id, string cardPos) => AnimationView?.OnCardAddResponse(cards, id, cardPos);

    public void HandleAddByOpponent(string card, string id, string cardPos)
    {
        Host.Raise(FTUEOnOpponent, TutorialTable.OpponentStages.Add);
        if (ContractView is not { } view)
            return;
        var key = view.TableMelds.GetRummmy51IdByMeldID(id);
        var pieces = view.GenerateCardView(card, view.opponentHolder);
        if (!view.TableMelds.AddToMeld(pieces[0], key, isPlayer: false, isLeft: cardPos == LeftEnd))
            throw OutOfStep(pieces, $"The opponent has laid {card} off on the meld {id}, which doesn't take it.");
    }

    public void HandleSwitchByPlayer(string card, string id)
    {
        AnimationView?.OnSwitchResponse(card, id);
        if (currentGameType == GameType.Contract)
            ArrangeOptimalHand(arrangeDone: null);
    }

    public void HandleSwitchByOpponent(string card, string meldId)
    {
        if (ContractView is not { TableMelds: var melds } view)
            return;
        var key = melds.GetRummmy51IdByMeldID(meldId);
        var pieces = view.GenerateCardView(card, view.opponentHolder);
        var index = melds.GetJokerIndex(pieces[0], key);
        if (index == EntireMeldView.NoJoker)
            throw OutOfStep(pieces, "Joker not found where opponent is making a switch");
        var joker = melds.GetMeldViewByMeldId(key)!.CardViews[index];
        melds.ReplaceJoker(pieces[0], key, index, isPlayer: false);
        view.MoveCardBackInHandReplacingJokerOpponent(joker);
    }

    /// <inheritdoc cref="BaseTableAnimationView.RevertTableState"/>
    public void HandleUndo(Dictionary<string, (string Cards, string Undoable)> allMelds, string? handCards)
    {
        AnimationView?.RevertTableState(allMelds, handCards);
        RummySoundsController.Instance.PlayUndo();
    }

    public void HandleIllegalMeld(string errorMsg) =>
        PopupManager.Instance.ShowMessagePopup(errorMsg, AddMode.ShowAndKeep, close_delegate: () => ContractView?.RevertMeld(), button_text: "Ok");

    public void HandleIllegalContract()
    {
        sentMoves.Clear();
        ContractView?.PlayIllegalContractAnimation();
        ContractView?.RevertDiscard(showUndo: true);
        ContractView?.contractIndicationPanel.ShowHide(true);
    }

    public void HandleIllegalSwitch() => TakeBackSoon(ErrorsConsts.CompleteContractBeforeSwitch, view => view.RevertSwitch());

    public void HandleIllegalLayoff() => TakeBackSoon(ErrorsConsts.InvalidLayoff, view => view.RevertLayOff());

    public void HandleIllegalDiscard()
    {
        sentMoves.Clear();
        TakeBackSoon(ErrorsConsts.IllegalDiscard, view => view.RevertDiscard(showUndo: false));
    }

    public void HandleIllegalSwitchDiscard()
    {
        sentMoves.Clear();
        TakeBackSoon(ErrorsConsts.SameTurnSwitch, view => view.RevertDiscard(showUndo: true));
    }

    /// <summary>Destroys the pieces that were made for a move that can't be shown. A command that throws makes the table refresh itself.</summary>
    private static InvalidOperationException OutOfStep(List<GamePieceView> pieces, string message)
    {
        pieces.ForEach(piece => piece.Node.DestroyNow());
        return new(message);
    }

    private void TakeBackSoon(string hint, Action<TableAnimationsViewRummy51> revert)
    {
        TableAnimationsViewRummy51.Hint(hint);
        DelayMoveStep(SecondsUntilTakeBack, () =>
        {
            if (ContractView is { } view)
                revert(view);
        });
    }
}
