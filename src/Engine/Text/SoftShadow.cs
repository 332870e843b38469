using SkiaSharp;

namespace Engine;

/// <summary>The blurred shadow of a text as a picture: blurring in each frame costs more than all else on a screen.</summary>
internal sealed class SoftShadow : IDisposable
{
    private readonly SKImage image;
    private readonly SKPoint place;

    public SoftShadow(SKTextBlob letters, TextShadow shadow)
    {
        var bounds = letters.Bounds;
        bounds.Inflate(shadow.Blur * 3, shadow.Blur * 3);
        place = new(bounds.Left + shadow.X, bounds.Top + shadow.Y);
        using var surface = SKSurface.Create(new SKImageInfo((int)MathF.Ceiling(bounds.Width), (int)MathF.Ceiling(bounds.Height)));
        // The shadow of an emoji must not have its colours.
        using var filter = SKImageFilter.CreateDropShadowOnly(0, 0, shadow.Blur, shadow.Blur, (SKColor)shadow.Color);
        using var paint = new SKPaint { IsAntialias = true, ImageFilter = filter };
        surface.Canvas.Translate(-bounds.Left, -bounds.Top);
        surface.Canvas.DrawText(letters, 0, 0, paint);
        image = surface.Snapshot();
    }

    public void Draw(SKCanvas canvas, SKPaint paint) => canvas.DrawImage(image, place, new SKSamplingOptions(SKFilterMode.Linear), paint);

    public void Dispose() => image.Dispose();
}
