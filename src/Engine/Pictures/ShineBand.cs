using SkiaSharp;

namespace Engine;

/// <summary>A slanted band of light over what the current layer holds.</summary>
internal static class ShineBand
{
    private const float Width = .4f, Slant = -.35f;

    private static readonly SKPaint Light = new()
    {
        BlendMode = SKBlendMode.SrcATop,
        Shader = SKShader.CreateLinearGradient(new(0, 0), new(1, 0),
            [SKColors.Transparent.WithAlpha(0), SKColors.White.WithAlpha(170), SKColors.White.WithAlpha(0)], SKShaderTileMode.Clamp),
    };

    public static void Draw(SKCanvas canvas, SKRect rect, float position)
    {
        // The band starts and ends outside, whatever the picture's shape.
        var lean = -Slant * rect.Height;
        var width = Math.Max(rect.Width, rect.Height) * Width;
        var left = rect.Left - width - lean + position * (rect.Width + width + lean);
        canvas.Translate(left + lean, rect.Top);
        canvas.Skew(Slant, 0);
        canvas.Scale(width, rect.Height);
        canvas.DrawRect(0, 0, 1, 1, Light);
    }
}
