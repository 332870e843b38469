using System.Numerics;

namespace rummy.views;

/// <summary>How the player lets go of what he drags: at rest, in full motion towards something, or while it comes down again. Lengths are units of the canvas.</summary>
public sealed class Fling
{
    /// <summary>The last part of a drag tells whether something is flung, and where to.</summary>
    private const double Length = .08;

    /// <summary>Whoever lifts a piece over its neighbours to move it along the hand turns down again at the very end.</summary>
    private const double LengthOfEnd = .015;

    /// <summary>Whoever keeps still for longer before he lets go flings nothing.</summary>
    private const double LongestRest = .08;

    /// <summary>The pointer must go so far in the last part.</summary>
    private const float LeastWay = 80;

    /// <summary>In units a second. A hand that only hurries is slower when it is nearly there.</summary>
    private const float HighSpeed = 1700;

    /// <summary>The cosine of the angle by which a fling may turn at its end.</summary>
    private const float Straightness = .92f;

    /// <summary>How far a fling carries, measured by the way of the pointer in the last part.</summary>
    private const float Reach = 4;

    /// <summary>So many seconds at its last speed a hand would need for the rest of its way, on which it brakes.</summary>
    private const float TimeToBrake = .03f;

    /// <summary>That rest is no longer than this part of the way that it has gone.</summary>
    private const float LongestBraking = .3f;

    /// <summary>So many seconds a piece goes on to come down.</summary>
    private const float TimeOfFall = .12f;

    private readonly List<(double Time, Vector2 Place)> places = [];

    /// <summary>How far the pointer went in the last part. Zero if it rested then.</summary>
    private Vector2 way;

    /// <summary>The speed at the very end, in units a second.</summary>
    private Vector2 speed;

    /// <summary>False for what was let go at rest, and as long as it is held.</summary>
    public bool IsInMotion => MathF.Max(way.Length(), speed.Length() * (float)Length) >= LeastWay;

    /// <summary>False also for a hand that has braked already.</summary>
    public bool IsFast => speed.Length() >= HighSpeed;

    /// <summary>How far the hand was still going to move.</summary>
    public Vector2 Rest
    {
        get
        {
            var rest = speed * TimeToBrake;
            var longest = LongestBraking * Vector2.Distance(places[0].Place, places[^1].Place);
            return rest.Length() <= longest ? rest : Vector2.Normalize(rest) * longest;
        }
    }

    public bool IsUpwards => -way.Y >= LeastWay && IsStraight;

    /// <summary>How far what was let go in motion will still come down.</summary>
    public float Fall => IsInMotion ? MathF.Max(speed.Y, 0) * TimeOfFall : 0;

    /// <summary>False if the piece has turned on its way, as it does over its neighbours.</summary>
    private bool IsStraight => Vector2.Dot(way, speed) >= way.Length() * speed.Length() * Straightness;

    /// <param name="time">The real time, since game time may stand still.</param>
    public void Follow(Vector2 pointer, double time) => places.Add((time, pointer));

    /// <inheritdoc cref="Follow"/>
    public void LetGo(double time)
    {
        // A slow frame may lie between the last movement and the release, so it is measured from there.
        var (last, end) = places[^1];
        if (time - last > LongestRest)
            return;
        way = end - places.Find(place => place.Time >= last - Length).Place;
        var before = places.FindLast(place => place.Time <= last - LengthOfEnd);
        if (before.Time > 0)
            speed = (end - before.Place) / (float)(last - before.Time);
    }

    /// <param name="slope">How far it must rise, as a part of its way to the side.</param>
    public bool Rises(float slope) => IsStraight && -way.Y >= MathF.Abs(way.X) * slope;

    /// <summary>True if what is let go would fly past the target.</summary>
    /// <param name="slope">Null if it need not rise.</param>
    public bool IsAimedAt(Vector2 target, Vector2 from, float radius, float? slope)
    {
        if (!IsInMotion || (slope is { } least && !Rises(least)))
            return false;
        var flight = slope == null ? speed * (float)Length : way;
        var part = Math.Clamp(Vector2.Dot(target - from, flight) / flight.LengthSquared(), 0, Reach);
        return Vector2.Distance(from + flight * part, target) < radius;
    }
}
