using SkiaSharp;

namespace Engine;

/// <summary>Lays upright rectangles exactly on device pixels, so that what is drawn there stays sharp.</summary>
internal static class PixelGrid
{
    /// <summary>Moves all four sides to the next pixel.</summary>
    public static SKRect Snap(in SKMatrix matrix, SKRect rect)
    {
        if (!IsUpright(matrix))
            return rect;
        var seen = matrix.MapRect(rect);
        return Back(matrix, new(Round(seen.Left), Round(seen.Top), Round(seen.Right), Round(seen.Bottom)));
    }

    /// <summary>Like <see cref="Snap(in SKMatrix, SKRect)"/>, but a square stays one: a circle must not become an ellipse, nor change its form while it moves.</summary>
    public static SKRect SnapRound(in SKMatrix matrix, SKRect rect)
    {
        var seen = matrix.MapRect(rect);
        if (!IsUpright(matrix) || MathF.Abs(seen.Width - seen.Height) > .01f)
            return Snap(matrix, rect);
        var side = Round(seen.Width);
        return Back(matrix, SKRect.Create(Round(seen.MidX - side / 2), Round(seen.MidY - side / 2), side, side));
    }

    /// <summary>Gives a picture of nearly this size its own pixels; leaves others as they are.</summary>
    public static SKRect Snap(in SKMatrix matrix, SKRect rect, int width, int height)
    {
        if (!IsUpright(matrix))
            return rect;
        var seen = matrix.MapRect(rect);
        return MathF.Abs(seen.Width - width) < 1 && MathF.Abs(seen.Height - height) < 1
            ? Back(matrix, SKRect.Create(Round(seen.Left), Round(seen.Top), width, height))
            : rect;
    }

    /// <summary>How much longer lines around a point become, on average.</summary>
    public static float ScaleAt(in SKMatrix m, float x, float y)
    {
        var depth = m.Persp0 * x + m.Persp1 * y + m.Persp2;
        var area = m.ScaleX * (m.ScaleY * m.Persp2 - m.TransY * m.Persp1)
                   - m.SkewX * (m.SkewY * m.Persp2 - m.TransY * m.Persp0)
                   + m.TransX * (m.SkewY * m.Persp1 - m.ScaleY * m.Persp0);
        return MathF.Sqrt(MathF.Abs(area / (depth * depth * depth)));
    }

    public static bool IsUpright(in SKMatrix m) => m is { SkewX: 0, SkewY: 0, Persp0: 0, Persp1: 0 } && m.ScaleX != 0 && m.ScaleY != 0;

    // Sides that lie between two pixels by a layout's design must not jump with a rounding error.
    private static float Round(float value) => MathF.Floor(value + .501f);

    private static SKRect Back(in SKMatrix m, SKRect seen)
    {
        var (x1, x2) = ((seen.Left - m.TransX) / m.ScaleX, (seen.Right - m.TransX) / m.ScaleX);
        var (y1, y2) = ((seen.Top - m.TransY) / m.ScaleY, (seen.Bottom - m.TransY) / m.ScaleY);
        return new(Math.Min(x1, x2), Math.Min(y1, y2), Math.Max(x1, x2), Math.Max(y1, y2));
    }
}
