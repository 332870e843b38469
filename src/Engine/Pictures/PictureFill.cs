using SkiaSharp;

namespace Engine;

/// <summary>Where the shown part of a picture begins. "Around" goes clockwise from the top.</summary>
public enum FillFrom { Left, Right, Top, Bottom, Around }

/// <summary>Shows a part of a picture, as bars and clocks do.</summary>
public sealed class PictureFill : IDisposable
{
    private SKPath? wedge;
    private (SKRect, float) wedgeOf;

    public FillFrom From { get; set; }

    /// <summary>From 0 (nothing) to 1 (the whole picture).</summary>
    public float Amount { get; set; } = 1;

    internal void Clip(SKCanvas canvas, SKRect rect)
    {
        if (From == FillFrom.Around)
        {
            // The smaller wedge is convex, and the graphics card cuts convex shapes without preparation.
            canvas.ClipPath(SmallerWedge(rect), Amount > .5f ? SKClipOperation.Difference : SKClipOperation.Intersect, antialias: true);
            return;
        }
        var (width, height) = (rect.Width * Amount, rect.Height * Amount);
        canvas.ClipRect(From switch
        {
            FillFrom.Left => rect with { Right = rect.Left + width },
            FillFrom.Right => rect with { Left = rect.Right - width },
            FillFrom.Top => rect with { Bottom = rect.Top + height },
            _ => rect with { Top = rect.Bottom - height },
        }, antialias: true);
    }

    private SKPath SmallerWedge(SKRect rect)
    {
        var of = (rect, Amount);
        if (wedge != null && wedgeOf == of)
            return wedge;
        wedgeOf = of;
        wedge?.Dispose();
        const int sides = 3;
        // Sides of 60 degrees at most, at this distance, stay outside the rectangle.
        var reach = (rect.Width + rect.Height) * .6f;
        var from = Amount > .5f ? Amount : 0;
        var to = Amount > .5f ? 1 : Amount;
        using var builder = new SKPathBuilder();
        builder.MoveTo(rect.MidX, rect.MidY);
        for (var i = 0; i <= sides; i++)
        {
            var (sin, cos) = MathF.SinCos((from + (to - from) * i / sides) * MathF.Tau);
            builder.LineTo(rect.MidX + reach * sin, rect.MidY - reach * cos);
        }
        builder.Close();
        return wedge = builder.Detach();
    }

    public void Dispose() => wedge?.Dispose();
}
