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

    /// <summary>Returns null if there is no image with this fingerprint.</summary>
    public SKImage? Find(int wanted) => wanted == fingerprint ? image : null;

    /// <summary>Returns null if the graphics card has no room.</summary>
    public SKSurface? CreateSurface(GRRecordingContext? gpu)
    {
        var form = new SKImageInfo(size.Width, size.Height);
        var surface = gpu == null ? SKSurface.Create(form) : SKSurface.Create(gpu, true, form);
        surface?.Canvas.Clear(SKColors.Transparent);
        return surface;
    }

    public SKImage Keep(SKSurface drawn, int itsFingerprint)
    {
        Dispose();
        fingerprint = itsFingerprint;
        return image = drawn.Snapshot();
    }

    public void Dispose()
    {
        image?.Dispose();
        image = null;
    }
}
