using SkiaSharp;

namespace Engine;

/// <summary>Many turned and tinted pieces of one picture, drawn in one call.</summary>
internal sealed class Sprites
{
    private SKRect[] parts = new SKRect[16];
    private SKRotationScaleMatrix[] places = new SKRotationScaleMatrix[16];
    private SKColor[] colors = new SKColor[16];
    private int shown;

    public int Count { get; private set; }

    public void Clear() => Count = 0;

    /// <param name="size">Of the longer side.</param>
    /// <param name="turn">In degrees.</param>
    public void Add(SKRect part, float x, float y, float size, float turn, SKColorF color)
    {
        if (Count == parts.Length)
        {
            Array.Resize(ref parts, 2 * Count);
            Array.Resize(ref places, 2 * Count);
            Array.Resize(ref colors, 2 * Count);
        }
        parts[Count] = part;
        places[Count] = SKRotationScaleMatrix.CreateDegrees(size / MathF.Max(part.Width, part.Height), turn, x, y, part.Width / 2, part.Height / 2);
        colors[Count++] = (SKColor)color;
    }

    public void Draw(SKCanvas canvas, SKImage picture, SKPaint paint)
    {
        if (Count == 0)
            return;
        // The call takes whole arrays: what is left of an earlier frame becomes invisible.
        for (var i = Count; i < shown; i++)
            (places[i], colors[i]) = (default, default);
        shown = Count;
        canvas.DrawAtlas(picture, parts, places, colors, SKBlendMode.Modulate, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear), paint);
    }
}
