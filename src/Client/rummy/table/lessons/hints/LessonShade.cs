using System.Numerics;
using Engine;
using SkiaSharp;

namespace rummy.views;

/// <summary>Darkens the table but for one or two spots, which it follows.</summary>
[Element]
public sealed class LessonShade : Visual
{
    /// <summary>How far the light reaches beyond the spot.</summary>
    public const float Margin = 20;

    private const float Corner = 32;
    private const float RimWidth = 4;

    public LessonSpot spot;

    /// <summary>It is left in the light too, but gets no rim.</summary>
    public LessonSpot second;

    public SKColorF color;
    public SKColorF rim;

    private readonly SKPaint paint = new() { IsAntialias = true };
    private readonly SKRoundRect outline = new();

    public LessonShade() => AtEnd(() =>
    {
        paint.Dispose();
        outline.Dispose();
    });

    /// <summary>The cut-outs in the node's own coordinates; null for a spot that the table doesn't have.</summary>
    public (SKRect? First, SKRect? Second) Holes { get; private set; }

    protected override void OnLateUpdate()
    {
        var holes = (HoleOf(spot), HoleOf(second));
        if (holes == Holes)
            return;
        Holes = holes;
        Redraw();
    }

    protected override void Draw(Painter painter)
    {
        var canvas = painter.Canvas;
        canvas.Save();
        CutOut(canvas, Holes.First);
        CutOut(canvas, Holes.Second);
        paint.ColorF = color.WithAlpha(color.Alpha * painter.Opacity);
        canvas.DrawRect(0, 0, Node.Width, Node.Height, paint);
        canvas.Restore();
        if (Holes.First is not { } hole)
            return;
        // The rim goes all around, also where the second cut-out touches the first.
        canvas.Save();
        CutOut(canvas, hole);
        paint.ColorF = rim.WithAlpha(rim.Alpha * painter.Opacity);
        canvas.DrawRoundRect(SKRect.Inflate(hole, RimWidth, RimWidth), Corner + RimWidth, Corner + RimWidth, paint);
        canvas.Restore();
    }

    private void CutOut(SKCanvas canvas, SKRect? hole)
    {
        if (hole == null)
            return;
        outline.SetRect(hole.Value, Corner, Corner);
        canvas.ClipRoundRect(outline, SKClipOperation.Difference, antialias: true);
    }

    private SKRect? HoleOf(LessonSpot lit)
    {
        if (Node.GetAbove<LessonSpots>()?.BoundsOf(lit) is not { } bounds)
            return null;
        var topLeft = Node.FromCanvas(new(bounds.Left, bounds.Top)) - new Vector2(Margin);
        var bottomRight = Node.FromCanvas(new(bounds.Right, bounds.Bottom)) + new Vector2(Margin);
        return new(topLeft.X, topLeft.Y, bottomRight.X, bottomRight.Y);
    }
}
