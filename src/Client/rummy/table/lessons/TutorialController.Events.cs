/*
 * Compares what happens at the table with the open step, and then starts the next step, ends the
 * lesson or leaves things as they are. ReListenToTableEvents connects the handlers, and most of
 * them go through AdvanceIf with a test of the phase. A drawn card takes a longer way: if it lands
 * in the wrong place, an extra sort step may be put in before the script goes on. With no step
 * open Phase is null, so the tests of the phase fail.
 */
using System.Collections;
using cardGames.models;
using common;
using Engine;
using rummy.models;
using rummy.views;
using static rummy.controllers.TutorialTable;

namespace rummy.controllers;

// The events of the table, which end the steps.
public sealed partial class TutorialController
{
    /// <summary>
    /// Kept from the time of subscribing, so that the handler is removed from the same object even
    /// if the table has another player by then.
    /// </summary>
    private RummyPlayer? player;

    /// <summary>Null while no step is open.</summary>
    private TableStates? Phase => OpenStep?.tutorialPhase;

    /// <summary>
    /// Compares with the count taken when the step started: 10 pieces then and 7 now means that
    /// some were laid, while pieces that came back make the counts equal again.
    /// </summary>
    private bool HasLaidPieces => View.HandView.NumOfCardsInHand < piecesAtStepStart;

    /// <summary>
    /// Stops first, so a repeated call doesn't leave a handler subscribed twice, which would
    /// advance two steps on one event.
    /// </summary>
    public void ReListenToTableEvents()
    {
        StopListeningToTableEvents();
        player = table.GetPlayer(GameController.CLIENT);
        table.OnStateEnter += OnStateEnter;
        table.OnStateExit += OnStateExit;
        player?.OnCardAddedToHand += OnCardAddedToHand;
        game.OnHandSorted += OnHandSorted;
        (View as TableAnimationsViewRummy51)?.Selection.OnCardsSelected += OnCardsSelected;
        View.OnMeldAdded += OnMeldAdded;
        View.OnPlayerSwitch += OnPlayerSwitch;
        View.OnCardAdd += OnCardAdd;
        game.FTUEOnOpponent += OnOpponent;
    }

    public void StopListeningToTableEvents()
    {
        table.OnStateEnter -= OnStateEnter;
        table.OnStateExit -= OnStateExit;
        player?.OnCardAddedToHand -= OnCardAddedToHand;
        game.OnHandSorted -= OnHandSorted;
        (View as TableAnimationsViewRummy51)?.Selection.OnCardsSelected -= OnCardsSelected;
        View.OnMeldAdded -= OnMeldAdded;
        View.OnPlayerSwitch -= OnPlayerSwitch;
        View.OnCardAdd -= OnCardAdd;
        game.FTUEOnOpponent -= OnOpponent;
    }

    /// <summary>Called by a hint's clip.</summary>
    public void OnAnimationDone() => AdvanceIf(Phase == TableStates.WaitForAnimation);

    private void AdvanceIf(bool isStepDone)
    {
        if (isStepDone)
            ExecuteNextStep();
    }

    /// <summary>
    /// OppoTurn comes after the advance, so the mask of a step that starts at once doesn't cover
    /// the table during the opponent's turn.
    /// </summary>
    private void OnStateEnter(RummyGameState state)
    {
        AdvanceIf(Phase == TableStates.WaitForTurnState && OpenStep!.TurnState == state);
        if (state is RummyGameState.OppoPass or RummyGameState.OppoTurnDraw)
            OppoTurn();
        else if (state is RummyGameState.EndRound or RummyGameState.EndGame)
            SkipTutorial();
    }

    private void OnStateExit(RummyGameState state)
    {
        // Only peeks at the script. A turn that ends while AddMeld is still next means the player
        // discarded without laying the meld, and the lesson can't go on from there.
        var next = TutorialTable.GetNextStep()?.tutorialPhase;
        if (state != RummyGameState.PlayerTurnDiscard)
            AdvanceIf(state is RummyGameState.Deal or RummyGameState.OppoTurnDiscard);
        else if (next == TableStates.AddMeld)
            SkipTutorial();
        else
            AdvanceIf(next == TableStates.WaitForOpponent);
    }

    private void OnCardAddedToHand(Card card, bool fromDeck)
    {
        // The double negation lets only an open step through that isn't WaitForTurnState; in the
        // other cases the card is of no concern to the script.
        if (OpenStep is not { tutorialPhase: not TableStates.WaitForTurnState } step)
            return;
        // A card from the deck during a step that allows only the pile ends the lesson, and
        // likewise the other way round.
        if (fromDeck ? !step.TakesFromDeck : !step.TakesFromPile)
        {
            LoggerController.Error("wrong operation of adding card to hand");
            SkipTutorial();
        }
        else if (step.insertIndex == TutorialStep.Anywhere || TutorialTable.GetNextStep()?.tutorialPhase == TableStates.Sort)
        {
            ExecuteNextStep();
        }
        else
        {
            CheckIfNeedToAddASortStep(View.HandView.GetCardViewFromCard(card), step.insertIndex);
        }
    }

    private void CheckIfNeedToAddASortStep(GamePieceView addedCard, int wantedIndex)
    {
        if (ExternalPositionValidator is { } isInPlace)
        {
            // Closed before the wait, so that no other event can advance the script in the
            // meantime.
            CloseStep();
            TutorialOverlay.Run(PostponeWhileDragging(() => GoOnOrSort(needsSort: !isInPlace(addedCard, wantedIndex), canDrag: false)));
            return;
        }
        var hasSortHint = TutorialTable.SortStep != 0 || TutorialOverlay.HasExternalSortStep();
        // A card at index 5 where 3 was wanted needs a sort, but only if there is a hint to show
        // for it; without one the script simply goes on.
        GoOnOrSort(needsSort: addedCard.Node.Index != wantedIndex && hasSortHint, canDrag: true);
    }

    private IEnumerator PostponeWhileDragging(Action action)
    {
        yield return Wait.While(() => View.draggedCard != null);
        yield return Wait.Step;
        // The lesson may have ended during the wait.
        if (!IsOver)
            action();
    }

    /// <summary>The extra sort step is no part of the script, which goes on after it where it was.</summary>
    private void GoOnOrSort(bool needsSort, bool canDrag)
    {
        // Zero means that the script names no sort hint of its own.
        var hint = TutorialTable.SortStep != 0 ? TutorialTable.SortStep : TutorialStep.SeparateSortHint;
        ExecuteStep(needsSort ? new(TableStates.Sort) { stepId = hint, canDrag = canDrag } : TutorialTable.LoadNextStep());
    }

    private void OnHandSorted(int deadwood) => AdvanceIf(Phase == TableStates.Sort);

    /// <summary>
    /// Further selected pieces do no harm: it is enough that the pointed cards are among them. With
    /// no pointed cards, any change of the selection ends the step.
    /// </summary>
    private void OnCardsSelected(List<GamePieceView> selectedCardViews) =>
        AdvanceIf(Phase == TableStates.Select && OpenStep!.pointedCards.TrueForAll(card => selectedCardViews.Exists(piece => piece.CardModel == card)));

    /// <summary>The table raises this after every attempt to lay something down, also if the pieces have only returned to the hand.</summary>
    private void OnMeldAdded()
    {
        // Laying pieces while the script still asks to select them has overtaken it, so the lesson
        // ends.
        if (Phase == TableStates.Select && HasLaidPieces)
        {
            SkipTutorial();
        }
        else if (Phase == TableStates.AddMeld)
        {
            // Pieces that have come back are no longer selected, so the step before is due again.
            if (!HasLaidPieces)
                TutorialTable.SetNextStep(TutorialTable.GetCurrentStep - 1);
            ExecuteNextStep();
        }
    }

    private void OnPlayerSwitch() => OnSingleCardLaid(TableStates.Switch);

    private void OnCardAdd() => OnSingleCardLaid(TableStates.AddCard);

    /// <summary>
    /// A single card laid during Select breaks the script in the same way; otherwise it counts only
    /// in the step that asks for this very move.
    /// </summary>
    private void OnSingleCardLaid(TableStates move)
    {
        if (Phase == TableStates.Select)
            SkipTutorial();
        else
            AdvanceIf(Phase == move);
    }

    private void OnOpponent(OpponentStages opponentStage) => AdvanceIf(Phase == TableStates.WaitForOpponent && OpenStep!.opponentStage == opponentStage);
}
