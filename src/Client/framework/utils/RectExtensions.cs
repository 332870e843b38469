using System.Numerics;
using Engine;

namespace Velmora.Bits.SharedAssets.Utilities;

/// <summary>Top is the edge at yMax, as in geometry. On the canvas, where y grows downwards, that is the lower edge.</summary>
[Flags]
public enum EdgeFlags { None = 0, Left = 1, Top = 2, Right = 4, Bottom = 8 }

public enum RectConstraintsAdjustment { NONE = 0, ADJUSTED_TO_MEET_CONSTRAINTS = 1, ADJUSTED_BUT_FAILED_TO_MEET_CONSTRAINTS = 2 }

/// <summary>Arithmetic of plain rectangles.</summary>
public static class RectExtensions
{
    private const float Epsilon = .0001f;

    public static Rect LerpTo(this Rect r, Rect r2, float pct) => r.LerpToUnclamped(r2, Math.Clamp(pct, 0, 1));

    public static Rect LerpToUnclamped(this Rect r, Rect r2, float pct) => Vector4.Lerp(r.ToVector(), r2.ToVector(), pct).ToRect();

    public static float Area(this Rect r) => r.width * r.height;

    /// <summary>False if <paramref name="r2"/> reaches a maximum edge, so no rectangle contains itself; see <see cref="Covers(Rect, Rect, float)"/>.</summary>
    public static bool Contains(this Rect r, Rect r2) => r.Contains(r2.min) && r.Contains(r2.max);

    public static Rect ToRect(this Vector4 v) => new(v.X, v.Y, v.Z, v.W);

    public static void GetCorners(this Rect r, Span<Vector2> corners)
    {
        corners[0] = r.min;
        corners[1] = new(r.xMin, r.yMax);
        corners[2] = r.max;
        corners[3] = new(r.xMax, r.yMin);
    }

    public static Vector3[] Get3DCorners(this Rect r)
    {
        var corners = new Vector2[4];
        r.GetCorners(corners);
        return Array.ConvertAll(corners, corner => new Vector3(corner, 0));
    }

    public static EdgeFlags GetEdges(this Rect r, Vector2 p) =>
        (Nearly(p.X, r.xMin) ? EdgeFlags.Left : 0) | (Nearly(p.X, r.xMax) ? EdgeFlags.Right : 0)
        | (Nearly(p.Y, r.yMax) ? EdgeFlags.Top : 0) | (Nearly(p.Y, r.yMin) ? EdgeFlags.Bottom : 0);

    /// <summary><paramref name="r"/> in fractions of <paramref name="r2"/>.</summary>
    public static Rect InViewportCoordinatesOf(this Rect r, Rect r2)
    {
        if (r2 is { width: > 0, height: > 0 })
            return new((r.x - r2.x) / r2.width, (r.y - r2.y) / r2.height, r.width / r2.width, r.height / r2.height);
        WarnWithFrame("RectExtensions::InViewportCoordinatesOf r2 is collapsed: " + r2);
        return new(0, 0, 1, 1);
    }

    public static Rect Encapsulate(this Rect r, Rect r2) => Rect.MinMax(Vector2.Min(r.min, r2.min), Vector2.Max(r.max, r2.max));

    /// <returns>Not a number, with a warning, unless the height is positive.</returns>
    public static float GetAspect(this Rect r)
    {
        if (!r.GetAspect(out var aspect))
            WarnWithFrame(" RectExtensions::GetAspect height is not positive");
        return aspect;
    }

    public static bool GetAspect(this Rect r, out float aspect)
    {
        aspect = r.height > 0 ? r.width / r.height : float.NaN;
        return r.height > 0;
    }

    public static bool Intersects(this Rect r, Rect r2, out Rect intersection)
    {
        Rect? common = r switch
        {
            _ when r.Covers(r2) => r2,
            _ when r2.Covers(r) => r,
            _ when r.Overlaps(r2) => Rect.MinMax(Vector2.Max(r.min, r2.min), Vector2.Min(r.max, r2.max)),
            _ => null,
        };
        intersection = common ?? default;
        return common != null;
    }

    public static bool Covers(this Rect r, Rect r2, float epsilon = Epsilon) =>
        r2.xMin >= r.xMin - epsilon && r2.xMax <= r.xMax + epsilon && r2.yMin >= r.yMin - epsilon && r2.yMax <= r.yMax + epsilon;

    public static bool Covers(this Rect r, Vector2 point, float epsilon = Epsilon) => r.Covers(Rect.MinMax(point, point), epsilon);

    /// <summary>Moves a point that lies outside to the nearest point of the rectangle, and returns true if it did.</summary>
    public static bool Clamp(this Rect r, ref Vector3 p)
    {
        if (r.Contains(p.AsVector2()))
            return false;
        p = new(Vector2.Min(Vector2.Max(p.AsVector2(), r.min), r.max), p.Z);
        return true;
    }

    /// <summary>Clips the line from <paramref name="p1"/> to <paramref name="p2"/>. Only x and y decide; z follows along the line.</summary>
    public static bool IntersectsLine(this Rect r, Vector3 p1, Vector3 p2, out Vector3 p1WithinRect, out Vector3 p2WithinRect)
    {
        var entry1 = r.EntryOf(p1, p2);
        var entry2 = r.EntryOf(p2, p1);
        p1WithinRect = entry1 ?? p1;
        p2WithinRect = entry2 ?? p2;
        return entry1 != null || entry2 != null;
    }

    /// <summary>True on the line through an edge, also beyond the rectangle's corners.</summary>
    public static bool IsOnEdge(this Rect r, Vector2 point, float epsilon = Epsilon)
    {
        var distance = Vector2.Min(Vector2.Abs(point - r.min), Vector2.Abs(point - r.max));
        return distance.X <= epsilon || distance.Y <= epsilon;
    }

    public static bool Approximately(this Rect r, Rect r2, float epsilon = Epsilon) =>
        Vector4.LessThanOrEqualAll(Vector4.Abs(r.ToVector() - r2.ToVector()), new(epsilon));

    /// <summary>The part of <paramref name="r"/> inside the bounds, grown there to a least size where that is possible.</summary>
    public static RectConstraintsAdjustment ClosestIntersectionThatMeetsConstraints(this Rect r, Rect bounds, out Rect intersect, float minWidth, float minHeight)
    {
        if (!r.Intersects(bounds, out intersect))
        {
            intersect = Extent.Join(Extent.X(r).PulledInto(Extent.X(bounds), minWidth), Extent.Y(r).PulledInto(Extent.Y(bounds), minHeight));
            return RectConstraintsAdjustment.ADJUSTED_TO_MEET_CONSTRAINTS;
        }
        if (intersect.width >= minWidth && intersect.height >= minHeight)
            return RectConstraintsAdjustment.NONE;
        intersect = Extent.Join(Extent.X(intersect).GrownIn(Extent.X(bounds), minWidth), Extent.Y(intersect).GrownIn(Extent.Y(bounds), minHeight));
        return intersect.width >= minWidth && intersect.height >= minHeight
            ? RectConstraintsAdjustment.ADJUSTED_TO_MEET_CONSTRAINTS
            : RectConstraintsAdjustment.ADJUSTED_BUT_FAILED_TO_MEET_CONSTRAINTS;
    }

    internal static void WarnWithFrame(string text) => Host.Current.Log.Warning($"[{Host.Current.Time.Step}]{text}");

    private static Vector4 ToVector(this Rect r) => new(r.x, r.y, r.width, r.height);

    private static bool Nearly(float a, float b) => a == b || MathF.Abs(a - b) < 1e-6f * MathF.Max(MathF.Abs(a), MathF.Abs(b));

    /// <summary>The first point of the line that lies in the rectangle, or null if it misses.</summary>
    private static Vector3? EntryOf(this Rect r, Vector3 from, Vector3 to)
    {
        if (r.Contains(from.AsVector2()))
            return from;
        var inX = Extent.X(r).Crossing(from.X, to.X);
        var inY = Extent.Y(r).Crossing(from.Y, to.Y);
        var enters = MathF.Max(0, MathF.Max(inX.Min, inY.Min));
        var leaves = MathF.Min(1, MathF.Min(inX.Max, inY.Max));
        return enters <= leaves ? Vector3.Lerp(from, to, enters) : null;
    }

    /// <summary>A rectangle along one axis.</summary>
    private readonly record struct Extent(float Min, float Max)
    {
        public static Extent X(Rect r) => new(r.xMin, r.xMax);

        public static Extent Y(Rect r) => new(r.yMin, r.yMax);

        public static Rect Join(Extent x, Extent y) => Rect.MinMax(new(x.Min, y.Min), new(x.Max, y.Max));

        /// <summary>The fractions of a way between which it lies in this extent; Min is above Max if it never does.</summary>
        public Extent Crossing(float from, float to)
        {
            if (from == to)
                return from >= Min && from <= Max ? new(0, 1) : new(1, 0);
            var atMin = (Min - from) / (to - from);
            var atMax = (Max - from) / (to - from);
            return new(MathF.Min(atMin, atMax), MathF.Max(atMin, atMax));
        }

        public Extent PulledInto(Extent bounds, float least) => this switch
        {
            _ when Min >= bounds.Max => new(bounds.Max - least, bounds.Max),
            _ when Max <= bounds.Min => new(bounds.Min, bounds.Min + least),
            _ => this,
        };

        /// <summary>An extent that touches neither end of the bounds grows only if it lies nearer to their minimum.</summary>
        public Extent GrownIn(Extent bounds, float least)
        {
            if (Max - Min >= least)
                return this;
            if (Nearly(Min, bounds.Min))
                return this with { Max = bounds.Min + least };
            if (Nearly(Max, bounds.Max))
                return this with { Min = bounds.Max - least };
            if (MathF.Abs(Min - bounds.Min) >= MathF.Abs(bounds.Max - Max))
                return this;
            var start = MathF.Min(MathF.Max(Max - least, bounds.Min), bounds.Max);
            return new(start, Max - start < least ? bounds.Max : Max);
        }
    }
}
