using System.Numerics;
using SkiaSharp;

namespace Engine;

/// <summary>Widths at the four sides.</summary>
public readonly record struct Margins(float Left, float Top, float Right, float Bottom)
{
    public Margins(float all) : this(all, all, all, all) { }
}

/// <summary>
/// Draws a frame in parts: corners and edges keep their width, the middle stretches. All lengths are units of the picture.
/// </summary>
public sealed class FrameParts
{
    private int[] columns = [], rows = [];
    private (int Width, int Height, Margins, Vector2) cutFor;

    public Margins Margins { get; set; }

    /// <summary>Left and right end of a piece between the margins that keeps its width too, like the pointer of a bubble.</summary>
    public Vector2 KeptMiddle { get; set; }

    /// <summary>How large the parts are drawn that keep their width: a shadow drawn larger is softer.</summary>
    public float Scale { get; set; } = 1;

    /// <summary>In smaller rectangles the whole frame shrinks.</summary>
    public SKSize MinimumSize(SKSize art)
    {
        // Light falls from above: without half of what lies between, the colours would jump from the upper to the lower part.
        var height = Margins.Top + Margins.Bottom;
        return new(Margins.Left + Margins.Right + KeptMiddle.Y - KeptMiddle.X, height > 0 ? (height + art.Height) / 2 : 0);
    }

    /// <summary>How large the margins are drawn. A frame that is cut in one direction alone keeps its shape in the other.</summary>
    internal float ScaleIn(SKSize rect, SKSize art)
    {
        var least = MinimumSize(art);
        var acrossMost = least.Width > 0 ? rect.Width / least.Width : float.PositiveInfinity;
        var downMost = least.Height > 0 ? rect.Height / least.Height : float.PositiveInfinity;
        var scale = least.Height == 0 && least.Width > 0 ? rect.Height / art.Height
            : least.Width == 0 && least.Height > 0 ? rect.Width / art.Width
            : Scale;
        return Math.Min(scale, Math.Min(acrossMost, downMost));
    }

    internal void Draw(SKCanvas canvas, SKImage image, SKSize art, SKRect rect, SKPaint paint)
    {
        var (x, y) = (image.Width / art.Width, image.Height / art.Height);
        if (cutFor != (image.Width, image.Height, Margins, KeptMiddle))
        {
            cutFor = (image.Width, image.Height, Margins, KeptMiddle);
            columns = KeptMiddle == default
                ? Cut(Margins.Left * x, Margins.Right * x, image.Width)
                : [Pixel(Margins.Left * x), Pixel(KeptMiddle.X * x), Pixel(KeptMiddle.Y * x), Pixel(image.Width - Margins.Right * x)];
            rows = Cut(Margins.Top * y, Margins.Bottom * y, image.Height);
        }
        var scale = ScaleIn(rect.Size, art);
        canvas.Save();
        if (!PixelGrid.IsUpright(canvas.TotalMatrix))
            SmoothEdges(canvas, rect);
        canvas.Translate(rect.Left, rect.Top);
        canvas.Scale(scale / x, scale / y);
        canvas.DrawImageLattice(image, columns, rows, new(0, 0, rect.Width * x / scale, rect.Height * y / scale), SKFilterMode.Linear, paint);
        canvas.Restore();
    }

    /// <summary>Parts are drawn with hard edges, which show when turned. A clip half a pixel further in has soft ones.</summary>
    private static void SmoothEdges(SKCanvas canvas, SKRect rect)
    {
        var half = .5f / PixelGrid.ScaleAt(canvas.TotalMatrix, rect.MidX, rect.MidY);
        canvas.ClipRect(SKRect.Inflate(rect, -half, -half), antialias: true);
    }

    /// <summary>Where the stretching part begins and ends; an end at the picture's side goes without saying.</summary>
    private static int[] Cut(float before, float after, int length)
    {
        var begin = Pixel(before);
        var end = Math.Max(begin + 1, Pixel(length - after));
        return end < length ? [begin, end] : [begin];
    }

    private static int Pixel(float value) => (int)MathF.Round(value);
}
