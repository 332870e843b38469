using SkiaSharp;

namespace Engine;

public enum ShapeForm { Rectangle, Ellipse }

/// <summary>
/// A plain shape as large as its node: plates, lines, edges, rings. The stroke lies inside the node's rectangle. For what
/// follows data; art with light and depth is a <see cref="Picture"/>.
/// </summary>
[Element]
public sealed class Shape : Visual
{
    private readonly GradientPaint fill = new();
    private readonly SKPaint strokePaint = new() { IsAntialias = true, Style = SKPaintStyle.Stroke };

    public Shape() => AtEnd(() =>
    {
        fill.Dispose();
        strokePaint.Dispose();
    });

    public ShapeForm Form { get; set { field = value; Redraw(); } }

    /// <summary>Radius of a rectangle's corners; half the height or more makes round ends.</summary>
    public float Corner { get; set { field = value; Redraw(); } }

    public SKColorF Color { get => fill.Start; set { fill.Start = value; Redraw(); } }

    /// <summary>The colour at the foot or edge, towards which it changes; without it the shape is even.</summary>
    public SKColorF? EndColor { get => fill.End; set { fill.End = value; Redraw(); } }

    /// <summary>A colour on the way between the two.</summary>
    public SKColorF? MiddleColor { get => fill.Middle; set { fill.Middle = value; Redraw(); } }

    /// <summary>Where the middle colour stands, from 0 to 1.</summary>
    public float MiddleAt { get => fill.MiddleAt; set { fill.MiddleAt = value; Redraw(); } }

    public Gradient Gradient { get => fill.Direction; set { fill.Direction = value; Redraw(); } }

    public SKColorF Stroke { get; set { field = value; Redraw(); } }

    public float StrokeWidth { get; set { field = value; Redraw(); } }

    /// <summary>How much of an ellipse's stroke is drawn, from 0 to 1; such an arc has round ends.</summary>
    public float Arc { get; set { field = Math.Clamp(value, 0, 1); Redraw(); } } = 1;

    /// <summary>Where the arc begins, in degrees clockwise from the top.</summary>
    public float ArcStart { get; set { field = value; Redraw(); } }

    public bool ArcCounterClockwise { get; set { field = value; Redraw(); } }

    protected internal override void Draw(Painter painter)
    {
        var area = new SKRect(0, 0, Node.CurrentSize.X, Node.CurrentSize.Y);
        var rect = Form == ShapeForm.Ellipse ? PixelGrid.SnapRound(painter.Matrix, area) : PixelGrid.Snap(painter.Matrix, area);
        if (rect.Width <= 0 || rect.Height <= 0)
            return;
        var tint = Tint.WithAlpha(Tint.Alpha * painter.Opacity);
        if (fill.IsSeen)
            DrawForm(painter.Canvas, rect, Corner, fill.For(rect, tint));
        if (StrokeWidth <= 0 || Stroke.Alpha <= 0 || (Form == ShapeForm.Ellipse && Arc == 0))
            return;
        strokePaint.ColorF = Stroke.Times(tint);
        strokePaint.StrokeWidth = StrokeWidth;
        var middle = SKRect.Inflate(rect, -StrokeWidth / 2, -StrokeWidth / 2);
        if (Form == ShapeForm.Ellipse && Arc < 1)
        {
            strokePaint.StrokeCap = SKStrokeCap.Round;
            painter.Canvas.DrawArc(middle, ArcStart - 90, Arc * (ArcCounterClockwise ? -360 : 360), false, strokePaint);
        }
        else
        {
            DrawForm(painter.Canvas, middle, Corner - StrokeWidth / 2, strokePaint);
        }
    }

    private void DrawForm(SKCanvas canvas, SKRect rect, float corner, SKPaint paint)
    {
        corner = Math.Clamp(corner, 0, Math.Min(rect.Width, rect.Height) / 2);
        if (Form == ShapeForm.Ellipse)
            canvas.DrawOval(rect, paint);
        else if (corner > 0)
            canvas.DrawRoundRect(rect, corner, corner, paint);
        else
            canvas.DrawRect(rect, paint);
    }
}
