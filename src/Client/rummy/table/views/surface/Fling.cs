using System.Numerics;

namespace rummy.views;

/// <summary>How the player lets go of what he drags: at rest, or in full motion towards something. Lengths are units of the canvas.</summary>
public sealed class Fling
{
    /// <summary>
    /// In seconds, like the next one. The last part of a drag tells whether something is flung, and where to. Whoever keeps still for longer before he lets
    /// go flings nothing.
    /// </summary>
    private const double TimeOfFling = .08;

    /// <summary>Whoever lifts a piece over its neighbours to move it along the hand turns down again at the very end.</summary>
    private const double TimeOfEnd = .015;

    /// <summary>The pointer must go so far in the last part. A hand that rests may creep, but not so far.</summary>
    public const float LeastWay = 80;

    /// <summary>The cosine of the angle by which a fling may turn at its end.</summary>
    private const float Straightness = .92f;

    /// <summary>How far a fling carries, measured by the way of the pointer in the last part.</summary>
    private const float Reach = 4;

    /// <summary>So many seconds at its last speed a hand would need for the rest of its way, on which it brakes.</summary>
    private const float TimeToBrake = .03f;

    private readonly List<(double Time, Vector2 Place)> places = [];

    /// <summary>How far the pointer went in the last part. Zero if it rested then.</summary>
    private Vector2 way;

    /// <summary>The speed at the very end, in units a second.</summary>
    private Vector2 speed;

    /// <summary>How far the hand was still going to move.</summary>
    public Vector2 WayLeft => speed * TimeToBrake;

    /// <summary>False for what comes up at the end of a bow below its neighbours.</summary>
    public bool IsUpwards => -way.Y >= LeastWay && IsStraight && places[^1].Place.Y < places[0].Place.Y;

    /// <summary>False if the piece has turned on its way, as it does over its neighbours.</summary>
    private bool IsStraight => Vector2.Dot(way, speed) >= way.Length() * speed.Length() * Straightness;

    /// <param name="time">That of the pointer's event, since a slow frame may tell of the last movement and the release together.</param>
    public void Follow(Vector2 pointer, double time) => places.Add((time, pointer));

    /// <inheritdoc cref="Follow"/>
    public void LetGo(double time)
    {
        var (last, end) = places[^1];
        if (time - last > TimeOfFling)
            return;
        way = end - places.Find(place => place.Time >= last - TimeOfFling).Place;
        var before = places.FindLast(place => place.Time <= last - TimeOfEnd);
        if (before.Time > 0)
            speed = (end - before.Place) / (float)(last - before.Time);
    }

    /// <summary>True if what is let go would fly past the target.</summary>
    /// <param name="isFromHand">It is let go at the hand, and not over the table.</param>
    public bool IsAimedAt(Vector2 target, Vector2 from, float radius, bool isFromHand)
    {
        // Over the table a hand that has braked at the very end has put the piece down.
        var flight = isFromHand ? way : speed * (float)TimeOfFling;
        if (flight.Length() < LeastWay || !IsStraight)
            return false;
        var part = Math.Clamp(Vector2.Dot(target - from, flight) / flight.LengthSquared(), 0, Reach);
        return Vector2.Distance(from + flight * part, target) < radius;
    }
}
