using System.Collections;
using System.Numerics;
using Engine;
using rummy.controllers;
using rummy.views;

namespace Gallery;

/// <summary>Presses, holds and drags at random for as long as a lesson's gate is shut, whoever's turn it is. It spares the skip button.</summary>
public sealed class LessonMonkey : Component
{
    private const int LongestPause = 12;
    private const int LongestHold = 40;
    private const int LongestDrag = 30;

    /// <summary>Half of its aims are places that matter, or it would hardly ever get through a lesson.</summary>
    private static readonly LessonSpot[] spots = [.. Enum.GetValues<LessonSpot>().Where(spot => spot != LessonSpot.None)];

    public int Gestures { get; private set; }

    /// <summary>Null when the lesson is over, and in the pause at its end, during which a tile table is free.</summary>
    private static TutorialController? Lesson =>
        GameController.Instance.ginTutorialController is { currentStep: not { tutorialPhase: TutorialTable.TableStates.Delay } } lesson ? lesson : null;

    private Random Random => Host.Random;

    public static LessonMonkey Add() => new Node(GameController.Instance.Node, "Monkey").Add<LessonMonkey>();

    /// <summary>Lets go of what it holds, and makes no more gestures.</summary>
    public void Stop()
    {
        Host.Input.PointerReleased(Host.Input.Pointer.Position);
        Node.DestroyNow();
    }

    protected override void OnStarted() => Run(Play());

    private IEnumerator Play()
    {
        while (Lesson is { } lesson)
        {
            Gestures++;
            var point = Aim(lesson);
            switch (Random.Next(8))
            {
                case 0:
                    yield return Run(Press(point, frames: Random.Next(LongestHold)));
                    break;
                case 1 or 2:
                    yield return Run(Press(point, frames: 1));
                    if (Lesson != null)
                        yield return Run(Press(Random.Next(2) == 0 ? point : Aim(lesson), frames: 1));
                    break;
                case 3 or 4 or 5:
                    yield return Run(Press(point, frames: 1 + Random.Next(LongestDrag), to: Aim(lesson)));
                    break;
                case 6:
                    Host.Input.PointerPressed(point, PointerButton.Second);
                    Host.Input.PointerReleased(point, PointerButton.Second);
                    break;
                default:
                    yield return Run(Press(point, frames: 0));
                    break;
            }
            for (var left = 1 + Random.Next(LongestPause); left > 0; left--)
                yield return null;
        }
    }

    private IEnumerator Press(Vector2 from, int frames, Vector2? to = null)
    {
        Host.Input.PointerPressed(from);
        for (var frame = 1; frame <= frames; frame++)
        {
            yield return null;
            if (to != null)
                Host.Input.PointerMoved(Vector2.Lerp(from, to.Value, (float)frame / frames));
        }
        Host.Input.PointerReleased(to ?? from);
        yield return null;
    }

    private Vector2 Aim(TutorialController lesson)
    {
        var overlay = lesson.TutorialOverlay;
        var pieces = lesson.View.HandView.Pieces;
        var point = Random.Next(4) switch
        {
            0 => new Vector2(Random.NextSingle(), Random.NextSingle()) * Host.Root.Size,
            1 when pieces.Count > 0 => pieces[Random.Next(pieces.Count)].GripPoint,
            _ => overlay.Node.Get<LessonSpots>()!.PointOf(spots[Random.Next(spots.Length)]) ?? Host.Root.Middle,
        };
        return overlay.skipTutorialButton.CanvasBounds.Contains(point.X, point.Y) ? Host.Root.Middle : point;
    }
}
