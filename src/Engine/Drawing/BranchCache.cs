using SkiaSharp;

namespace Engine;

/// <summary>What a cached <see cref="Mask"/> showed when it was last drawn, in device pixels.</summary>
internal sealed class BranchCache : IDisposable
{
    private SKImage? image;
    private SKSizeI size;
    private int fingerprint;

    /// <summary>False while the size changes from frame to frame, because each image would be used only once.</summary>
    public bool HasSteadySize(SKSizeI pixels)
    {
        if (pixels == size)
            return true;
        Dispose();
        var isFirst = size.IsEmpty;
        size = pixels;
        return isFirst;
    }

    /// <summary>What was drawn last in this size.</summary>
    public SKImage? Last => image;

    /// <summary>Returns null if there is no image with this fingerprint.</summary>
    public SKImage? Find(int wanted) => wanted == fingerprint ? image : null;

    /// <summary>Returns null if the graphics card has no room.</summary>
    /// <param name="threads">Draw the image together; null if the graphics card or the caller draws it.</param>
    public SKImage? Draw(GRRecordingContext? gpu, DrawingThreads? threads, Action<SKCanvas> draw)
    {
        if (threads != null)
            return SharedFrame.DrawImage(threads, size, draw);
        var form = new SKImageInfo(size.Width, size.Height);
        using var surface = gpu == null ? SKSurface.Create(form) : SKSurface.Create(gpu, true, form);
        if (surface == null)
            return null;
        surface.Canvas.Clear(SKColors.Transparent);
        draw(surface.Canvas);
        return surface.Snapshot();
    }

    public SKImage Keep(SKImage drawn, int itsFingerprint)
    {
        Dispose();
        fingerprint = itsFingerprint;
        return image = drawn;
    }

    public void Dispose()
    {
        image?.Dispose();
        image = null;
    }
}
