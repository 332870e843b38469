using SkiaSharp;

namespace Engine;

/// <summary>Hands visuals the canvas of the frame that is being drawn.</summary>
public sealed class Painter
{
    private SKCanvas? canvas;

    public SKCanvas Canvas
    {
        get => canvas ?? throw new InvalidOperationException("There is a canvas only while a frame is drawn.");
        internal set => canvas = value;
    }

    /// <summary>Opacity of the groups above; a visual multiplies its own with it.</summary>
    public float Opacity { get; internal set; } = 1;

    /// <summary>Device pixels per canvas unit, before a node's own scale.</summary>
    public float Density { get; private set; } = 1;

    /// <summary>The GPU context that the frame is drawn with, or null on the CPU.</summary>
    public GRRecordingContext? Gpu => Canvas.Context;

    /// <summary>The node's place in device pixels.</summary>
    public SKMatrix Matrix { get; internal set; }

    internal void Begin(SKCanvas on, float density)
    {
        canvas = on;
        Density = density;
        Opacity = 1;
    }

    internal void End() => canvas = null;
}
