using SkiaSharp;

namespace Engine;

/// <summary>Which way the colours of a shape change.</summary>
public enum Gradient
{
    Down,

    /// <summary>From the middle to the ellipse that touches the sides.</summary>
    Outwards,
}

/// <summary>A paint whose colour changes on its way through a rectangle. The shader is kept until something about it changes.</summary>
internal sealed class GradientPaint : IDisposable
{
    private readonly SKPaint paint = new() { IsAntialias = true, IsDither = true };
    private (SKColorF, SKColorF?, float, SKColorF, Gradient, SKRect) shaderOf;

    public Gradient Direction { get; set; }
    public SKColorF Start { get; set; }
    public SKColorF? Middle { get; set; }

    /// <summary>Where on the way the middle colour stands, from 0 to 1.</summary>
    public float MiddleAt { get; set; } = .5f;

    /// <summary>Without it the whole has the first colour.</summary>
    public SKColorF? End { get; set; }

    public bool IsSeen => Start.Alpha > 0 || Middle is { Alpha: > 0 } || End is { Alpha: > 0 };

    public SKPaint For(SKRect rect, SKColorF tint)
    {
        if (End is not { } end)
        {
            paint.Shader = null;
            paint.ColorF = Start.Times(tint);
            return paint;
        }
        paint.ColorF = new(0, 0, 0, tint.Alpha);
        var opaque = tint.WithAlpha(1);
        var of = (Start.Times(opaque), Middle?.Times(opaque), MiddleAt, end.Times(opaque), Direction, rect);
        if (paint.Shader != null && shaderOf == of)
            return paint;
        shaderOf = of;
        paint.Shader?.Dispose();
        paint.Shader = of.Item2 is { } middle
            ? MakeShader(rect, [of.Item1, middle, of.Item4], [0, MiddleAt, 1])
            : MakeShader(rect, [of.Item1, of.Item4], null);
        return paint;
    }

    private SKShader MakeShader(SKRect rect, SKColorF[] colors, float[]? places)
    {
        if (Direction == Gradient.Down)
            return SKShader.CreateLinearGradient(new(0, rect.Top), new(0, rect.Bottom), colors, null, places, SKShaderTileMode.Clamp);
        var circle = SKMatrix.CreateScaleTranslation(rect.Width / 2, rect.Height / 2, rect.MidX, rect.MidY);
        return SKShader.CreateRadialGradient(default, 1, colors, null, places, SKShaderTileMode.Clamp, circle);
    }

    public void Dispose()
    {
        paint.Shader?.Dispose();
        paint.Dispose();
    }
}
