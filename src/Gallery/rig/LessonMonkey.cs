using System.Numerics;
using Engine;
using rummy.controllers;
using rummy.views;

namespace Gallery;

/// <summary>Makes random gestures for as long as a lesson's gate is shut, whoever's turn it is. It spares the skip button.</summary>
public sealed class LessonMonkey : Monkey
{
    /// <summary>Half of its aims are places that matter, or it would hardly ever get through a lesson.</summary>
    private static readonly LessonSpot[] spots = [.. Enum.GetValues<LessonSpot>().Where(spot => spot != LessonSpot.None)];

    protected override bool GoesOn => Lesson != null;

    /// <summary>Null when the lesson is over, and in the pause at its end, during which a tile table is free.</summary>
    private static TutorialController? Lesson =>
        GameController.Instance.ginTutorialController is { currentStep: not { tutorialPhase: TutorialTable.TableStates.Delay } } lesson ? lesson : null;

    public static LessonMonkey Add() => new Node(GameController.Instance.Node, "Monkey").Add<LessonMonkey>();

    protected override Vector2 Aim()
    {
        var lesson = Lesson!;
        var overlay = lesson.TutorialOverlay;
        var pieces = lesson.View.HandView.Pieces;
        var point = Random.Next(4) switch
        {
            0 => new Vector2(Random.NextSingle(), Random.NextSingle()) * Host.Root.Size,
            1 when pieces.Count > 0 => pieces[Random.Next(pieces.Count)].VisiblePoint(Random) ?? Host.Root.Middle,
            _ => overlay.Node.Get<LessonSpots>()!.PointOf(spots[Random.Next(spots.Length)]) ?? Host.Root.Middle,
        };
        return overlay.skipTutorialButton.CanvasBounds.Contains(point.X, point.Y) ? Host.Root.Middle : point;
    }
}
