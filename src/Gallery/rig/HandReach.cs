using System.Numerics;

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
}
