using System.Collections;
using System.Numerics;
using Engine;
using rummy.controllers;
using rummy.models;
using rummy.views;
using static rummy.controllers.TutorialTable;

namespace Gallery;

/// <summary>How a step that allows several gestures is done.</summary>
public enum LessonWay
{
    /// <summary>Cards are dragged, to the place that the lesson names.</summary>
    Drags,

    Taps,

    /// <summary>Cards are dragged, from the pile if the deck would do too, and let go at the wrong place.</summary>
    Astray,
}

/// <summary>Follows a lesson with the pointer, at the spots that the lesson's own hints point at.</summary>
public sealed class LessonRobot : TableRobot
{
    private const double HoldSeconds = .7;
    private const int RestingSteps = 2;

    public LessonWay Way { get; set; }

    /// <summary>It makes no move while this returns true for the step.</summary>
    public Func<TutorialStep, bool> StopsAt { get; set; } = static _ => false;

    /// <summary>A quicker drag of a tile is a flick.</summary>
    protected override int DragSteps => 24;

    /// <summary>Follows the running lesson until the step with this index can be done.</summary>
    public static void PlayUpTo(TestGame game, int index)
    {
        var lesson = Controller.ginTutorialController!;
        var robot = Add<LessonRobot>();
        robot.ThinkingTime = 0;
        robot.StopsAt = _ => lesson.TutorialTable.GetCurrentStep >= index;
        game.World.RunUntil(() => lesson.PlayableStep is { } step && robot.StopsAt(step) && lesson.View.IsAtRest && !robot.IsMoving, gameSeconds: 60);
        robot.Node.DestroyNow();
        game.World.Run(.1);
    }

    protected override IEnumerator? NextGesture(RummyTable table, BaseTableAnimationView surface)
    {
        if (Controller.ginTutorialController is not { PlayableStep: { } step } lesson || StopsAt(step))
            return null;
        var spots = lesson.TutorialOverlay.Node.Get<LessonSpots>()!;
        var drags = step.canDrag && (Way != LessonWay.Taps || !step.canClick);
        return step.tutorialPhase switch
        {
            _ when step.TakesCard && drags => Place(At(SourceOf(step)), Way == LessonWay.Astray ? WrongPlace(surface) : At(LessonSpot.Gap)),
            _ when step.TakesCard => Tap(At(SourceOf(step))),
            TableStates.Discard when drags => Drag(At(LessonSpot.Card), Way == LessonWay.Astray ? Host.Root.Middle : At(LessonSpot.Pile)),
            TableStates.Discard => Tap(At(LessonSpot.Card), times: 2),
            // The step ends when the last piece has risen.
            TableStates.Select when surface.HandView.Pieces.Where(step.PointsAt).All(piece => piece.isSelected) => null,
            TableStates.Select when step.SelectsByHolding => Drag(At(LessonSpot.Card), At(LessonSpot.Card), HoldSeconds),
            TableStates.Select => Tap(At(LessonSpot.Card)),
            TableStates.Sort => Tap(At(LessonSpot.Sort)),
            TableStates.AddMeld => Tap(At(LessonSpot.Melds)),
            TableStates.AddCard or TableStates.Switch => Tap(At(LessonSpot.Slot)),
            TableStates.PassKnock => Tap(At(LessonSpot.Action)),
            _ => null,
        };

        Vector2 At(LessonSpot spot) => spots.PointOf(spot) ?? throw new InvalidOperationException($"The table has no {spot} in the step {step}.");
    }

    /// <summary>Among the cards that are in order already.</summary>
    private static Vector2 WrongPlace(BaseTableAnimationView surface) => surface.HandView.Pieces[1].Node.Middle;

    /// <summary>A drag that rests before it lets go, since the fan makes room a frame after the pointer has moved.</summary>
    private IEnumerator Place(Vector2 from, Vector2 to) => Make(new(from, to), RestingSteps);

    private LessonSpot SourceOf(TutorialStep step) => step.TakesFromDeck && (!step.TakesFromPile || Way != LessonWay.Astray) ? LessonSpot.Deck : LessonSpot.Pile;
}
