using System.Numerics;
using Engine;

namespace Gallery;

/// <summary>The way of a hand that moves something: it starts slowly, is fastest in the middle, and rises over the straight line.</summary>
/// <param name="Rise">How high it rises.</param>
public sealed record HandReach(Vector2 From, Vector2 To, float Rise = 0)
{
    /// <param name="time">From 0 to 1. Whoever lets go sooner is still in motion then.</param>
    public Vector2 At(float time)
    {
        var part = time * time * time * (10 - 15 * time + 6 * time * time);
        return Vector2.Lerp(From, To, part) - new Vector2(0, 4 * Rise * part * (1 - part));
    }

    /// <summary>Moves the pointer along the way.</summary>
    /// <param name="seconds">Until the end, or until he lets go.</param>
    /// <param name="letGo">As for <see cref="At"/>.</param>
    public void Lead(HeadlessHost host, double seconds, float letGo = 1)
    {
        var frames = (int)Math.Round(seconds / TestWorld.Frame);
        for (var frame = 1; frame <= frames; frame++)
            host.MoveTo(At(letGo * frame / frames));
    }
}
