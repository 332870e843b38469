using System.Collections;
using System.Numerics;
using Engine;

namespace Gallery;

/// <summary>Presses, holds and drags at random, one gesture after another. Those who derive from it say where, and for how long.</summary>
public abstract class Monkey : Component
{
    private const int LongestPause = 12;
    private const int LongestHold = 40;
    private const int LongestDrag = 30;

    public int Gestures { get; private set; }

    protected abstract bool GoesOn { get; }

    protected Random Random => Host.Random;

    /// <summary>Lets go of what it holds, and makes no more gestures.</summary>
    public void Stop()
    {
        Host.Input.PointerReleased(Host.Input.Pointer.Position);
        Node.DestroyNow();
    }

    /// <summary>Called only while it goes on.</summary>
    protected abstract Vector2 Aim();

    protected override void OnStarted() => Run(Play());

    /// <summary>Called before each gesture, for whatever else it does.</summary>
    protected virtual void OnGesture() { }

    private IEnumerator Play()
    {
        while (GoesOn)
        {
            Gestures++;
            OnGesture();
            var point = Aim();
            switch (Random.Next(8))
            {
                case 0:
                    yield return Run(Press(point, frames: Random.Next(LongestHold)));
                    break;
                case 1 or 2:
                    yield return Run(Press(point, frames: 1));
                    if (GoesOn)
                        yield return Run(Press(Random.Next(2) == 0 ? point : Aim(), frames: 1));
                    break;
                case 3 or 4 or 5:
                    yield return Run(Press(point, frames: 1 + Random.Next(LongestDrag), to: Aim()));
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
}
