using System.Numerics;
using SkiaSharp;

namespace Engine;

/// <summary>A way through several points, from wherever the traveller stands. It is travelled at an even speed.</summary>
public sealed class Route
{
    private readonly Action<SKPathBuilder, Vector2> draw;

    private Route(Action<SKPathBuilder, Vector2> draw) => this.draw = draw;

    public static Route Straight(params Vector2[] points) => new((path, _) =>
    {
        foreach (var point in points)
            path.LineTo(point.X, point.Y);
    });

    /// <summary>Runs smoothly through all points.</summary>
    public static Route Smooth(params Vector2[] points) => new((path, start) =>
    {
        Vector2[] all = [start, .. points];
        for (var i = 1; i < all.Length; i++)
        {
            var (from, to) = (all[i - 1], all[i]);
            var first = from + (to - all[Math.Max(0, i - 2)]) / 6;
            var second = to - (all[Math.Min(all.Length - 1, i + 1)] - from) / 6;
            path.CubicTo(first.X, first.Y, second.X, second.Y, to.X, to.Y);
        }
    });

    /// <summary>Each stretch takes three points: two that pull the way towards them, and its end.</summary>
    public static Route Curved(params Vector2[] points) => points.Length > 0 && points.Length % 3 == 0
        ? new((path, _) =>
        {
            for (var i = 0; i < points.Length; i += 3)
                path.CubicTo(points[i].X, points[i].Y, points[i + 1].X, points[i + 1].Y, points[i + 2].X, points[i + 2].Y);
        })
        : throw new ArgumentException($"A curved route takes three points for each stretch, not {points.Length} in all.");

    /// <summary>The way from a start: places, and in Z the direction there in degrees.</summary>
    internal Way<Vector3> From(Vector2 start)
    {
        using var builder = new SKPathBuilder();
        builder.MoveTo(start.X, start.Y);
        draw(builder, start);
        using var path = builder.Detach();
        // Finer than a pixel even when the scene is enlarged.
        var end = path.LastPoint;
        var measure = new SKPathMeasure(path, false, 4);
        return new(part =>
        {
            if (!measure.GetPositionAndTangent(part * measure.Length, out var at, out var ahead))
                return new(start, 0);
            if (part == 1)
                at = end;
            return new(at.X, at.Y, MathF.Atan2(ahead.Y, ahead.X) * 180 / MathF.PI);
        }, measure.Length);
    }
}
