using SkiaSharp;

namespace Engine.Tests;

internal static class HostPixels
{
    /// <summary>What is seen at a point of the canvas.</summary>
    public static SKColor ColorAt(this HeadlessHost host, float x, float y)
    {
        using var picture = host.Picture();
        using var pixels = SKBitmap.FromImage(picture);
        return pixels.GetPixel((int)(x * host.Density), (int)(y * host.Density));
    }
}
