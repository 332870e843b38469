using common;
using Engine;
using rummy.controllers;
using rummy.models;
using static rummy.controllers.TutorialTable;
using static rummy.views.BaseTableAnimationView;

namespace rummy.views;

/// <summary>
/// The gate of the tile table. It covers the table during a lesson, and hands the presses that the step allows to the tile, the button
/// or the controller below it. Its node is off until a lesson switches it on.
/// </summary>
[Element]
public sealed class TessoraTutorialRaycastCatcher : Component, IPress, IDrag
{
    /// <summary>Just over the time that a tapped tile takes to rise.</summary>
    private const double DeselectDelay = .201;

    public TouchArea catchArea = null!;
    public GameMenuView menu = null!;
    public Node? HowToPlayButton;
    public Node? T2Banner;

    private TutorialController? tutorialController;

    /// <summary>The latest press, if it was admitted.</summary>
    private GatedGesture? gesture;

    private TableAnimationsViewTessora Table => (TableAnimationsViewTessora)tutorialController!.View;

    /// <summary>Null while no press may pass.</summary>
    private TutorialStep? currStep => tutorialController?.PlayableStep is { } step && !Table.IsInMeldingAnimation() ? step : null;

    /// <param name="tc">Null switches the catcher off.</param>
    public void Init(TutorialController? tc)
    {
        tutorialController = tc;
        Node.Active = tc != null;
        if (tc == null)
            return;
        T2Banner?.Active = false;
        HowToPlayButton?.Active = false;
        menu.IsLocked = true;
        catchArea.Touchable = true;
        tc.OnTutorialSkipped += DeactivateLayer;
        tc.OnTutorialTableStateEnter += OnTutorialTableStateEnter;
        tc.ExternalPassRaycasts += PassAllPointerEvent;
        tc.ExternalPositionValidator = ExternalPositionValidator;
    }

    public void OnTutorialTableStateEnter(TableStates state)
    {
        if (!Enum.IsDefined(state))
            throw new ArgumentOutOfRangeException(nameof(state), state, "WTF just happened in the tutorial?!");
        if (state != TableStates.PassKnock)
            return;
        // This brings out the button that the step is about.
        Table.HandView.AllowMeldDetection(true);
        Table.HandView.DetectMelds();
    }

    public bool ExternalPositionValidator(GamePieceView addedTile, int targetSlotIdx) => addedTile is TileView tile && Table.Rack.GetIndexOfTileView(tile) == targetSlotIdx;

    public void PassAllPointerEvent() => catchArea.Touchable = false;

    public void DeactivateLayer()
    {
        if (tutorialController is not { } lesson)
            return;
        gesture?.Abort(Table);
        gesture = null;
        menu.IsLocked = false;
        T2Banner?.Active = true;
        if (Table.GetTableModel.State <= RummyGameState.OppoTurnDiscard && !Table.IsInMeldingAnimation())
            HowToPlayButton?.Active = true;
        lesson.OnTutorialSkipped -= DeactivateLayer;
        lesson.OnTutorialTableStateEnter -= OnTutorialTableStateEnter;
        lesson.ExternalPassRaycasts -= PassAllPointerEvent;
        lesson.ExternalPositionValidator = null;
        Init(null);
    }

    /// <summary>True if a press of the current step is meant for a tile.</summary>
    public bool IsCardInteractiveStep() => currStep is { } step
        && (step.TakesCard || step.tutorialPhase is TableStates.Discard or TableStates.Select || (step.LaysDown && step.canDrag));

    public bool ValidatePointerDownOnArea(PointerEvent eventData) => currStep is { } step && (step.tutorialPhase, Table.GetPointedArea(eventData)) switch
    {
        (TableStates.Initial or TableStates.Sort or TableStates.PassKnock, _) => true,
        (_, DragArea.Pile) => step.TakesFromPile,
        (_, DragArea.Deck) => step.TakesFromDeck,
        (TableStates.Discard or TableStates.Select, var area) => area == DragArea.Hand,
        (_, DragArea.Hand) => step.LaysDown && step.canDrag,
        (_, DragArea.Meld) => step.LaysDown && (step.canClick || !step.canDrag),
        _ => false,
    };

    /// <summary>True if the drag of the latest press may end there. It asks that press's step, since taking a tile ends the step at the start of the drag.</summary>
    public bool ValidatePointerUpOnArea(PointerEvent eventData) => gesture?.Step is { } step && !Table.IsInMeldingAnimation() && Table.GetPointedArea(eventData) switch
    {
        DragArea.Hand => step.TakesCard || step.tutorialPhase == TableStates.Select,
        DragArea.Pile => step.tutorialPhase == TableStates.Discard,
        DragArea.Meld => step.LaysDown,
        _ => false,
    };

    public void OnPointerDown(PointerEvent e)
    {
        var previous = gesture;
        gesture = null;
        if (currStep is not { } step || !ValidatePointerDownOnArea(e))
        {
            LoggerController.Write("TessoraTutorialRaycastCatcher failed to pass validation on OnPointerDown on raycast catcher");
            return;
        }
        var overlay = tutorialController!.TutorialOverlay;
        if (step.tutorialPhase == TableStates.PassKnock)
        {
            if (overlay.IsAtButton(LessonSpot.Action, e) && overlay.PressGoOut())
                tutorialController.ExecuteNextStep();
            return;
        }
        if (FindTarget(e, step) is not { } target)
            return;
        LoggerController.Write("Passing on click to " + target.Name);
        gesture = new(step, e, target, target.Get<TileView>(), previous);
        gesture.Press();
        if (!step.SelectsByHolding)
            Table.SetTapAndHoldOff();
    }

    public void OnPointerUp(PointerEvent e)
    {
        if (gesture is not { IsDragging: false, Step: var step })
            return;
        Table.SetTapAndHoldOff();
        var isSort = step.tutorialPhase == TableStates.Sort;
        // The sort button is only let up by this; its click follows.
        if (isSort || (currStep == step && step.canClick && ValidatePointerDownOnArea(e)))
            gesture.Release();
        if (tutorialController is not { TutorialOverlay: var overlay } lesson)
            return;
        if (Table.IsCardInTransit() && lesson.currentStep == step)
            overlay.MakeWay();
        if (currStep != step)
            return;
        if (isSort && overlay.IsAtButton(LessonSpot.Sort, e) && overlay.PressSort())
            GameController.Instance.RaiseHandSorted(-1);
        else if (step.SelectsByHolding)
            Delay(DeselectDelay, () => DropIncompleteSelection(step));
    }

    public void OnBeginDrag(PointerEvent e)
    {
        if (gesture is { Step: { canDrag: true } step } && currStep == step && IsCardInteractiveStep())
            gesture.BeginDrag(e.Position);
        if (gesture is not { IsDragging: true })
            e.Pass();
    }

    public void OnDrag(PointerEvent e)
    {
        if (gesture is not { IsDragging: true, HasCarried: var hadCarried })
            return;
        gesture.Drag(e.Position, Table);
        if (gesture.HasCarried && !hadCarried)
            tutorialController!.TutorialOverlay.MakeWay();
    }

    public void OnEndDrag(PointerEvent e)
    {
        if (gesture is not { IsDragging: true } ending || tutorialController is not { } lesson)
            return;
        if (ValidatePointerUpOnArea(e))
        {
            ending.Release(e.Position);
            ending.EndDrag(e.Position);
        }
        else if (ending.Step.tutorialPhase == TableStates.Discard)
        {
            ending.Throw(Table);
        }
        else
        {
            ending.Abort(Table);
        }
        gesture = null;
        ending.Recover(lesson);
    }

    /// <returns>Null if nothing that the step is about lies under the pointer.</returns>
    private Node? FindTarget(PointerEvent e, TutorialStep step)
    {
        if (step.tutorialPhase == TableStates.Sort)
            return tutorialController!.TutorialOverlay is var overlay && overlay.IsAtButton(LessonSpot.Sort, e) ? overlay.GetSortButton : null;
        // As in a match, the whole place of stock or pile counts, and not only the tile.
        if (step.TakesCard)
            return Table.Node;
        var hits = Host.Input.Find(e.Position);
        if (step.LaysDown && Table.GetPointedArea(e) == DragArea.Meld)
            return step.tutorialPhase == TableStates.AddMeld || hits.Exists(hit => hit.GetAbove<TessoraHighlight>() != null) ? Table.Node : null;
        if (!IsCardInteractiveStep() || hits.Select(hit => hit.GetAbove<TileViewInput>()).OfType<TileViewInput>().FirstOrDefault() is not { } input)
            return null;
        var fits = step.tutorialPhase is TableStates.Discard or TableStates.Select ? step.PointsAt(input.Tile) : input.Tile?.isSelected == true;
        return fits ? input.Node : null;
    }

    /// <summary>A press that is too short selects one tile, which would be in the way of the next try.</summary>
    private void DropIncompleteSelection(TutorialStep step)
    {
        if (currStep != step || Table.Selection.currSelected.Count == step.pointedCards.Count)
            return;
        Table.Selection.DeselectAllAndMoveBackImmediately();
        Table.HandView.DetectMelds();
    }
}
