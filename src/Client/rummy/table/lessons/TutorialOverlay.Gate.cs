/*
 * Filters pointer input during a lesson on the card tables and turns what the current step permits
 * into table moves. OnPointerDown decides first: it skips a delay, presses a lesson button, or has
 * Admit store a GatedGesture. The release and drag handlers act only on that stored gesture, and
 * they check the step again because it can end while the pointer is still down. One gesture ends
 * either in OnPointerUp as a tap or in OnEndDrag as a drag, depending on its IsDragging.
 */
using Engine;
using rummy.controllers;
using static rummy.controllers.TutorialTable;

namespace rummy.views;

// The gate of the card tables. Every press lands on the overlay, and the table sees only those that the step allows.
public sealed partial class TutorialOverlay : IPress, IDrag
{
    /// <summary>The latest press, if it was admitted.</summary>
    private GatedGesture? gesture;

    public static bool OverRect(PointerEvent eventData, Node? rect) => PointingAreaView.Holds(rect, eventData.Position);

    /// <inheritdoc cref="LessonSpots.IsAtButton"/>
    public bool IsAtButton(LessonSpot button, PointerEvent press) => Node.Get<LessonSpots>()!.IsAtButton(button, press);

    /// <summary>Presses the sort button, if it shows and the hand is complete.</summary>
    /// <returns>False if it is too early.</returns>
    public bool PressSort()
    {
        if (!CanPress(GetSortButton))
            return false;
        tableAnimationsView!.HandView.AllowMeldDetection(true);
        GetSortButton!.Get<Button>()!.Click();
        return true;
    }

    /// <summary>Presses the button that ends the round, if it shows.</summary>
    /// <inheritdoc cref="PressSort"/>
    public bool PressGoOut()
    {
        if (!CanPress(GetGoOutButton))
            return false;
        tableAnimationsView!.PressKnockFromTutorial(GetGoOutButton!);
        MakeWay();
        return true;
    }

    /// <summary>Takes darkening and hint away from a move that is under way.</summary>
    public void MakeWay()
    {
        SwitchMask(TableVisibility.All);
        StopCurrentAnimation();
    }

    public void OnPointerDown(PointerEvent e)
    {
        // The old gesture is kept only for double-tap detection, which needs the same piece and
        // step twice in a row. Clearing the field first means that a refused press leaves nothing
        // for the later handlers, and also breaks up a double tap.
        var previous = gesture;
        gesture = null;
        if (tutorialController is not { } lesson)
            return;
        // Checked on OpenStep, ahead of the PlayableStep test below, so a tap during a delay goes
        // to TapToSkip and is never admitted as a gesture.
        if (lesson.OpenStep?.tutorialPhase == TableStates.Delay)
        {
            lesson.TapToSkip();
            return;
        }
        lesson.View.ResetDrag();
        if (lesson.PlayableStep is not { } step)
            return;
        if (step.tutorialPhase == TableStates.Sort && IsAtButton(LessonSpot.Sort, e))
            PressSort();
        else if (step.tutorialPhase == TableStates.PassKnock && IsAtButton(LessonSpot.Action, e))
            PressGoOut();
        else
            Admit(e, lesson, step, previous);
    }

    public void OnPointerUp(PointerEvent e)
    {
        if (gesture is not { IsDragging: false, Step: var step } || tutorialController is not { View: var table } lesson)
            return;
        // Comes before the step checks, so a hold also ends when the step has changed since the
        // press.
        StopHolding();
        if (lesson.PlayableStep != step || !step.canClick || step.SelectsByHolding)
            return;
        // A discard never gets the plain release: a first tap (ClickCount 1) throws nothing, and a
        // second on the same card throws it directly.
        if (step.tutorialPhase != TableStates.Discard)
            gesture.Release();
        else if (gesture is { IsDoubleTap: true, Piece: { } piece } && !table.IsCardInTransit())
            table.ThrowCard(piece, releaseQueue: false, sendDiscardCommand: true);
        // If the move has already advanced the lesson, the mask and hint belong to the next step
        // and must stay.
        if (table.IsCardInTransit() && lesson.currentStep == step)
            MakeWay();
        table.ResetDrag();
    }

    public void OnBeginDrag(PointerEvent e)
    {
        if (gesture is { Step: { canDrag: true } step } && tutorialController?.PlayableStep == step
            && (step.TakesCard || step.canArrangeHand || step.tutorialPhase is TableStates.Discard or TableStates.AddMeld))
            gesture.BeginDrag(e.Position);
        if (gesture is not { IsDragging: true })
            e.Pass();
    }

    public void OnDrag(PointerEvent e)
    {
        if (gesture is not { IsDragging: true, HasCarried: var hadCarried })
            return;
        gesture.Drag(e.Position, tableAnimationsView!);
        // Comparing before and after makes this run once per gesture, on the first drag event that
        // finds a card carried.
        if (gesture.HasCarried && !hadCarried)
            MakeWay();
    }

    public void OnEndDrag(PointerEvent e)
    {
        if (gesture is not { IsDragging: true } ending || tutorialController is not { View: var table } lesson)
            return;
        if (ending.Step.tutorialPhase == TableStates.Discard)
        {
            ending.Throw(table);
        }
        else
        {
            // Both calls precede EndDrag, because that is when the table handles the drop.
            table.PreventClickThisFrame();
            table.BlockDiscard();
            ending.EndDrag(e.Position);
        }
        StopHolding();
        table.ResetDrag();
        ending.Recover(lesson);
    }

    private bool CanPress(Node? button) => button?.GetBelow<Button>() is { CanBeUsed: true } && !tableAnimationsView!.IsCardInTransit();

    private void StopHolding() => (tableAnimationsView as TableAnimationsViewRummy51)?.SetTapAndHoldOff();

    private void Admit(PointerEvent e, TutorialController lesson, TutorialStep step, GatedGesture? previous)
    {
        var table = lesson.View;
        var piece = lesson.GetPointedCard(e.Position);
        // Fallback for steps that let the hand be rearranged: the first piece hit under the
        // pointer counts, even if GetPointedCard returned none.
        if (piece == null && step.canArrangeHand && table.OverHandArea(e))
            piece = Host.Input.Find(e.Position).Select(hit => hit.GetAbove<GamePieceView>()).OfType<GamePieceView>().FirstOrDefault();
        var isAtSource = (step.TakesFromPile && table.OverPileArea(e)) || (step.TakesFromDeck && table.OverDeckArea(e));
        if (piece == null && !isAtSource && !IsAtPlaceToLay(e, step))
            return;
        gesture = new(step, e, table.Node, piece, previous);
        gesture.Press();
        // Follows Press, since the table receives the pointer-down there.
        if (!step.SelectsByHolding)
            StopHolding();
    }

    private bool IsAtPlaceToLay(PointerEvent e, TutorialStep step)
    {
        if (!step.LaysDown || !OverRect(e, meldAreaRect) || tableAnimationsView is not TableAnimationsViewRummy51 { TableMelds: var melds } table)
            return false;
        // The slot beside a meld counts as that meld.
        var slot = melds.GetAllHighlights().Find(lit => lit.IsOverHighlight(e));
        var meld = slot?.meldView ?? melds.GetMeldViewByMeldId(table.GetCurrentMeldOverForTutorial(e));
        // For AddCard, each card of the meld must be among the step's pointed cards: a meld of
        // four with three listed is refused, as is a press on no meld.
        return step.tutorialPhase switch
        {
            TableStates.Switch => slot?.IsJokerHighlight() == true,
            TableStates.AddCard => meld?.CardViews.TrueForAll(step.PointsAt) == true,
            _ => true,
        };
    }
}
