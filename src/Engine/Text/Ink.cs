using SkiaSharp;

namespace Engine;

/// <summary>All letters of a text that look alike, kept ready to be drawn with any tint.</summary>
internal sealed class Ink(TextStyle style)
{
    private readonly SKTextBlobBuilder builder = new();
    private readonly List<(SKRect Place, SKColorF? Color)> bars = [];
    private readonly SKPaint paint = new() { IsAntialias = true };
    private SKTextBlob? letters;
    private SKShader? gradient;
    private SKColorF gradientTint;
    private SoftShadow? soft;

    public bool HasOutline => style.Outline != null;

    /// <summary>How far it is seen around its letters.</summary>
    public float Reach
    {
        get
        {
            var shadow = style.Shadow is { } s ? Math.Max(Math.Abs(s.X), Math.Abs(s.Y)) + 3 * s.Blur : 0;
            return Math.Max(shadow, style.Outline?.Width ?? 0);
        }
    }

    public bool Fits(TextStyle other) =>
        style.Color == other.Color && style.Gradient == other.Gradient && style.Outline == other.Outline && style.Shadow == other.Shadow;

    public void Add(ReadOnlySpan<ushort> glyphs, SKFont font, ReadOnlySpan<SKPoint> places) => builder.AddPositionedRun(glyphs, font, places);

    /// <summary>A line under or through the letters.</summary>
    public void AddBar(SKRect place, SKColorF? color)
    {
        // Letters in several faces still have one line.
        if (bars is [.., var last] && last.Color == color
            && last.Place.Top == place.Top && last.Place.Bottom == place.Bottom && Math.Abs(last.Place.Right - place.Left) < .5f)
            bars[^1] = (SKRect.Union(last.Place, place), color);
        else
            bars.Add((place, color));
    }

    public void Finish()
    {
        letters = builder.Build();
        builder.Dispose();
    }

    public void DrawShadow(SKCanvas canvas, SKColorF tint)
    {
        if (style.Shadow is not { } shadow || letters == null)
            return;
        if (shadow.Blur == 0)
        {
            Take(shadow.Color.Times(tint));
            canvas.DrawText(letters, shadow.X, shadow.Y, paint);
            return;
        }
        soft ??= new SoftShadow(letters, shadow);
        Take(new SKColorF(1, 1, 1, tint.Alpha));
        soft.Draw(canvas, paint);
    }

    public void Release()
    {
        soft?.Dispose();
        soft = null;
    }

    public void DrawOutline(SKCanvas canvas, SKColorF tint)
    {
        if (style.Outline is not { } outline || letters == null)
            return;
        Take(outline.Color.Times(tint));
        Stroke(outline);
        canvas.DrawText(letters, 0, 0, paint);
        paint.Style = SKPaintStyle.Fill;
    }

    /// <param name="top">Where a gradient begins.</param>
    public void DrawLetters(SKCanvas canvas, SKColorF tint, float top, float bottom)
    {
        if (style.Gradient is { } colors)
        {
            Take(new SKColorF(1, 1, 1, tint.Alpha));
            paint.Shader = Gradient(colors, tint.WithAlpha(1), top, bottom);
        }
        else
            Take(style.Color.Times(tint));
        if (letters != null)
            canvas.DrawText(letters, 0, 0, paint);
        foreach (var (place, color) in bars)
        {
            if (color == null)
                canvas.DrawRect(place, paint);
        }
        paint.Shader = null;
        foreach (var (place, color) in bars)
        {
            if (color is not { } own)
                continue;
            Take(own.Times(tint));
            canvas.DrawRect(place, paint);
        }
    }

    private void Take(SKColorF color) => paint.ColorF = color;

    private void Stroke(TextOutline outline)
    {
        paint.Style = SKPaintStyle.Stroke;
        // Half of the line lies under the letters.
        paint.StrokeWidth = outline.Width * 2;
        paint.StrokeJoin = SKStrokeJoin.Round;
    }

    private SKShader Gradient(TextGradient colors, SKColorF tint, float top, float bottom)
    {
        if (gradient != null && gradientTint == tint)
            return gradient;
        gradient?.Dispose();
        gradientTint = tint;
        return gradient = SKShader.CreateLinearGradient(
            new SKPoint(0, top), new SKPoint(0, bottom),
            [colors.Top.Times(tint), colors.Middle.Times(tint), colors.Bottom.Times(tint)],
            SKColorSpace.CreateSrgb(), null, SKShaderTileMode.Clamp);
    }
}
