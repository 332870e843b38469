using SkiaSharp;

namespace LocalServer;

/// <summary>Profile pictures for the sample accounts: an evening over hills, in colours that differ from one account to the next.</summary>
internal static class SamplePhotos
{
    private const int LargestSide = 512;
    private const int Ridges = 3;

    /// <returns>A PNG file. The same number gives the same picture.</returns>
    public static byte[] Draw(int number, int width, int height)
    {
        var random = new Random(number);
        var hue = number * 137 % 360;
        SKColor Shade(int turn, float saturation, float lightness) => SKColor.FromHsl((hue + turn) % 360, saturation, lightness);
        var size = new SKImageInfo(Math.Clamp(width, 1, LargestSide), Math.Clamp(height, 1, LargestSide));
        using var surface = SKSurface.Create(size);
        var canvas = surface.Canvas;
        canvas.Scale(size.Width / 100f, size.Height / 100f);
        using var sky = SKShader.CreateLinearGradient(new(0, 0), new(0, 70), [Shade(0, 55, 55), Shade(50, 90, 85)], SKShaderTileMode.Clamp);
        using var paint = new SKPaint { IsAntialias = true, Shader = sky };
        canvas.DrawPaint(paint);
        paint.Shader = null;
        paint.Color = new(255, 246, 214);
        canvas.DrawCircle(random.Next(30, 70), random.Next(30, 42), 13, paint);
        for (var ridge = 0; ridge < Ridges; ridge++)
        {
            paint.Color = Shade(340, 35, 50 - 14 * ridge);
            var top = 50 + 13 * ridge;
            canvas.DrawOval(random.Next(0, 30), top + 40 + random.Next(8), 55, 40, paint);
            canvas.DrawOval(random.Next(70, 100), top + 40 + random.Next(8), 55, 40, paint);
        }
        using var picture = surface.Snapshot();
        using var png = picture.Encode(SKEncodedImageFormat.Png, 100);
        return png.ToArray();
    }
}
