using SkiaSharp;

namespace Engine;

/// <summary>
/// A frame in memory that several threads draw. It is recorded first, and then each thread draws some of its rows, with a piece of every item that reaches
/// into them.
/// </summary>
internal sealed class SharedFrame : IDisposable
{
    /// <summary>For fewer pixels it would take longer to wake the other threads.</summary>
    private const int LeastPixelsToShare = 60_000;

    private readonly DrawingThreads threads;
    private readonly SKPictureRecorder recorder = new();

    /// <summary>One for each thread, all on the same pixels.</summary>
    private readonly SKSurface[] surfaces;

    private bool isRecording;

    /// <param name="pixels">Where the frame lies. They must stay until this is disposed.</param>
    public SharedFrame(DrawingThreads threads, SKSizeI size, nint pixels, int rowBytes)
    {
        this.threads = threads;
        Size = size;
        var form = new SKImageInfo(size.Width, size.Height, SKColorType.Bgra8888, SKAlphaType.Premul);
        surfaces = [.. Enumerable.Range(0, threads.Count).Select(_ => SKSurface.Create(form, pixels, rowBytes)
            ?? throw new InvalidOperationException($"There can't be a frame of {size.Width} × {size.Height} pixels."))];
    }

    public SKSizeI Size { get; }

    /// <summary>Draws an image in the same way. It is transparent where <paramref name="draw"/> draws nothing.</summary>
    public static SKImage DrawImage(DrawingThreads threads, SKSizeI size, Action<SKCanvas> draw)
    {
        using var pixels = new SKBitmap(new SKImageInfo(size.Width, size.Height, SKColorType.Bgra8888, SKAlphaType.Premul));
        using (var frame = new SharedFrame(threads, size, pixels.GetPixels(), pixels.RowBytes))
        {
            var canvas = frame.Begin();
            canvas.Clear(SKColors.Transparent);
            draw(canvas);
            frame.End([SKRectI.Create(size)]);
        }
        // Else the image would be a copy.
        pixels.SetImmutable();
        return SKImage.FromBitmap(pixels);
    }

    public SKCanvas Begin()
    {
        // An error can have broken off the last frame. Without this its drawing would go on in the new one.
        if (isRecording)
            recorder.EndRecording().Dispose();
        isRecording = true;
        return recorder.BeginRecording(SKRect.Create(Size));
    }

    /// <param name="places">Where something was drawn.</param>
    public void End(IReadOnlyList<SKRectI> places)
    {
        using var drawing = recorder.EndRecording();
        isRecording = false;
        if (places.Count == 0)
            return;
        if (places.Sum(place => place.Width * place.Height) < LeastPixelsToShare)
        {
            surfaces[0].Canvas.DrawPicture(drawing);
            return;
        }
        var all = places.Aggregate(SKRectI.Union);
        threads.Draw((thread, part) =>
        {
            var canvas = surfaces[thread].Canvas;
            canvas.Save();
            canvas.ClipRect(new SKRectI(all.Left, TopOf(part), all.Right, TopOf(part + 1)), antialias: false);
            canvas.DrawPicture(drawing);
            canvas.Restore();
        });

        int TopOf(int part) => all.Top + (all.Height * part / threads.Parts);
    }

    public void Dispose()
    {
        foreach (var surface in surfaces)
            surface.Dispose();
        recorder.Dispose();
    }
}
