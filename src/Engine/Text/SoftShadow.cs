using SkiaSharp;

namespace Engine;

/// <summary>The blurred shadow of a text as a picture: blurring in each frame costs more than all else on a screen.</summary>
internal sealed class SoftShadow : IDisposable
{
    private const float LongestSide = 2048;

    private readonly SKImage image;
    private readonly SKRect place;

    public SoftShadow(SKTextBlob letters, TextShadow shadow)
    {
        var bounds = letters.Bounds;
        bounds.Inflate(shadow.Blur * 3, shadow.Blur * 3);
        // A text can have any length. Its shadow is blurred anyway, so a large one is drawn small and stretched.
        var scale = Math.Min(1, LongestSide / Math.Max(bounds.Width, bounds.Height));
        var pixels = new SKImageInfo((int)MathF.Ceiling(bounds.Width * scale), (int)MathF.Ceiling(bounds.Height * scale));
        place = SKRect.Create(bounds.Left + shadow.X, bounds.Top + shadow.Y, pixels.Width / scale, pixels.Height / scale);
        using var surface = SKSurface.Create(pixels);
        // The shadow of an emoji must not have its colours.
        using var filter = SKImageFilter.CreateDropShadowOnly(0, 0, shadow.Blur, shadow.Blur, (SKColor)shadow.Color);
        using var paint = new SKPaint { IsAntialias = true, ImageFilter = filter };
        surface.Canvas.Scale(scale);
        surface.Canvas.Translate(-bounds.Left, -bounds.Top);
        surface.Canvas.DrawText(letters, 0, 0, paint);
        image = surface.Snapshot();
    }

    public SKSizeI Pixels => image.Info.Size;

    public void Draw(SKCanvas canvas, SKPaint paint) => canvas.DrawImage(image, place, new SKSamplingOptions(SKFilterMode.Linear), paint);

    public void Dispose() => image.Dispose();
}
