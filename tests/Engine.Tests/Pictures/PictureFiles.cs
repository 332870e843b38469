using System.Text;
using SkiaSharp;

namespace Engine.Tests;

/// <summary>Small pictures for tests.</summary>
internal static class PictureFiles
{
    public static byte[] Svg(int width, int height, string content) => Encoding.UTF8.GetBytes(
        $"""<svg xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink" width="{width}" height="{height}">{content}</svg>""");

    /// <summary>Adds a picture that nobody can draw before the event is set. Its size is known at once.</summary>
    public static ManualResetEventSlim AddHeld(this PictureSource source, string name, byte[] content)
    {
        var gate = new ManualResetEventSlim();
        var mainThread = Environment.CurrentManagedThreadId;
        source.Add(name, name, () =>
        {
            if (Environment.CurrentManagedThreadId != mainThread)
                gate.Wait();
            return new MemoryStream(content);
        });
        return gate;
    }

    public static byte[] Png(int width, int height, SKColor color)
    {
        using var bitmap = new SKBitmap(width, height);
        bitmap.Erase(color);
        return bitmap.Encode(SKEncodedImageFormat.Png, 100).ToArray();
    }
}
