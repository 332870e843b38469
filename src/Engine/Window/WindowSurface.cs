using SkiaSharp;

namespace Engine;

/// <summary>What the window's frames are drawn on. It keeps the last one, so that the next can draw only what has changed.</summary>
internal abstract class WindowSurface : IDisposable
{
    /// <summary>For the log: what draws, and how frames are timed.</summary>
    public abstract string Description { get; }

    /// <summary>Null for drawing on the CPU.</summary>
    public virtual GRContext? Gpu => null;

    /// <summary>The threads that draw on the CPU; null where a graphics card does.</summary>
    public virtual DrawingThreads? Threads => null;

    /// <summary>Showing a frame waits until the display takes it.</summary>
    public virtual bool WaitsForDisplay => false;

    /// <param name="isNew">The canvas doesn't hold the last frame.</param>
    public abstract SKCanvas Begin(int width, int height, out bool isNew);

    /// <summary>Finishes the frame, without showing it.</summary>
    /// <param name="places">Where it differs from the last one.</param>
    public abstract void End(IReadOnlyList<SKRectI> places);

    /// <summary>Shows the finished frame.</summary>
    /// <param name="places">As for <see cref="End"/>.</param>
    public abstract void Show(IReadOnlyList<SKRectI> places);

    public abstract void Dispose();
}
